import { PhotoRecord, photoSize } from '../../photo-record';
import { Size } from '../../project';
import { matchPhotos } from '../fill-slots';
import { Layout, LayoutIndex } from '../layout-index';
import { isPortrait, searchLayouts } from '../search';
import { PageSide } from '../sides';

export interface Picking {
  readonly layouts: LayoutIndex;
  readonly random: () => number;
  /** Layouts of the sides before, the latest first. */
  readonly former: readonly Layout[];
  readonly side: PageSide;
}

/**
 * The layout that shows a side's photos best: little is cut off, the page is used, the sides before look different, and
 * two pictures never meet at the fold. Layouts with a place for a text are left to the customer.
 */
export function pickLayout(photos: readonly PhotoRecord[], type: string, picking: Picking): Layout | undefined {
  const sizes = photos.map(photoSize);
  const portrait = sizes.filter(isPortrait).length;
  const mix = { type, portrait, landscape: sizes.length - portrait };
  const fitting = searchLayouts(picking.layouts, mix);
  const found = fitting.length ? fitting : searchLayouts(picking.layouts, { ...mix, orElse: 'same-count' });
  const textless = found.filter(({ textCount }) => !textCount);
  let best: Layout | undefined;
  let least = Infinity;
  for (const layout of roomy(textless.length ? textless : found)) {
    const cost = costOf(layout, sizes, picking);
    if (cost < least) [best, least] = [layout, cost];
  }
  return best;
}

function costOf(layout: Layout, photos: readonly Size[], { former, side, random }: Picking): number {
  const { slots, covered, atLeft, atRight } = shapeOf(layout);
  const chosen = matchPhotos(slots, photos);
  let cut = 0;
  slots.forEach((slot, index) => {
    const photo = photos[chosen[index] ?? -1];
    if (photo) cut += lossOf(photo, slot) ** 2;
  });
  const since = former.indexOf(layout);
  const facing = side === 'right' && former[0] ? shapeOf(former[0]).atRight && atLeft : false;
  return (
    (cut / slots.length) * 8 +
    (1 - covered) * 1.8 +
    (since < 0 ? 0 : 1.2 / (since + 1)) +
    (facing ? 2.5 : 0) +
    (atLeft !== atRight ? 0.05 : 0) +
    random() * 0.5
  );
}

/** The share of a photo that its slot cuts off. */
function lossOf(photo: Size, slot: Size): number {
  const ratio = (photo.width * slot.height) / (photo.height * slot.width || 1);
  return 1 - Math.min(ratio, 1 / ratio);
}

/** Layouts that leave much of the page blank are left out where others show the photos larger. */
export function roomy(layouts: readonly Layout[]): readonly Layout[] {
  const most = Math.max(...layouts.map((layout) => shapeOf(layout).covered));
  return layouts.filter((layout) => shapeOf(layout).covered >= most * 0.6);
}

interface Shape {
  readonly slots: readonly Size[];
  /** Share of the page under photos. */
  readonly covered: number;
  /** Photos reach over the edge of the page. */
  readonly atLeft: boolean;
  readonly atRight: boolean;
}

const shapes = new WeakMap<Layout, Shape>();

function shapeOf(layout: Layout): Shape {
  const known = shapes.get(layout);
  if (known) return known;
  const { w, h, b } = layout.page;
  const photos = layout.elements.filter(({ type }) => type === 'image');
  const shape: Shape = {
    slots: photos.map((photo) => ({ width: photo.w, height: photo.h })),
    covered: Math.min(photos.reduce((area, photo) => area + photo.w * photo.h, 0) / (w * h), 1),
    atLeft: photos.some(({ x }) => x < b),
    atRight: photos.some((photo) => photo.x + photo.w > b + w + 0.01),
  };
  shapes.set(layout, shape);
  return shape;
}
