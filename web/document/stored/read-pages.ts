import type { ProductInfo, ProjectContext } from '../context';
import { coverOf, spreadSize } from '../product-rules';
import { traitsOf } from '../product-traits';
import { type Page, type PageObject, SPINE_TEXT, type Size, type Text } from '../project';
import { childrenOf, numberOf, attributeOf } from './attributes';
import { halfSheets, inLayerOrder, joinHalves, otherHalf, wholeSheet } from './halves';
import { type Reading, type Sheet, toNumber } from './node';
import { type FoundPage, readNodes } from './nodes';
import { plainColour } from './text';

const withBleed = (width: number, height: number, bleed: number): Size => ({
  width: width + 2 * bleed,
  height: height + 2 * bleed,
});

const idOf = (page: Element): string => attributeOf(page, 'pageId') ?? crypto.randomUUID();
/** The bleed of a page, if it differs from the product's. */
const ownBleed = (page: Element | undefined, bleed: number): number | undefined =>
  attributeOf(page, 'bleed') && numberOf(page, 'bleed') !== bleed ? numberOf(page, 'bleed') : undefined;

export function readSinglePage(
  element: Element,
  isPrint: boolean,
  reading: Reading,
  { product }: ProjectContext,
): Page {
  const bleed = ownBleed(element, product.bleed);
  const width = numberOf(element, 'width') || numberOf(element, 'coverWidth') || product.width;
  const height = numberOf(element, 'height') || numberOf(element, 'coverHeight') || product.height;
  const page = {
    id: idOf(element),
    // The front page of a calendar is stored apart from its months.
    kind: element.parentElement?.tagName === 'elements' ? 'cover' : 'page',
    ...(isPrint ? { width, height } : withBleed(width, height, bleed ?? product.bleed)),
    objects: [],
    bleed,
    name: attributeOf(element, 'name'),
    idPageId: attributeOf(element, 'idPageId'),
    takesNoPhotos: attributeOf(element, 'isLockedPage') === 'true' || undefined,
    // An empty attribute means that no photos were chosen for the month.
    monthPhotos: element.getAttribute('monthPhotos')?.split(',').filter(Boolean),
    isInOrder: attributeOf(element, 'isInOrder') === 'true' || undefined,
    layoutId: attributeOf(element, 'layoutId'),
    quantity: quantityOf(element),
  } as const;
  return { ...page, objects: inLayerOrder(readNodes(element, wholeSheet(page), reading).found) };
}

const quantityOf = (page: Element): number | undefined => {
  const quantity = Math.trunc(toNumber(attributeOf(page, 'quantity')) ?? 1);
  return quantity === 1 || quantity < 0 ? undefined : quantity;
};

/** Size of the whole cover. If the simple editor left it out, it is the size of the cover's background. */
function coverSheet(cover: Element, product: ProductInfo): Size {
  const [width, height] = [numberOf(cover, 'coverWidth'), numberOf(cover, 'coverHeight')];
  if (width && height) return withBleed(width + numberOf(cover, 'spineWidth'), height, numberOf(cover, 'bleed'));
  const background = cover.querySelector('node[type=background]');
  const size = (name: string): number => toNumber(childrenOf(background ?? undefined, name)[0]?.textContent) ?? 0;
  const ground = { width: size('width'), height: size('height') };
  return ground.width > 0 && ground.height > 0 ? ground : spreadSize(product);
}

