import type { ProductInfo } from '../../context';

/** From so many photos on, one page for so many of them. */
const photosPerPage = [
  [20, 1],
  [31, 1.2],
  [51, 1.6],
  [101, 2.1],
  [201, 2.3],
  [251, 2.5],
  [301, 2.8],
  [401, 3],
  [501, 3.5],
  [701, 4.5],
  [1001, 0],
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

/** How many pages suit so many photos. */
export function setupForDesign(photoCount: number, product: ProductInfo): PageSuggestion {
  const { pageRange, minPhotoCount, minPage } = product;
  const range = pageRange.length ? pageRange : [minPage];
  const most = mostPhotos(product);
  const photos = Math.min(photoCount, most * range.at(-1)!);
  const fitting = range.filter((count) => count >= photos / most && count * minPhotoCount <= photos);
  const candidates = fitting.length ? fitting : [range[0]!];
  const share = photosPerPage.findLast(([from]) => from <= photos)?.[1];
  const wanted = share ? Math.floor(photos / share) : candidates[0]!;
  const nearest = candidates.reduce((best, count) =>
    Math.abs(count - wanted) < Math.abs(best - wanted) ? count : best,
  );
  return { pageCount: nearest, choices: range.filter((count) => count >= candidates[0]!), photos };
}

/** What a choice of pages means for each of them: "2 - 4". */
export function photosOnPage(photos: number, pageCount: number, product: ProductInfo): string {
  const fewest = Math.floor(photos / pageCount);
  return fewest ? `${fewest} - ${Math.min(fewest + 2, mostPhotos(product))}` : '< 1';
}
