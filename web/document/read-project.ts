import { byOptionKind } from '#web/api/options';
import { withAllMonths } from './calendar/drawn/place-months';
import { mapPages, photoUses } from './changes';
import type { ProductInfo, ProjectContext, StoredForm } from './context';
import { newCover } from './new-project';
import { readHiddenBorders, readPrintedBorders } from './placement/hidden-borders';
import { withOlderBorder } from './prints/prints';
import { getPageCount } from './product-rules';
import { productKind } from './product-traits';
import { orientationOf, type Page, type Project } from './project';
import { childrenOf, numberOf, attributeOf } from './stored/attributes';
import { readCalendar } from './stored/calendar';
import { readElementLists } from './stored/element-lists';
import type { Reading } from './stored/node';
import { readBookCover, readSinglePage, readSpreads } from './stored/read-pages';
import { readDesignPack, readMadeFor, readRelated, readRemovedPhotos } from './stored/setting';
import { withoutUnwritable } from './stored/xml';

/**
 * The result of reading a project from the shop. Only "none" may be opened as a new project. A "failed" project must
 * never be overwritten; `reason` is for the log.
 */
export type StoredProject =
  ({ readonly kind: 'ok' } & Stored) | { readonly kind: 'none' } | { readonly kind: 'failed'; readonly reason: string };

export interface Stored {
  readonly project: Project;
  readonly form: StoredForm;
  /** The project was stored without its months. They were added in the default place. */
  readonly hasNewMonths: boolean;
  /**
   * The product for which the document was stored. It is another one if the shop has copied or replaced the product.
   */
  readonly madeFor: ProductInfo;
}

/** The document that the shop has for a project with nothing but a name. */
const PLACEHOLDER = 'test';

/** Whether a document from the shop has pages, or should have some. */
export const isDesigned = (xml: string): boolean => !['', PLACEHOLDER].includes(xml.trim());

/**
 * Reads a document that any editor has stored. `xml` is missing if the shop didn't answer, and `storedPages` is the
 * number of pages that the shop has on record. The project only gets the photos on its pages; the shop's own list has
 * the others.
 */
export function readProject(xml: string | undefined, context: ProjectContext, storedPages = 0): StoredProject {
  if (xml === undefined) return { kind: 'failed', reason: 'There is no answer from the shop.' };
  if (!isDesigned(xml))
    return storedPages ? { kind: 'failed', reason: 'The document of a designed project is empty.' } : { kind: 'none' };
  try {
    return { kind: 'ok', ...readTemplate(parse(xml.trim()), context, storedPages) };
  } catch (error) {
    return { kind: 'failed', reason: error instanceof Error ? error.message : String(error) };
  }
}

function parse(text: string): Element {
  // Older programs stored control characters as they were typed, which XML parsers reject.
  const root = rootOf(text) ?? rootOf(withoutUnwritable(text));
  if (!root) throw new Error('The document is not well-formed.');
  if (root.tagName !== 'template') throw new Error(`The document is a "${root.tagName}", not a project.`);
  return root;
}

function rootOf(text: string): Element | undefined {
  const { documentElement } = new DOMParser().parseFromString(text, 'application/xml');
  const isBroken = documentElement.tagName === 'parsererror' || documentElement.querySelector('parsererror');
  return isBroken ? undefined : documentElement;
}

