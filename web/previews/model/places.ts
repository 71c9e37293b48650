/**
 * Returns the place on the model that shows a page. A model has a fixed number of leaves, however thick the book is, so
 * the pages are spread over them. The covers and the pages next to them have their own places.
 */
export function placeOf(page: number, pages: number, places: number): number {
  if (page < 2) return page;
  if (page === pages - 1) return places - 1;
  return 2 + Math.round(((page - 2) * (places - 4)) / Math.max(1, pages - 4));
}
