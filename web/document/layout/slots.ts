import type { LayoutElement } from '#web/api/records/layout';
import type { ProductInfo } from '../context';
import { spineOf } from '../pages/spine';
import { bleedOf } from '../product-rules';
import { productKind } from '../product-traits';
import type { Box, Page, Project } from '../project';
import { bandsOf } from '../texts/text-roles';
import { besideLocked } from './free-room';
import type { Layout } from './layout-index';
import type { PageSide } from './sides';

/** The place of a layout element on a page of the project, in centimetres. */
export interface Slot extends Box {
  readonly element: LayoutElement;
}

/**
 * Calculates where the elements of a layout lie on one side of a page. The layout may be drawn for another size:
 * elements within the trim edges are scaled, elements that reach into the bleed fill it, and nothing crosses the fold,
 * the spine, a heading, a footer or a photo that the customer has locked.
 */
export function slotsOn(
  layout: Layout,
  page: Page,
  side: PageSide,
  project: Project,
  product: ProductInfo,
): readonly Slot[] {
  const across = marksAcross(layout, page, side, project, product);
  const down = marksDown(layout, page, side, project, product);
  const slots = layout.elements.map((element) => {
    const [left, right] = sideAlong(element.x, element.w, across);
    const [top, bottom] = sideAlong(element.y, element.h, down);
    return { element, left, top, width: right - left, height: bottom - top };
  });
  // The marks of a cover are those of both its sides.
  const own = across.length < 6 ? across : side === 'left' ? across.slice(0, 3) : across.slice(3);
  const [[, left], [, right], [, top], [, bottom]] = [own[0]!, own.at(-1)!, down[0]!, down.at(-1)!];
  const sheet: Box = { left, top, width: right - left, height: bottom - top };
  const room = besideLocked(page, sheet);
  return room === sheet ? slots : slots.map((slot) => ({ ...slot, ...scaledInto(room, slot, sheet) }));
}

/** Moves a box with its area into another area, and scales it with it. */
function scaledInto(room: Box, box: Box, area: Box): Box {
  const [across, down] = [room.width / area.width, room.height / area.height];
  return {
    left: room.left + (box.left - area.left) * across,
    top: room.top + (box.top - area.top) * down,
    width: box.width * across,
    height: box.height * down,
  };
}

/** The edges of the layout's page in ascending order, each with its position on the project's page. */
export type Marks = readonly (readonly [from: number, to: number])[];

function marksAcross(layout: Layout, page: Page, side: PageSide, project: Project, product: ProductInfo): Marks {
  const { w, b, s, region } = layout.page;
  const bleed = bleedOf(page, project, product);
  const isBook = productKind(product.preview) === 'BOOK';
  if (region?.w) return marks([0, b, b + w, 2 * b + w], steps(region.x, [bleed, region.w, bleed]));
  if (page.kind === 'page' || !isBook) {
    return marks([0, b, b + w, 2 * b + w], [0, bleed, page.width - bleed, page.width]);
  }
  const fold = page.width / 2;
  if (layout.isAcross) {
    return marks([0, b, b + w, b + 2 * w, 2 * b + 2 * w], [0, bleed, fold, page.width - bleed, page.width]);
  }
  if (page.kind === 'spread') {
    const to = side === 'left' ? [0, bleed, fold, fold] : [fold, fold, page.width - bleed, page.width];
    return marks([0, b, b + w, 2 * b + w], to);
  }
  return marksOnCover({ w, b, s }, page, project, product);
}

/**
 * Maps the edges and the spine of a cover from the size in which it was drawn to the project's cover. `w` is the width
 * of both sides together.
 */
export function marksOnCover(
  { w, b, s }: Pick<Layout['page'], 'w' | 'b' | 's'>,
  page: Page,
  project: Project,
  product: ProductInfo,
): Marks {
  const bleed = bleedOf(page, project, product);
  const spine = spineOf(page, project, product).width;
  const [fold, half] = [page.width / 2, spine / 2];
  const to = [0, bleed, fold - half, fold + half, page.width - bleed, page.width];
  return marks(steps(0, [b, w / 2, s, w / 2, b]), to);
}

function marksDown(
  { page: { h, b, region } }: Layout,
  page: Page,
  side: PageSide,
  project: Project,
  product: ProductInfo,
): Marks {
  const bleed = bleedOf(page, project, product);
  const [above, below] = bandsOf(page, side, product, bleed);
  const from = (region?.h && region.y) || 0;
  const to = region?.h ? region.y + region.h + 2 * bleed : page.height;
  const [top, bottom] = [Math.max(from, above), Math.min(to, page.height - below)];
  return marks([0, b, b + h, 2 * b + h], [top, top + bleed, bottom - bleed, bottom]);
}

const marks = (from: readonly number[], to: readonly number[]): Marks =>
  from.map((value, index) => [value, to[index]!]);

function steps(start: number, lengths: readonly number[]): number[] {
  const values = [start];
  for (const length of lengths) values.push(values.at(-1)! + length);
  return values;
}

/**
 * Converts the start and end of an element. If the cover was drawn without a spine, an element that begins there begins
 * behind the project's spine.
 */
export const sideAlong = (start: number, length: number, known: Marks): readonly [start: number, end: number] => [
  along(start, known, -ROUNDING),
  along(start + length, known),
];

/** Layouts are rounded to a tenth of a millimetre. */
const ROUNDING = 0.01;

/** Converts a position between two marks. It keeps its relative distance to both. */
export function along(value: number, known: Marks, slack = ROUNDING): number {
  for (let index = 1; index < known.length; index++) {
    const [[from, to], [nextFrom, nextTo]] = [known[index - 1]!, known[index]!];
    if (value > nextFrom + slack && index < known.length - 1) continue;
    const share = nextFrom > from ? Math.min(Math.max((value - from) / (nextFrom - from), 0), 1) : 1;
    return to + share * (nextTo - to);
  }
  return value;
}