function readTemplate(template: Element, asked: ProjectContext, storedPages: number): Stored {
  const [setting] = childrenOf(template, 'setting');
  const product = readMadeFor(setting, asked.product);
  const context = { ...asked, product };
  const [layout] = childrenOf(template, 'layout');
  const inner = childrenOf(layout, 'page');
  const [cover] = childrenOf(childrenOf(template, 'elements')[0], 'page');
  const first = inner[0] ?? cover;
  const packageIds = readRelated(setting);
  // A project of photo prints may still be waiting for its photos.
  if (!first && !packageIds) throw new Error('The document has no pages.');
  checkWhole(template, inner.length + (cover ? 1 : 0));
  if (!inner.length && storedPages > 1) throw new Error('The document has a cover alone.');
  const isBook = productKind(product.preview) === 'BOOK';
  const form = attributeOf(template, 'form');
  const isSimple = form ? form === 'simple' : isOfSimpleEditor(template, first, isBook);
  const calendar = readCalendar(
    [...(cover ? [cover] : []), ...inner],
    layout,
    setting,
    { isSimple, isOlder: !form },
    product,
  );
  const reading: Reading = {
    isSimple,
    namesCopies: isSimple && !form,
    isOlder: !form,
    isBilingual: !!attributeOf(layout, 'selectedCalendarLang')?.includes('_'),
    newText: context.newText,
    look: calendar?.look,
  };
  const isPrint = !!packageIds || (first !== cover && attributeOf(first, 'isPrint') === 'yes');
  const readSingle = (page: Element): Page => {
    const found = readSinglePage(page, isPrint, reading, context);
    return packageIds && !form ? withOlderBorder(found) : found;
  };
  const pages = isBook
    ? readBook(cover, inner, reading, context)
    : [...(cover ? [readSingle(cover)] : []), ...inner.map(readSingle)];
  const project: Project = {
    pages: withOwnIds(pages),
    photos: [...photoUses({ pages }).keys()],
    removedPhotos: readRemovedPhotos(setting),
    ...byOptionKind((kind, code) => attributeOf(kind === 'cover' ? cover : layout, code)),
    orientation: orientationOf({ width: numberOf(first, 'width'), height: numberOf(first, 'height') }),
    design: readDesignPack(template, setting),
    calendar,
    packageIds,
    ...readElementLists(template, reading),
  };
  const surroundings = { project, product, form: isSimple ? 'simple' : 'canvas' } as const;
  // The borders of older prints weren't cut off, so nothing of them is hidden.
  const bordered =
    packageIds && !form
      ? project
      : mapPages(project, (page) => readPrintedBorders(readHiddenBorders(page, surroundings), surroundings));
  const whole = form ? bordered : withAllMonths(bordered, product);
  return { project: whole, form: surroundings.form, hasNewMonths: whole !== bordered, madeFor: product };
}

/** A book without a cover gets a blank one, because its first page is always taken for the cover. */
function readBook(
  cover: Element | undefined,
  halves: readonly Element[],
  reading: Reading,
  context: ProjectContext,
): readonly Page[] {
  const spreads = readSpreads(halves, reading, context);
  const { product } = context;
  const first = cover
    ? readBookCover(cover, reading, context)
    : newCover(product, getPageCount(spreads.length + 1, product.preview));
  return [first, ...spreads];
}

/** Throws if the document has parts that aren't read, because the next save would delete them. */
function checkWhole(template: Element, pages: number): void {
  const isWhole =
    template.getElementsByTagName('page').length === pages &&
    !template.querySelector('page node > :is(node, gridnode)');
  if (!isWhole) throw new Error('The document has pages or objects where none belong.');
}

/**
 * Whether the simple editor wrote a document that doesn't state its form. Its books are one bleed narrower than those
 * of other editors. In other documents, backgrounds named in an attribute or settings of months reveal the simple
 * editor, unless lock flags show that another editor has saved the document since.
 */
function isOfSimpleEditor(template: Element, page: Element | undefined, isBook: boolean): boolean {
  const bleed = numberOf(page, 'bleed');
  if (isBook && bleed)
    return Math.abs(numberOf(template, 'templateWidth') - numberOf(page, 'width') - bleed) < bleed / 2;
  if (template.querySelector('gridnode, cl')) return false;
  return !!template.querySelector('node[type=calendarNode], node[type=background][name]');
}

/** Makes page ids unique. The simple editor uses one id for both halves of a spread, and copies may share theirs. */
function withOwnIds(pages: readonly Page[]): readonly Page[] {
  const seen = new Set<string>();
  return pages.map((page) => {
    const id = seen.has(page.id) ? crypto.randomUUID() : page.id;
    seen.add(id);
    return id === page.id ? page : { ...page, id };
  });
}
