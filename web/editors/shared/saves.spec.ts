import { expect, it } from 'vitest';
import { lacksSave, Saves } from './saves';

it.each([
  ['nothing has changed', false, true, 'Norwegen', false],
  ['a page has', true, true, 'Norwegen', true],
  ['only the name has', false, true, 'Norwegen 2026', true],
  ['the project has nothing yet that could be saved', false, false, 'Norwegen 2026', false],
])('whoever leaves is asked about unsaved work: %s', (_, hasChanged, canSave, name, isAsked) => {
  const saves = new Saves();
  saves.storedName.set('Norwegen');
  expect(lacksSave({ unsaved: () => hasChanged, canSave: () => canSave } as never, name, saves)).toBe(isAsked);
});
