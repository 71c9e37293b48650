import { boundsOf, covers } from '../../placement/bounds';
import { coverHolder } from '../../placement/placement';
import type { Box, Overlay, Page, PageObject } from '../../project';
import { newOverlay, type Side } from '../../templates';
import { withoutGround } from '../grounds';
import type { PackOverlay } from './read-pack';

/** Sets or removes the overlay of a page or half: behind all photos, or just above the topmost one. */
export function withPackOverlay(page: Page, side: Side, overlay: PackOverlay | undefined): Page {
  const plain = newOverlay(page, side, overlay?.file ?? '');
  const bare = withoutGround(page, plain);
  if (!overlay) return bare;
  const { opacity, isBehind } = overlay;
  const placed: Overlay = { ...plain, ...pictureOn(plain, side, overlay), ...(opacity < 1 && { opacity }) };
  return withScreen(bare, placed, isBehind);
}

/** Inserts an overlay at its level: behind all photos, or just above the topmost one. */
export function withScreen(page: Page, screen: Overlay, isBehind: boolean): Page {
  const others = page.objects.filter(({ elementId }) => elementId !== screen.elementId);
  const ground = isBehind ? 'background' : 'image';
  const above = others.findLastIndex(({ elementType }) => elementType === ground || elementType === 'background');
  return { ...page, objects: others.toSpliced(above + 1, 0, screen) };
}

/** Places an overlay's picture. One for a whole spread shows a half on each side, others cover their box. */
function pictureOn(box: Overlay, side: Side, { size, suits, across, down }: PackOverlay) {
  if (side === 'spread' || suits !== 'S') return coverHolder(size, box, across, down);
  const picture = coverHolder(size, { width: 2 * box.width, height: box.height }, across, down);
  return side === 'right' ? { ...picture, cropX: picture.cropX + box.width } : picture;
}

/** Whether an object has content of the customer, or a place for it. */
export const isContent = ({ elementType }: PageObject): boolean =>
  elementType === 'image' || elementType === 'text' || elementType === 'calendar-grid';

/** The number of cells along each side of the raster that tells where something is visible in an overlay. */
export const RASTER = 32;

/**
 * Whether an overlay suits the content of a page. It must not touch texts and dates or, if it lies in front, photos. A
 * frame must be shown whole, no overlay may end in the middle of a panorama, and enough of it must be visible.
 */
export function suitsContent(screen: PackOverlay, page: Page, side: Side): boolean {
  const plain = newOverlay(page, side, screen.file);
  const placed = { ...plain, ...pictureOn(plain, side, screen) };
  const isFrame = screen.across === 'middle' && screen.down === 'middle';
  const isWhole = placed.imageWidth <= 1.1 * placed.width && placed.imageHeight <= 1.1 * placed.height;
  if (isFrame && !isWhole) return false;
  if (leavesFragments(placed, screen, page)) return false;
  return page.objects.every((object) => {
    if (!isContent(object) || (screen.isBehind && object.elementType === 'image')) return true;
    return (
      !isPanorama(object, page) && !touches(placed, screen, boundsOf(object), object.elementType === 'image' ? 0.02 : 0)
    );
  });
}

/** Whether an object is a photo across the fold of a spread. */
function isPanorama(object: PageObject, { kind, width: both }: Page): boolean {
  if (kind !== 'spread' || object.elementType !== 'image') return false;
  const { left, width } = boundsOf(object);
  return left < both / 2 - 1 && left + width > both / 2 + 1;
}

/** Whether photos leave less than a third of an overlay visible, or only its last bits reach the front of a cover. */
function leavesFragments(
  placed: ReturnType<typeof pictureOn> & Box,
  { seen }: PackOverlay,
  { kind, width, objects }: Page,
): boolean {
  const photos = objects.filter(({ elementType }) => elementType === 'image').map(boundsOf);
  let [all, free, front] = [0, 0, 0];
  for (let cell = 0; cell < RASTER ** 2; cell++) {
    const x = placed.left - placed.cropX + (((cell % RASTER) + 0.5) / RASTER) * placed.imageWidth;
    const y = placed.top - placed.cropY + ((Math.floor(cell / RASTER) + 0.5) / RASTER) * placed.imageHeight;
    if (!(seen?.[cell] ?? true) || !covers(placed, x, y)) continue;
    all++;
    if (photos.some((photo) => covers(photo, x, y))) continue;
    free++;
    if (x > width / 2) front++;
  }
  return free < all / 3 || (kind === 'cover' && front > 0 && front < all / 10);
}

const within = (at: number, size: number): number => Math.min(Math.max(at, 0), size);

/** Whether an overlay covers more of a box than the fraction `most`. If unexamined, it counts as solid. */
function touches(placed: ReturnType<typeof pictureOn> & Box, { seen }: PackOverlay, box: Box, most: number): boolean {
  const column = (x: number) => (RASTER * (within(x - placed.left, placed.width) + placed.cropX)) / placed.imageWidth;
  const row = (y: number) => (RASTER * (within(y - placed.top, placed.height) + placed.cropY)) / placed.imageHeight;
  const [left, right] = [Math.floor(column(box.left)), Math.ceil(column(box.left + box.width))];
  const [top, bottom] = [Math.floor(row(box.top)), Math.ceil(row(box.top + box.height))];
  let touched = 0;
  for (let y = top; y < bottom; y++) for (let x = left; x < right; x++) if (seen?.[y * RASTER + x] ?? true) touched++;
  return touched > most * (right - left) * (bottom - top);
}
