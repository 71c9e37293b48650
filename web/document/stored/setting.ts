/*
 * Converts the document-wide part of a project to markup and back. The writer joins its fragments
 * in a fixed order and leaves out those without data, while the readers look elements up by name
 * and so don't depend on that order. Missing elements lead to fallbacks or to `undefined`. The
 * attributes for inner pages are built separately from the setting element, from the same project
 * and product. What the writers name here must match what the readers look for, so change both
 * together.
 */
import { materials, productOptions } from '#web/api/options';
import type { ProductInfo } from '../context';
import { productKind } from '../product-traits';
import type { DesignPack, Project } from '../project';
import { attributes, childrenOf, attributeOf, numberOf } from './attributes';
import { calendarAttributes, eventsBesideGrids, writeEvent } from './calendar';
import { wholeSheet } from './halves';
import type { Writing } from './node';
import { writeNode } from './nodes';

export function writeSetting(writing: Writing, isPrint: boolean): string {
  const { project, context, isSimple } = writing;
  const { product } = context;
  const { design: { packCode, colours } = {}, removedPhotos = [] } = project;
  const events = eventsBesideGrids(writing);
  // `undefined` leaves the element out, while an empty list still writes an empty one. A project
  // without `packageIds` gets `<packageIds></packageIds>` when `isPrint` is true and `isSimple` is
  // false, and nothing otherwise.
  const related = project.packageIds ?? (isPrint && !isSimple ? [] : undefined);
  return (
    '<setting><barcode XPOS="0" YPOS="0" WIDTH="0" HEIGHT="0" source="data/resource/"/>' +
    '<bindingType XPOS="0" YPOS="0" WIDTH="0" HEIGHT="0" spiralClose="data/resource/spiral-close.png"' +
    ' spiralOpen="data/resource/spiral-open.png"/>' +
    `<productDetails${attributes(isPrint && !isSimple ? printDetails(product) : productDetails(product))}/>` +
    (packCode ? `<packData${attributes({ packCode })}/>` : '') +
    (colours ? writeColours(colours) : '') +
    (events.length
      ? `<calendarEvents>${events.map((event) => writeEvent(event, project.calendar?.members)).join('')}</calendarEvents>`
      : '') +
    removedPhotos.map((image) => `<removedPhoto${attributes({ image })}/>`).join('') +
    writeSpineText(writing) +
    (related ? `<packageIds>${related.map(writeRelated).join('')}</packageIds>` : '') +
    '</setting>'
  );
}

/** A spine that is too thin keeps its text here, where it isn't printed. */
function writeSpineText(writing: Writing): string {
  const [cover] = writing.project.pages;
  if (!cover?.spineText) return '';
  // Depth 0 keeps this text out of the pages' stacking order, which starts at 1.
  const place = { sheet: wholeSheet(cover), depth: 0, isCommon: false };
  return `<spineText>${writeNode(cover.spineText, place, writing)}</spineText>`;
}

/**
 * `readMadeFor` reads `preview`, `templateWidth`, `templateHeight` and `bleed` back from here, so
 * these names can't change alone. An empty `id` also falls back to the product code, because of
 * `||`.
 */
const productDetails = (product: ProductInfo) => ({
  id: product.id || product.productCode,
  style: '',
  addMultiplePage: '0',
  albumName: product.preview,
  name: product.preview,
  templateWidth: product.width,
  templateHeight: product.height,
  total: '1',
  bleed: product.bleed,
  price: '0.00',
  dpi: product.dpi,
  preview: product.preview,
  editPage: '',
  maxCard: '1',
  minCard: '1',
  maxPage: product.maxPage,
  minPage: product.minPage,
});

/**
 * The product for which a document was stored, as far as the document names it. Only products of one kind can be
 * converted into each other, so another kind is a mistake of an older program.
 */
