import { withAllMonths } from './calendar/drawn/place-months';
import { mapPages, photoUses } from './changes';
import type { ProjectContext, StoredForm } from './context';
import { newCover } from './new-project';
import { readHiddenBorders } from './placement/hidden-borders';
import { withOlderBorder } from './prints/prints';
import { getPageCount } from './product-rules';
import { productKind } from './product-traits';
import { orientationOf, type Page, type Project } from './project';
import { childrenOf, numberOf, attributeOf } from './stored/attributes';
import { readCalendar } from './stored/calendar';
import { readElementLists } from './stored/element-lists';
import type { Reading } from './stored/node';
import { readBookCover, readSinglePage, readSpreads } from './stored/read-pages';
import { readDesignPack, readRelated, readRemovedPhotos } from './stored/setting';
import { withoutUnwritable } from './stored/xml';

/**
 * What the shop had for a project. Only "none" may be opened as a new project. "failed" must never be saved over; its
 * reason is for the log.
 */
export type StoredProject =
  ({ readonly kind: 'ok' } & Stored) | { readonly kind: 'none' } | { readonly kind: 'failed'; readonly reason: string };

interface Stored {
  readonly project: Project;
  readonly form: StoredForm;
  /** The project was stored without its months, and has them at the usual place. */
  readonly hasNewMonths: boolean;
  /** The project was made for another kind of product: a copy has become this one. */
  readonly isOfOtherKind: boolean;
}

/** What the shop keeps for a project that has only a name so far. */
const PLACEHOLDER = 'test';

/**
 * Reads a stored document of any editor. `xml` is missing where the shop didn't answer; `storedPages` is how many pages
 * the shop says the project has. The photos are those on the pages: the shop's own list of a project knows the others.
 */
export function readProject(xml: string | undefined, context: ProjectContext, storedPages = 0): StoredProject {
  const text = xml?.trim();
  if (text === undefined) return { kind: 'failed', reason: 'There is no answer from the shop.' };
  if (!text || text === PLACEHOLDER)
    return storedPages ? { kind: 'failed', reason: 'The document of a designed project is empty.' } : { kind: 'none' };
  try {
    return { kind: 'ok', ...readTemplate(parse(text), context, storedPages) };
  } catch (error) {
    return { kind: 'failed', reason: error instanceof Error ? error.message : String(error) };
  }
}

function parse(text: string): Element {
  // Older programs stored control characters as they were typed, which no parser takes.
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

function readTemplate(template: Element, context: ProjectContext, storedPages: number): Stored {
  const [setting] = childrenOf(template, 'setting');
  const [layout] = childrenOf(template, 'layout');
  const inner = childrenOf(layout, 'page');
  const [cover] = childrenOf(childrenOf(template, 'elements')[0], 'page');
  const first = inner[0] ?? cover;
  const packageIds = readRelated(setting);
  // A format of prints may still wait for its photos.
  if (!first && !packageIds) throw new Error('The document has no pages.');
  checkWhole(template, inner.length + (cover ? 1 : 0));
  if (!inner.length && storedPages > 1) throw new Error('The document has a cover alone.');
  const isBook = productKind(context.product.preview) === 'BOOK';
  const form = attributeOf(template, 'form');
  const isSimple = form ? form === 'simple' : isOfSimpleEditor(template, first, isBook);
  const calendar = readCalendar(
    [...(cover ? [cover] : []), ...inner],
    layout,
    setting,
    { isSimple, isOlder: !form },
    context.product,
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
    cover: attributeOf(cover, 'coverCode'),
    paper: attributeOf(layout, 'paperCode'),
    envelope: attributeOf(layout, 'envelopesCode'),
    orientation: orientationOf({ width: numberOf(first, 'width'), height: numberOf(first, 'height') }),
    design: readDesignPack(template, setting),
    calendar,
    packageIds,
    ...readElementLists(template, reading),
  };
  const surroundings = { project, product: context.product, form: isSimple ? 'simple' : 'canvas' } as const;
  // Nothing was cut off from older prints.
  const bordered = packageIds && !form ? project : mapPages(project, (page) => readHiddenBorders(page, surroundings));
  const whole = form ? bordered : withAllMonths(bordered, context.product);
  const { preview } = context.product;
  return {
    project: whole,
    form: surroundings.form,
    hasNewMonths: whole !== bordered,
    isOfOtherKind: (attributeOf(childrenOf(setting, 'productDetails')[0], 'preview') ?? preview) !== preview,
  };
}

/** A book without its cover gets a blank one: everywhere else the first page is the cover. */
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

/** What isn't read would be gone with the next save. */
function checkWhole(template: Element, pages: number): void {
  const isWhole =
    template.getElementsByTagName('page').length === pages &&
    !template.querySelector('page node > :is(node, gridnode)');
  if (!isWhole) throw new Error('The document has pages or objects where none belong.');
}

/**
 * Whether the simple editor wrote a document that doesn't say its form. Its books are one bleed narrower than all others.
 * Elsewhere, and without a bleed, it alone names backgrounds in an attribute and has settings of months, and it never writes
 * lock flags: a document with both was saved by another editor since.
 */
function isOfSimpleEditor(template: Element, page: Element | undefined, isBook: boolean): boolean {
  const bleed = numberOf(page, 'bleed');
  if (isBook && bleed)
    return Math.abs(numberOf(template, 'templateWidth') - numberOf(page, 'width') - bleed) < bleed / 2;
  if (template.querySelector('gridnode, cl')) return false;
  return !!template.querySelector('node[type=calendarNode], node[type=background][name]');
}

/** The simple editor gives both halves of a spread one id, and copies may share theirs; ours tell pages apart. */
function withOwnIds(pages: readonly Page[]): readonly Page[] {
  const seen = new Set<string>();
  return pages.map((page) => {
    const id = seen.has(page.id) ? crypto.randomUUID() : page.id;
    seen.add(id);
    return id === page.id ? page : { ...page, id };
  });
}
