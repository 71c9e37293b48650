/*
 * Builds the page elements for spreads, single pages, prints, calendar fronts and book covers.
 * Each kind of page computes its own attributes, then its objects get depths and are written one
 * by one onto a sheet, which is a half or the whole page. Depths are given before a spread is
 * divided, so both halves share one numbering. A book cover is the exception in that its spine
 * strip and spine text are added after the sheet, above all other objects.
 */
import { spineOf, spineTextOf } from '../pages/spine';
import { bleedOf, coverOf } from '../product-rules';
import { traitsOf } from '../product-traits';
import type { Box, Page, PageObject } from '../project';
import { attributes } from './attributes';
import { writeBlankBackground } from './background';
import { halfSheets, printedHalvesOf, otherHalf, wholeSheet } from './halves';
import type { Sheet, Writing } from './node';
import { depthOf, writeNode } from './nodes';
import { writeRect } from './text';

/** An object with its position in the stacking order. The lowest position is the background's. */
interface Layer {
  readonly object: PageObject;
  /**
   * The lowest position that the object takes. An object may take several, such as a text with its
   * own box, whose words lie one above the box.
   */
  readonly depth: number;
  /** Both halves of a spread have a copy of the object. */
  readonly isCommon?: boolean;
}

/**
 * Expects the objects from bottom to top. If `depthOf` gives 1, 2 and 1 for three objects, they
 * start at 1, 2 and 4.
 */
function layersOf(objects: readonly PageObject[]): readonly Layer[] {
  let next = 1;
  return objects.map((object) => {
    const depth = next;
    next += depthOf(object);
    return { object, depth };
  });
}

/** Writes the content of a sheet. Only the topmost background is written, because it covers the others. */
function writeSheet(layers: readonly Layer[], sheet: Sheet, writing: Writing): string {
  // Kept apart from the other nodes so that it comes first, wherever it stands among the layers. A
  // later background replaces an earlier one.
  let background = '';
  let others = '';
  for (const { object, depth, isCommon = false } of layers) {
    const node = writeNode(object, { sheet, depth, isCommon }, writing);
    if (object.elementType === 'background') background = node;
    else others += node;
  }
  return (background || writeBlankBackground(sheet, writing)) + others;
}

const bleedIn = (page: Page, { project, context }: Writing): number => bleedOf(page, project, context.product);

/** The halves of a spread. A book's outermost ones are glued to the cover, unless end sheets are printed. */
export function writeSpread(page: Page, index: number, spreads: number, writing: Writing): string {
  const bleed = bleedIn(page, writing);
  // A half loses the bleed only at its outer edge, but at both top and bottom. A spread of 620 by
  // 320 with a bleed of 10 gives halves of 300 by 300.
  const width = page.width / 2 - bleed;
  const height = page.height - 2 * bleed;
  // Looks at the whole spread, so both halves get the same value even if the background lies on
  // one of them.
  const isBackground = page.objects.some(({ elementType }) => elementType === 'background') ? 'true' : undefined;
  const isWhole = traitsOf(writing.context.product.preview).printsInsides;
  // With 10 spreads, index 0 has only its right half and index 9 only its left. The test for index
  // 0 comes first on the right, so a single spread still gets that half.
  const printed = { left: isWhole || index > 0, right: isWhole || index === 0 || index < spreads - 1 };
  const sheets = halfSheets(page, bleed, writing.isSimple);
  const layers = layersOf(page.objects).map((layer) => ({ ...layer, halves: printedHalvesOf(layer.object, page) }));
  // Objects on a half that isn't printed are stored with the other half, where they aren't visible.
  const isStray = ({ object, halves }: (typeof layers)[number]): boolean =>
    halves !== 'both' && !printed[halves] && !['background', 'overlay'].includes(object.elementType);
  // A stray object passes the filter for both sides, but is written once, since its own side isn't
  // printed. Backgrounds and overlays of an unprinted half are dropped. For `isSpread`, the
  // presence of the key counts, not its value.
  const write = (side: 'left' | 'right'): string =>
    writeSheet(
      layers
        .filter((layer) => layer.halves === side || layer.halves === 'both' || isStray(layer))
        .map((layer) => ({ ...layer, isCommon: layer.halves === 'both' && !('isSpread' in layer.object) })),
      sheets[side],
      writing,
    );
  const left = {
    idPageId: page.idPageId,
    pageId: page.id,
    quantity: page.quantity ?? 1,
    width,
    lpagexml: width,
    height,
    layoutId: page.leftLayoutId ?? '',
    bleed,
    type: 'page',
    isBackground,
  };
  // The page's own id belongs to the left half, so this one needs the id from `otherHalf`, even
  // where the left half isn't written.
  const right = {
    idPageId: page.idPageId,
    pageId: otherHalf(page.id),
    width,
    rpagexml: width,
    height,
    layoutId: page.rightLayoutId ?? '',
    bleed,
    type: 'page',
    isBackground,
  };
  return (
    (printed.left ? `<page${attributes(left)}>${write('left')}</page>` : '') +
    (printed.right ? `<page${attributes(right)}>${write('right')}</page>` : '')
  );
}

