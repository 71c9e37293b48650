/*
 * Checks that the fold is read directly after the first six characters, so "CARD-ATF-2" gives TF.
 */
import { expect, it } from 'vitest';
import { cardFoldOf } from './price-choices';

it.each([
  ['CARD-ALF', 'LF'],
  ['CARD-ATF-2', 'TF'],
  ['VARIABLE', undefined],
])('a card of the kind %s folds at %s', (preview_type, fold) => expect(cardFoldOf({ preview_type })).toBe(fold));