export function readMadeFor(setting: Element | undefined, product: ProductInfo): ProductInfo {
  const [details] = childrenOf(setting, 'productDetails');
  const preview = attributeOf(details, 'preview') ?? product.preview;
  // Returns the current product whole, so that lengths of one kind are never mixed with the
  // preview of another.
  if (productKind(preview) !== productKind(product.preview)) return product;
  // Tests the raw attribute, not the number. A stored `bleed="0"` is a non-empty string and is
  // used, while a missing or empty attribute keeps the current product's length.
  const lengthOf = (name: string, usual: number) => (attributeOf(details, name) ? numberOf(details, name) : usual);
  return {
    ...product,
    preview,
    width: lengthOf('templateWidth', product.width),
    height: lengthOf('templateHeight', product.height),
    bleed: lengthOf('bleed', product.bleed),
  };
}

/**
 * Has no `preview`, so reading such a document back takes the current product's preview, and the
 * check of the kinds passes.
 */
const printDetails = (product: ProductInfo) => ({
  id: product.productCode,
  albumName: '',
  name: '',
  templateWidth: product.width,
  templateHeight: product.height,
  bleed: product.bleed,
});

const writeColours = ({ setId, colors }: NonNullable<DesignPack['colours']>): string =>
  `<globalStyle${attributes({ setId })}>` +
  colors.map(({ hexCode, isDefault }) => `<color${attributes({ hexCode, isDefault: `${isDefault}` })}/>`).join('') +
  '</globalStyle>';

type Related = NonNullable<Project['packageIds']>[number];
const writeRelated = ({ projectId, productCode }: Related): string =>
  `<projectInfo${attributes({ projectId, productCode })}/>`;

/** The attributes for all inner pages: the materials and, for a calendar, its months. */
export function layoutAttributes({ project, context, isSimple }: Writing, isPrint: boolean): string {
  const { calendar, paper } = project;
  const isCalendar = productKind(context.product.preview) === 'CALENDAR';
  // Both resolution attributes depend on this one condition. A book without paper, with `isPrint`
  // and `isSimple` false, gets neither, and a calendar never does.
  const hasResolution = !isCalendar && (!!paper || isPrint || isSimple);
  return attributes({
    textVersion: '2',
    ...Object.fromEntries(materials.map((kind) => [productOptions[kind].code, project[kind] || undefined])),
    pixelPerUint: hasResolution ? '72' : undefined,
    textPerReduced: '1',
    screenDPI: hasResolution ? '200' : undefined,
    ...(isCalendar && calendar ? calendarAttributes(calendar, isSimple) : {}),
  });
}

export function readDesignPack(template: Element, setting: Element | undefined): DesignPack | undefined {
  const packCode =
    attributeOf(childrenOf(setting, 'packData')[0], 'packCode') ?? attributeOf(template, 'selectedPackCode');
  const [style] = childrenOf(setting, 'globalStyle');
  const colors = childrenOf(style, 'color').map((color) => ({
    hexCode: attributeOf(color, 'hexCode') ?? '',
    isDefault: /^(true|yes)$/i.test(attributeOf(color, 'isDefault') ?? ''),
  }));
  // A `globalStyle` without any `color` still gives an object with an empty list, so it counts as
  // a design below.
  const colours = style && { setId: attributeOf(style, 'setId') ?? '', colors };
  const themeId = attributeOf(template, 'theme');
  // One value that isn't empty is enough for a design. If all three are missing or empty, the
  // project has none.
  return packCode || themeId || colours ? { packCode, themeId, colours } : undefined;
}

export const readRemovedPhotos = (setting: Element | undefined): readonly string[] =>
  childrenOf(setting, 'removedPhoto').map((photo) => attributeOf(photo, 'image') ?? '');

/**
 * Keeps apart a missing list, which gives `undefined`, and an empty one, which gives `[]`.
 * `writeSetting` treats the two differently.
 */
export function readRelated(setting: Element | undefined): Project['packageIds'] {
  const [list] = childrenOf(setting, 'packageIds');
  return (
    list &&
    childrenOf(list, 'projectInfo').map((project) => ({
      projectId: attributeOf(project, 'projectId') ?? '',
      productCode: attributeOf(project, 'productCode') ?? '',
    }))
  );
}
