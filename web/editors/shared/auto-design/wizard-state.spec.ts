/*
 * Covers two rules of the wizard: where a dragged photo and its selected companions land, and that
 * including a left-out photo doesn't push out one already shown.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { testPhoto, testProduct } from '#web/document/testing';
import { movedTogether, WizardState } from './wizard-state';

// In the third case, b and d leave "ace", and the first unmoved item from place 0 on is a, so they
// go before it.
it.each([
  ['a single one', 0, 2, '', 'bcade'],
  ['a single one that is not selected', 0, 2, 'de', 'bcade'],
  ['all selected ones, in their order', 3, 0, 'bd', 'bdace'],
  ['all selected ones to the end', 1, 4, 'bd', 'acebd'],
  ['the other selected ones next to it', 1, 1, 'bd', 'abdce'],
])('moves photos: %s', (_, from, to, together, expected) => {
  expect(movedTogether('abcde'.split(''), from, to, new Set(together.split(''))).join('')).toBe(expected);
});

it('keeps the photos that the book shows when the customer includes one that was left out', () => {
  const product = testProduct('PHOTOBOOK', { pageRange: [4], minPage: 4 });
  const photos = Array.from('abcdef', (name) => testPhoto(name));
  const state = new WizardState(photos, { product, front: { width: 20, height: 20 } }, signal({}));
  // All photos look the same, so the others only fill the pages.
  state.known.set(new Map(photos.map(({ Image }) => [Image, { phash: '00ff00ff00ff00ff', sharpness: 80 }])));
  // Until this is false, `leftOut` is empty and there would be no photo to take back.
  state.isComparing.set(false);
  const shown = state.photos();
  const { photo } = state.leftOut()[0]!;
  state.takeBack([photo]);
  expect(shown).toHaveLength(4);
  // Sets, because only membership matters here, not the order.
  expect(new Set(state.photos())).toEqual(new Set([...shown, photo]));
});
