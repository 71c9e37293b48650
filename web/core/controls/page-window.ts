/** The page numbers that a paginator shows: `length` numbers around the current page. */
export function pageWindow(index: number, maxPages: number, length: number): number[] {
  const half = Math.floor(length / 2);
  const isAtEnd = index >= maxPages - half;
  const first = index <= half ? 1 : isAtEnd ? maxPages - length + 1 : index - half;
  return Array.from({ length }, (_, place) => first + place);
}
