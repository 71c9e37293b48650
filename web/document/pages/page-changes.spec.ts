/*
 * Checks the limits and the resulting page order when pages are added, moved, removed or copied.
 * Most cases build a book whose page ids are their starting indexes, run one change and compare
 * the ids as a string. Products sold as prints or cards get hand-made projects, because other
 * limits apply to them.
 */
import { describe, expect, it } from 'vitest';
import type { Project } from '../project';
import { testContext, testPage, testProduct, testText } from '../testing';
import { addPages, canAddPages, canRemovePage, copyPage, movePage } from './page-changes';

/** A book's cover and spreads. Without printed end sheets, half of each outer spread is glued to the cover. */
function book(spreads: number, preview = 'PHOTOBOOK') {
  const context = testContext(preview);
  const pages = Array.from({ length: spreads + 1 }, (_, index) => ({
    ...testPage(context.product, index),
    id: String(index),
  }));
  return { context, project: { pages, photos: [], orientation: 'square' } as Project };
}
/**
 * Starting ids have at most two digits, so a longer id can only belong to a page inserted by the
 * change and is shown as "+".
 */
const order = ({ pages }: Project) => pages.map(({ id }) => (id.length > 2 ? '+' : id)).join(' ');

describe('pages of a book', () => {
  // Index 0 is raised to 1 to stay behind the cover, and 9 is lowered to 5, the number of pages,
  // which appends the spread.
  it.each([
    ['in the middle', 'PHOTOBOOK', 3, '0 1 2 + 3 4'],
    ['before page 1, but not before the cover', 'PHOTOBOOK', 0, '0 + 1 2 3 4'],
    ['after the last page', 'PHOTOBOOK', 9, '0 1 2 3 4 +'],
  ])('are added %s', (_, preview, index, expected) => {
    const { project, context } = book(4, preview);
    expect(order(addPages(project, index, 1, context))).toBe(expected);
  });

  // Both indexes must be movable, or the order stays as it was. The target counts after the page
  // is taken out, so moving 1 to 4 puts it last of five.
  it.each([
    ['among themselves', 'PHOTOBOOK', 2, 3, '0 1 3 2 4'],
    ['not away from the cover', 'PHOTOBOOK', 1, 3, '0 1 2 3 4'],
    ['not behind the end sheet', 'PHOTOBOOK', 2, 4, '0 1 2 3 4'],
    ['not in place of the cover', 'SOFTBOOK', 0, 2, '0 1 2 3 4'],
    ['to the end if the end sheets are printed', 'SOFTBOOK', 1, 4, '0 2 3 4 1'],
  ])('are moved: %s', (_, preview, from, to, expected) => {
    const { project, context } = book(4, preview);
    expect(order(movePage(project, from, to, context.product))).toBe(expected);
  });

  it.each([
    ['the smallest book', 13, false, true],
    ['a medium book', 14, true, true],
    ['the largest book', 19, true, false],
  ])('%s with %s spreads: a spread can be removed: %s', (_, spreads, removed, added) => {
    const { project, context } = book(spreads);
    expect([canRemovePage(project, 2, context.product), canAddPages(project, context.product)]).toEqual([
      removed,
      added,
    ]);
    // Whatever the book's length, the cover and the two outer spreads stay. `spreads` is also the
    // index of the last page, as the cover has index 0.
    expect([0, 1, spreads].some((index) => canRemovePage(project, index, context.product))).toBe(false);
  });

  // Two halves are end sheets, so 10 spreads make 18 pages and 12 make 22, exactly the limits set
  // below. A count equal to a limit already blocks the change.
  it.each([
    [10, false, true],
    [12, true, false],
  ])('a book without a list of page counts keeps its limits: %i spreads', (spreads, removed, added) => {
    const { project, context } = book(spreads);
    // An empty `pageRange` has no first or last entry, so `minPage` and `maxPage` apply instead.
    const product = { ...context.product, pageRange: [], minPage: 18, maxPage: 22 };
    expect([canRemovePage(project, 2, product), canAddPages(project, product)]).toEqual([removed, added]);
  });

  it.each([
    ['adds and deletes retro prints one by one', 'RETRO', 3, [true, true]],
    ['counts copies towards the number that can be ordered', 'RETRO', 10, [true, false]],
    ['adds a photo print only with its photo', 'PRINT', 3, [true, false]],
    ['keeps the pages of a card', 'CARD-SINGLE', 3, [false, false]],
  ])('%s', (_, preview, quantity, expected) => {
    const product = testProduct(preview, { maxPage: 11, pageRange: [6, 11] });
    // With the first page counted once, a quantity of 10 makes 11 prints, which is the maximum.
    const pages = [testPage(product, 0), { ...testPage(product, 1), quantity }];
    const project: Project = { pages, photos: [], orientation: 'square' };
    expect([canRemovePage(project, 1, product), canAddPages(project, product)]).toEqual(expected);
  });

  it('gives the objects of a copied page new ids', () => {
    const { project, context } = book(4);
    const text = testText('Hallo');
    const pages = project.pages.map((page, index) => (index === 2 ? { ...page, objects: [text] } : page));
    const copied = copyPage({ ...project, pages }, '2', context);
    expect(order(copied)).toBe('0 1 2 + 3 4');
    // Only the id may differ. Everything else in the text has to be carried over unchanged.
    expect(copied.pages[3]!.objects).toEqual([{ ...text, elementId: expect.not.stringMatching(text.elementId) }]);
  });
});
