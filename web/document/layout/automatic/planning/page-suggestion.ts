import type { ProductInfo } from '../../../context';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Size } from '../../../project';
import { isPanorama, type PhotoWorth } from '../choosing/photo-worth';

/**
 * Pairs of a number of photos and the pages that each further photo adds from there on. Each photo adds to the length,
 * so more photos never mean a shorter book.
 */
const pagesPerPhoto = [
  [0, 1],
  [20, 0.45],
  [100, 0.35],
] as const;

export interface PageSuggestion {
  readonly pageCount: number;
  /** The numbers of pages that have enough room for the photos. */
  readonly choices: readonly number[];
  /** The number of photos, limited to what the largest book has room for. */
  readonly photos: number;
}

/** More photos on one page look crowded. */
export const mostPhotos = ({ maxPhotoCount }: ProductInfo): number => Math.min(maxPhotoCount || 5, 5);

/**
 * The room that a photo needs compared with an ordinary one. A repeated photo is shown small, two portrait photos on a
 * landscape page (or the other way round) look better than one, and a panorama lies across both pages.
 */
const ROOM = { extra: 0.5, turned: 0.75, panorama: 3 } as const;

/** The room that these photos need, as a number of ordinary photos. */
export function roomForPhotos(
  photos: readonly PhotoRecord[],
  worth: readonly Pick<PhotoWorth, 'isExtra'>[],
  { width, height }: Size,
): number {
  const roomOf = (photo: Size, { isExtra }: Pick<PhotoWorth, 'isExtra'>) => {
    if (isPanorama(photo)) return ROOM.panorama;
    const isTurned = (photo.width - photo.height) * (width - height) < 0;
    return (isExtra ? ROOM.extra : 1) * (isTurned ? ROOM.turned : 1);
  };
  return photos.reduce((sum, photo, at) => sum + roomOf(photoSize(photo), worth[at]!), 0);
}

/**
 * Suggests a number of pages for photos that need as much `room` as that many ordinary photos. No page stays blank,
 * unless even the smallest book is too large.
 */
export function setupForDesign(photoCount: number, product: ProductInfo, room = photoCount): PageSuggestion {
  const { pageRange, minPhotoCount, minPage } = product;
  const range = pageRange.length ? pageRange : [minPage];
  const most = mostPhotos(product);
  const photos = Math.min(photoCount, most * range.at(-1)!);
  const choices = range.filter((count) => count >= photos / most);
  const filled = choices.filter((count) => count * Math.max(minPhotoCount, 1) <= photos);
  const wanted = pagesPerPhoto.reduce((sum, [from, pages], step) => {
    const to = pagesPerPhoto[step + 1]?.[0] ?? Infinity;
    return sum + pages * Math.max(Math.min(room, to) - from, 0);
  }, 0);
  const nearest = (filled.length ? filled : choices.slice(0, 1)).reduce((best, count) =>
    Math.abs(count - wanted) < Math.abs(best - wanted) ? count : best,
  );
  return { pageCount: nearest, choices, photos };
}

/** Describes how many photos each page would have, for example "2 - 4". */
export function photosOnPage(photos: number, pageCount: number, product: ProductInfo): string {
  const fewest = Math.floor(photos / pageCount);
  return fewest ? `${fewest} - ${Math.min(fewest + 2, mostPhotos(product))}` : '< 1';
}
