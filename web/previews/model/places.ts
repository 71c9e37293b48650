/**
 * A model has only so many leaves, however thick or thin the book is. It turns to a page on the leaf that lies there in a
 * book of that many pages; the covers and the pages beside them have their own.
 */
export function placeOf(page: number, pages: number, places: number): number {
  if (page < 2) return page;
  if (page === pages - 1) return places - 1;
  return 2 + Math.round(((page - 2) * (places - 4)) / Math.max(1, pages - 4));
}
