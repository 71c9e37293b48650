/*
 * Checks the window at the start, middle and end, and without pages.
 */
import { expect, it } from 'vitest';
import { pageWindow } from './page-window';

// Page 8 of 10 starts at 10 - 5 + 1 = 6.
it.each([
  [1, 10, 5, [1, 2, 3, 4, 5]],
  [6, 10, 5, [4, 5, 6, 7, 8]],
  [8, 10, 5, [6, 7, 8, 9, 10]],
  [3, 10, 4, [1, 2, 3, 4]],
  [7, 10, 4, [5, 6, 7, 8]],
  [2, 3, 3, [1, 2, 3]],
  [1, 0, 0, []],
])('shows the page numbers around page %d of %d, %d at a time', (index, maxPages, length, pages) =>
  expect(pageWindow(index, maxPages, length)).toEqual(pages),
);
