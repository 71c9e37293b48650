import type { LayoutElement } from '#web/api/records/layout';
import type { Size } from '../../../project';
import { type Layout, LayoutIndex } from '../../layout-index';
import { roomy } from '../../search';
import { around, photoFrameOf, MOST_CUT, type PhotoPlace, shapeOf } from './layout-shapes';

/** Photos are enlarged by up to this factor to fill the space: a small loss looks better than a strip of white. */
const MOST_GROWN = 1.2;

/** The shape of the place that a body text gets beside a month: that of a landscape photo. */
export const wordsBesideMonth: Size = { width: 3, height: 2 };

/** What the pages of a calendar have in common: the area for photos, and the places of the months in layouts. */
export interface MonthFrame {
  readonly area: PhotoPlace;
  readonly months: readonly LayoutElement[];
}

export function monthFrameOf(layouts: LayoutIndex): MonthFrame {
  const largest = layouts.all
    .filter(({ isDefault, layoutType }) => isDefault && layoutType === 'page')
    .toSorted((one, other) => coveredBy(other) - coveredBy(one))[0];
  return { area: photoFrameOf(layouts), months: largest ? monthsOf(largest) : [] };
}

const monthsOf = ({ elements }: Layout): readonly LayoutElement[] => elements.filter(({ type }) => type === 'Grid');

const coveredBy = (layout: Layout): number =>
  shapeOf(layout).places.reduce((sum, { width, height }) => sum + width * height, 0);

/**
 * Enlarges the photos of a layout, given in the order of its places, as far as the area beside the month allows without
 * cutting much off. Several photos never shrink. A single photo that can't fill the area gets a margin on all sides,
 * and is about as wide as in other months.
 */
export function enlarged(layout: Layout, photos: readonly Size[], frame: MonthFrame): Layout {
  const large = reaching(layout, photos, frame);
  const { area } = frame;
  const [place, further] = shapeOf(large).places;
  if (!place || further) return large;
  const isAlone = standsAlone(large, frame);
  if (!isAlone && place.height > MOST_OF * area.height) return large;
  const margin = MARGIN * area.height;
  const room = { width: area.width - 2 * margin, height: area.height - margin };
  const ratio = Math.min(place.width / place.height, isAlone ? UPRIGHT : Infinity);
  const w = Math.min(room.width, room.height * ratio);
  const h = w / ratio;
  const box = { x: area.x + (area.width - w) / 2, y: area.y + margin + (room.height - h) / 2, w, h };
  return { ...large, elements: large.elements.map((each) => (each.type === 'image' ? { ...each, ...box } : each)) };
}
/** Whether a layout shows a single photo that leaves white at both sides of the area. */
export function standsAlone(layout: Layout, { area }: MonthFrame): boolean {
  const [place, further] = shapeOf(layout).places;
  return !!place && !further && place.width < MOST_OF * area.width;
}
/** A photo that is at least this long, relative to the area, fills it. */
const MOST_OF = 0.9;
/** The margin around a photo that can't fill the area, relative to the area's height. */
const MARGIN = 0.08;
/** Largest width of a narrow photo, relative to its height. A wider place would cut too much off a portrait photo. */
const UPRIGHT = 1;

function reaching(layout: Layout, photos: readonly Size[], { area, months }: MonthFrame): Layout {
  const { places } = shapeOf(layout);
  const all = around(places);
  // How much more in width than in height each place has to grow to show its whole photo.
  const whole = places.map(({ width, height }, at) => (photos[at]!.width * height) / (photos[at]!.height * width));
  const [least, most] = [Math.max(...whole) * (1 - MOST_CUT), Math.min(...whole) / (1 - MOST_CUT)];
  const [wider, higher] = [area.width / all.width, area.height / all.height];
  const change = least > most ? 1 : Math.min(Math.max(wider / higher, least), most);
  const smallest = places.length > 1 ? 1 : 0;
  const grown = (largest: number, by: number) => (largest < MOST_GROWN * by ? largest : Math.max(by, smallest));
  const [across, down] = [grown(wider, higher * change), grown(higher, wider / change)];
  const left = area.x + (area.width - all.width * across) / 2;
  const placed = ({ x, y, w, h }: LayoutElement) => ({
    x: left + (x - all.x) * across,
    y: area.y + (y - all.y) * down,
    w: w * across,
    h: h * down,
  });
  const own = monthsOf(layout);
  const elements = layout.elements.map((each) => {
    if (each.type === 'image') return { ...each, ...placed(each) };
    const month = months[own.indexOf(each)];
    return month ? { ...each, x: month.x, y: month.y, w: month.w, h: month.h } : each;
  });
  return { ...layout, elements };
}

/** Among the layouts for the same mix of photos, keeps those that fill most of the small area beside a month. */
export function largest({ all }: LayoutIndex): LayoutIndex {
  const mixOf = ({ layoutType, lCounter, pCounter }: Layout) => `${layoutType} ${lCounter} ${pCounter}`;
  const alike = [...new Set(all.map(mixOf))].map((mix) => all.filter((layout) => mixOf(layout) === mix));
  return new LayoutIndex(alike.flatMap((layouts) => roomy(layouts, FULL)));
}

/** A layout fills the area beside a month if it covers at least this share of what the fullest layout covers. */
const FULL = 0.85;
