import { expect, it } from 'vitest';
import { testHolder, testProduct, testProject } from '../testing';
import { moveIntoEditArea } from './edit-area';

const editArea = { x: 5, y: 6, width: 10, height: 8 };
const book = testProduct('ALBUMBOOK-PRO-LINE');
const product = { ...book, covers: book.covers.map((cover) => ({ ...cover, spineThickness: [], editArea })) };

it('moves new objects into the window of a cover, and the others only when the cover changes', () => {
  const there = testHolder({ left: 30 });
  const before = testProject(product, [there]);
  const [cover] = before.pages;
  const added = [testHolder({ left: 30, top: 1 }), testHolder({ left: 6, top: 7 })];
  const after = { ...before, pages: [{ ...cover!, objects: [there, ...added] }] };
  const placed = moveIntoEditArea(after, before, product).pages[0]!.objects;
  expect(placed.map(({ left, top }) => [left, top])).toEqual([
    [30, there.top],
    [5, 6],
    [6, 7],
  ]);
  const other = moveIntoEditArea({ ...after, cover: 'OTHER' }, before, product).pages[0]!.objects;
  expect(other[0]).toMatchObject({ left: 5, top: 6 });
});
