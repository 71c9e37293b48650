import { expect, it } from 'vitest';
import { foldOf } from './price-choices';

it.each([
  ['CARD-ALF', 'LF'],
  ['CARD-ATF-2', 'TF'],
  ['VARIABLE', undefined],
])('a card of the kind %s folds at %s', (preview_type, fold) => expect(foldOf({ preview_type })).toBe(fold));
