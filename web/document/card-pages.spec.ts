import { expect, it } from 'vitest';
import { pagesTogether } from './card-pages';
import { testProduct, testProject } from './testing';

it.each([
  ['the last of three cards', 'CARD-SINGLE', 5, [4, 5], 1],
  ['a whole wall calendar', 'WALLCALENDAR', 5, [0, 1, 2, 3, 4, 5], 5],
])('shows %s together', (_, preview, open, shown, place) => {
  const product = testProduct(preview, { pageRange: [2] });
  const project = testProject(product, ...Array.from({ length: 6 }, () => []));
  const { pages, page } = pagesTogether(project, product, open);
  expect([pages.map((each) => project.pages.indexOf(each)), page]).toEqual([shown, place]);
});