export function readBookCover(element: Element, reading: Reading, { product }: ProjectContext): Page {
  const page = {
    id: idOf(element),
    kind: 'cover',
    ...coverSheet(element, product),
    objects: [],
    bleed: ownBleed(element, coverOf(product, attributeOf(element, 'coverCode'))?.bleed ?? product.bleed),
    idPageId: attributeOf(element, 'idPageId'),
    leftLayoutId: attributeOf(element, 'leftLayoutId'),
    rightLayoutId: attributeOf(element, 'rightLayoutId'),
  } as const;
  const { found, boxes } = readNodes(element, wholeSheet(page), reading);
  const colour = plainColour(boxes.get('jointset-area')?.text('backgroundColor') ?? 'transparent');
  const objects = inLayerOrder(found);
  const hasText = objects.some(({ name }) => name === SPINE_TEXT);
  // The simple editor shows the spine's text in the middle, wherever it is stored.
  const place = ({ width, height }: Size) =>
    reading.namesCopies ? { left: (page.width - width) / 2, top: (page.height - height) / 2 } : {};
  const paint = (object: PageObject): PageObject =>
    object.name === SPINE_TEXT && object.elementType === 'text'
      ? { ...object, ...place(object), boxFill: colour }
      : object;
  const [setting] = childrenOf(element.closest('template') ?? undefined, 'setting');
  const [kept] = childrenOf(setting, 'spineText');
  return {
    ...page,
    objects: objects.map(paint),
    spineColor: hasText || colour === 'transparent' ? undefined : colour,
    spineText: kept && (readNodes(kept, wholeSheet(page), reading).found[0]?.object as Text | undefined),
  };
}

interface Half {
  readonly element: Element;
  readonly side: 'left' | 'right';
}

/** Joins the halves of a book into spreads. The easy editor doesn't mark their side, so their order decides. */
export function readSpreads(elements: readonly Element[], reading: Reading, context: ProjectContext): readonly Page[] {
  const firstRight = traitsOf(context.product.preview).printsInsides ? 1 : 0;
  const halves = elements.map((element, index): Half => {
    const isRight = element.hasAttribute('rpagexml') || (!element.hasAttribute('lpagexml') && index % 2 === firstRight);
    return { element, side: isRight ? 'right' : 'left' };
  });
  const spreads: { left?: Element; right?: Element }[] = [];
  for (const { element, side } of halves) {
    const last = spreads.at(-1);
    if (side === 'right' && last && !last.right) last.right = element;
    else spreads.push({ [side]: element });
  }
  // The outermost halves of most books aren't printed. If one is stored, the half beside it was lost, and a blank
  // spread is added. Otherwise the stored page would become an end sheet, and be lost, too.
  if (firstRight === 0 && spreads[0]?.left) spreads.unshift({});
  if (firstRight === 0 && spreads.at(-1)?.right && spreads.length > 1) spreads.push({});
  return spreads.map(({ left, right }) => readSpread(left, right, reading, context));
}

function readSpread(
  left: Element | undefined,
  right: Element | undefined,
  reading: Reading,
  { product }: ProjectContext,
): Page {
  const element = left ?? right;
  const own = ownBleed(element, product.bleed);
  const bleed = own ?? product.bleed;
  const width = numberOf(element, 'width') || product.width;
  const height = numberOf(element, 'height') || product.height;
  const page = {
    id: left ? idOf(left) : right ? otherHalf(idOf(right)) : crypto.randomUUID(),
    kind: 'spread',
    ...withBleed(2 * width, height, bleed),
    objects: [],
    bleed: own,
    idPageId: attributeOf(element, 'idPageId'),
    leftLayoutId: attributeOf(left, 'layoutId'),
    rightLayoutId: attributeOf(right, 'layoutId'),
    quantity: left && quantityOf(left),
  } as const;
  const sheets = halfSheets(page, bleed, reading.isSimple);
  const isOfOlderEasy = reading.isOlder && !left && !right?.hasAttribute('rpagexml');
  const read = (half: Element | undefined, sheet: Sheet): FoundPage['found'] =>
    half ? readNodes(half, sheet, reading).found : [];
  const onRight = read(right, sheets.right);
  return {
    ...page,
    objects: joinHalves(read(left, sheets.left), isOfOlderEasy ? onRight.map((each) => aside(each, bleed)) : onRight),
  };
}

/** Corrects the place of a sticker on the first page of a book, where the older easy editor forgot the bleed. */
const aside = (found: FoundPage['found'][number], bleed: number): FoundPage['found'][number] =>
  found.object.elementType === 'clipart'
    ? { ...found, object: { ...found.object, left: found.object.left + bleed } }
    : found;
