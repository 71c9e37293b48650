/*
 * Checks that cards are added and removed as whole sets of pages, with counts that can be ordered.
 * The tests start from one card of two pages and grow it through `addPageSet`.
 */
import { expect, it } from 'vitest';
import { newProject } from '../new-project';
import type { Project } from '../project';
import { testContext, testProduct, testText } from '../testing';
import { addPageSet, nextSetPages, removePageSet } from './page-sets';

const product = testProduct('BILET', { minPage: 2, pageRange: [2, 4, 8] });
const context = { ...testContext('BILET'), product };
const one = newProject(context);
/**
 * Each page carries its own id as text, so the words reveal which page a copy came from, even
 * though the copy has a new id.
 */
const card = { ...one, pages: one.pages.map((page) => ({ ...page, objects: [testText(page.id)] })) };
const words = ({ pages }: Pick<Project, 'pages'>) =>
  pages.map(({ objects }) => objects.flatMap((object) => (object.elementType === 'text' ? object.text : [])).join());
const [front, back] = words(card);

it.each([
  ['copy', [front, back, front, back]],
  ['blank', [front, back, '', '']],
] as const)('adds another card (%s), and removes it again', (way, expected) => {
  const two = addPageSet(card, card.pages[1]!.id, way, context);
  expect(words(two)).toEqual(expected);
  // The set drops duplicates, so its size matches the number of pages and objects only if no id
  // occurs twice.
  expect(new Set(two.pages.flatMap(({ id, objects }) => [id, ...objects.map((each) => each.elementId)])).size).toBe(
    two.pages.length + two.pages.flatMap(({ objects }) => objects).length,
  );
  expect(words(removePageSet(two, two.pages[3]!.id, product))).toEqual([front, back]);
});

// With 2, 4 and 8 pages on offer, two pages need 2 more, four need 4 more, and eight can't grow.
// The only card can't be removed, which returns the same project.
it('adds as many pages as the next set that can be ordered needs', () => {
  const two = addPageSet(card, card.pages[0]!.id, 'copy', context);
  const most = addPageSet(two, two.pages[0]!.id, 'copy', context);
  expect([card, two, most].map((each) => nextSetPages(each, product))).toEqual([2, 4, 0]);
  expect(removePageSet(card, card.pages[0]!.id, product)).toBe(card);
});
