/*
 * Checks how `chosenBefore`, `noteHandwork` and `noteDesign` tell the customer's choices from what
 * a design has put on the pages. The book lives in a real `History`, from which the session
 * derives its project, page count and photo uses, so a change or an undo is seen at once.
 * `DesignMemory` is shared by all three functions and holds the state that the pages are compared
 * with.
 */
import { computed, signal } from '@angular/core';
import { expect, it } from 'vitest';
import { History } from '#web/canvas/history';
import { photoUses } from '#web/document/changes';
import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { getPageCount } from '#web/document/product-rules';
import { testHolder, testProduct, testProject } from '#web/document/testing';
import { testSession } from '../testing';
import { DesignMemory } from './design-memory';
import { chosenBefore, noteDesign, noteHandwork } from './wish';

const product = testProduct('PHOTOBOOK');
/** A book whose front shows this photo, with as many spreads. */
const bookOf = (currentImageName: string, spreads: number) => {
  const front = testHolder({ left: 30, width: 5, height: 5, currentImageName });
  // The length follows from the spreads: 13 give 24 pages, and each further one adds two, so 16
  // give 30.
  return testProject(product, [front], ...Array.from({ length: spreads }, () => []));
};

function openBook() {
  const history = new History({ project: bookOf('FJORD', 13) });
  const project = () => history.value().project;
  const memory = new DesignMemory();
  const session = testSession({
    ...{ editor: { history, project }, get: () => memory, product: () => product, wish: signal<Wish>({}) },
    pageCount: computed(() => getPageCount(project().pages.length, product.preview)),
    photos: { uses: () => photoUses(project()) },
  });
  session.wish.set(chosenBefore(session));
  const show = (photo: string, spreads: number, step?: object) =>
    history.change('auto_design', { project: bookOf(photo, spreads) }, step);
  // Each call also makes the current pages the baseline for the next comparison.
  const proposed = () => {
    noteHandwork(session);
    const { front = [], pageCount } = session.wish();
    // An undefined page count joins as an empty string, so a wish without choices gives ''.
    return [...front, pageCount].join(' ');
  };
  return { history, session, show, proposed };
}

it('proposes the cover and the length that the book has now, unless the customer has chosen others since', () => {
  const { history, session, show, proposed } = openBook();
  expect(proposed()).toBe('FJORD 24');
  show('HOUSES', 15);
  expect(proposed()).toBe('HOUSES 28');

  session.wish.update((wish) => ({ ...wish, front: ['SUMMIT'], pageCount: 30 }));
  expect(proposed()).toBe('SUMMIT 30');
  const step = {};
  show('SUMMIT', 16, step);
  // `noteDesign` needs the same object that the history got, as it is later looked up there.
  noteDesign(session, step);
  // The pages are back at HOUSES and 28, which equals the baseline from before the design, so
  // SUMMIT and 30 stay chosen.
  history.undo();
  expect(proposed()).toBe('SUMMIT 30');

  show('HARBOUR', 14);
  expect(proposed()).toBe('HARBOUR 26');
});

it('does not take the cover and the length of an automatic design for the choice of the customer', () => {
  const { session, show, proposed } = openBook();
  proposed();
  // With an empty wish, anything that `noteHandwork` adds would show up in the result.
  session.wish.set({});
  const step = {};
  show('SUMMIT', 16, step);
  noteDesign(session, step);
  expect(proposed()).toBe('');
});
