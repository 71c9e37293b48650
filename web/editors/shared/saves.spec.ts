/*
 * Feeds `lacksSave` one table row at a time, with a stubbed editor and a real `Saves` that holds a
 * fixed stored name.
 */
import { expect, it } from 'vitest';
import { lacksSave, Saves } from './saves';

it.each([
  ['not without a change', false, true, 'Norwegen', false],
  ['after a change on a page', true, true, 'Norwegen', true],
  ['after a change of the name', false, true, 'Norwegen 2026', true],
  ['not while there is nothing to save', false, false, 'Norwegen 2026', false],
])('asks about unsaved work: %s', (_, hasChanged, canSave, name, isAsked) => {
  const saves = new Saves();
  saves.storedName.set('Norwegen');
  // `lacksSave` reads just these two functions of the editor. In the last row the names differ,
  // but `canSave` is false, so the result is false.
  expect(lacksSave({ unsaved: () => hasChanged, canSave: () => canSave } as never, name, saves)).toBe(isAsked);
});
