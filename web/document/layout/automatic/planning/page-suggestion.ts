import type { ProductInfo } from '../../../context';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import type { Size } from '../../../project';
import { isPanorama, type PhotoWorth } from '../choosing/photo-worth';

/** Pages for each further photo from so many photos on. There is no step down: more photos never mean a shorter book. */
const pagesPerPhoto = [
  [0, 1],
  [20, 0.45],
  [100, 0.35],
] as const;

export interface PageSuggestion {
  readonly pageCount: number;
  /** The page counts from the first one that has room for the photos. */
  readonly choices: readonly number[];
  /** Photos that the largest book has room for. */
  readonly photos: number;
}

/** More photos on one page look crowded. */
export const mostPhotos = ({ maxPhotoCount }: ProductInfo): number => Math.min(maxPhotoCount || 5, 5);

/**
 * The room for a photo beside that for others: one that shows once more what a better one shows stands small, and of those
 * that lie on an upright page, or stand on a lying one, two look better than one. A panorama lies over both pages.
 */
const ROOM = { extra: 0.5, turned: 0.75, panorama: 3 } as const;

/** How many other photos need as much room as these. */
export function roomFor(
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
 * How many pages suit so many photos, which need the `room` of others: none of them stays blank, unless the smallest book is
 * too large.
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

/** What a choice of pages means for each of them: "2 - 4". */
export function photosOnPage(photos: number, pageCount: number, product: ProductInfo): string {
  const fewest = Math.floor(photos / pageCount);
  return fewest ? `${fewest} - ${Math.min(fewest + 2, mostPhotos(product))}` : '< 1';
}