const writeWhole = (page: Page, form: Parameters<typeof attributes>[0], writing: Writing): string =>
  `<page${attributes(form)}>${writeSheet(layersOf(page.objects), wholeSheet(page), writing)}</page>`;

export function writeSinglePage(page: Page, writing: Writing): string {
  const bleed = bleedIn(page, writing);
  const form = {
    idPageId: page.idPageId ?? '',
    isLockedPage: page.takesNoPhotos ? 'true' : undefined,
    monthPhotos: page.monthPhotos?.join(),
    isInOrder: page.isInOrder ? 'true' : undefined,
    type: 'page',
    pageId: page.id,
    name: page.name,
    bleed,
    height: page.height - 2 * bleed,
    width: page.width - 2 * bleed,
    quantity: page.quantity ?? 1,
    layoutId: page.layoutId ?? '',
  };
  return writeWhole(page, form, writing);
}

/** Writes a print. Its size includes what is cut off. */
export function writePrint(page: Page, writing: Writing): string {
  const form = {
    quantity: page.quantity ?? 1,
    type: 'page',
    pageId: page.id,
    name: page.name,
    bleed: bleedIn(page, writing),
    height: page.height,
    width: page.width,
    isPrint: writing.isSimple ? 'yes' : undefined,
    layoutId: page.layoutId,
  };
  return writeWhole(page, form, writing);
}

/** Writes a calendar's front, which is marked as a cover for wall and desk calendars, and in the simple form. */
export function writeCalendarCover(page: Page, writing: Writing): string {
  if (!writing.isSimple && !traitsOf(writing.context.product.preview).hasPhotoPages)
    return writeSinglePage(page, writing);
  const bleed = bleedIn(page, writing);
  // There is no spine to subtract here, so the width only loses the bleed on both sides, unlike a
  // book cover's.
  const form = {
    idPageId: page.idPageId ?? '',
    pageId: page.id,
    id: 'softcover',
    isPrint: 'yes',
    coverHeight: page.height - 2 * bleed,
    spineWidth: '0',
    coverWidth: page.width - 2 * bleed,
    bleed,
    layoutId: page.layoutId ?? '',
  };
  return writeWhole(page, form, writing);
}

export function writeBookCover(page: Page, writing: Writing): string {
  const { project, context } = writing;
  const { product } = context;
  const bleed = bleedIn(page, writing);
  const spine = spineOf(page, project, product);
  // The cover's width is that of front and back together, without the spine. A page 640 wide with
  // a bleed of 10 and a spine of 20 gives 600.
  const form = {
    idPageId: page.idPageId,
    id: 'hardcover',
    isPrint: 'yes',
    pageId: page.id,
    coverWidth: page.width - 2 * bleed - spine.width,
    coverHeight: page.height - 2 * bleed,
    spineWidth: spine.width,
    coverCode: project.cover ?? coverOf(product)?.code ?? '',
    bleed,
    leftLayoutId: page.leftLayoutId ?? '',
    rightLayoutId: page.rightLayoutId ?? '',
  };
  return `<page${attributes(form)}>${writeCoverSheet(page, spine.strip, writing)}</page>`;
}

/** The spine text lies above everything else, and its coloured strip right below it. */
function writeCoverSheet(page: Page, strip: Box | undefined, writing: Writing): string {
  const sheet = wholeSheet(page);
  const text = spineTextOf(page);
  // Compares by identity, so exactly the object that `spineTextOf` returned is held back. Without
  // a spine text, all objects stay.
  const others = page.objects.filter((object) => object !== text);
  // The first free position above the others. If they take 1, 2 and 1, the strip gets 5 and the
  // text 6. The text keeps its 6 even when there is no strip.
  const depth = others.reduce((next, object) => next + depthOf(object), 1);
  return (
    writeSheet(layersOf(others), sheet, writing) +
    (strip ? writeRect('jointset-area', depth, strip, text?.boxFill ?? page.spineColor) : '') +
    (text ? writeNode(text, { sheet, depth: depth + 1, isCommon: false }, writing) : '')
  );
}
