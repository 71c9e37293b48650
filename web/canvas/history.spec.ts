/*
 * Exercises the undo history with plain strings and numbers as values, so each expectation names
 * the state that is current. Group tokens are empty objects compared by identity, so two `{}`
 * never count as the same group. Each test builds its own history, and the order of calls within a
 * test matters, because a change clears what could be redone.
 */
import { expect, it, vi } from 'vitest';
import { History } from './history';

it('undoes and redoes steps, and a whole gesture as one step', () => {
  const restored = vi.fn();
  const history = new History<string>('a', { depth: 2, restored });
  history.change('same', 'a');
  expect(history.canUndo()).toBe(false);
  const gesture = {};
  history.change('drag', 'b', gesture);
  history.change('drag', 'c', gesture);
  // A fresh token starts a second step, so the steps are now a→c and c→d.
  history.change('drag', 'd', {});
  history.undo();
  history.undo();
  expect(history.value()).toBe('a');
  expect(restored).toHaveBeenLastCalledWith('c', 'a');
  history.redo();
  expect([history.value(), history.canRedo()]).toEqual(['c', true]);
  // The gesture continues after a redo. It must begin a new step instead of joining one from before.
  history.change('drag', 'e', gesture);
  expect(history.canRedo()).toBe(false);
  // Third step at a depth of 2: a→c is dropped, so the last of the three undos below finds nothing
  // and the value stays at c.
  history.change('more', 'f');
  history.undo();
  history.undo();
  history.undo();
  expect(history.value()).toBe('c');
});

it('drops abandoned typing, but never the step before it', () => {
  const history = new History('a');
  const [kept, givenUp] = [{}, {}];
  history.change('text', 'ab', kept);
  // No step has this token yet, so the step of `kept` must survive.
  history.discardGroup(givenUp);
  expect(history.value()).toBe('ab');
  history.change('text', 'abc', givenUp);
  history.change('text', 'abcd', givenUp);
  history.discardGroup(givenUp);
  expect([history.value(), history.canRedo()]).toEqual(['ab', false]);
});

it('records no steps when undo is switched off', () => {
  const history = new History(1, { depth: 0 });
  // The new step is itself surplus at depth 0, but the value is still set.
  history.change('step', 2);
  expect([history.value(), history.canUndo()]).toEqual([2, false]);
});

it('keeps changes from outside through undo and redo', () => {
  const history = new History('a');
  history.change('step', 'ab');
  history.change('step', 'abc');
  history.undo();
  // Rewrites the steps on both sides of the current value: a!, ab! and abc!.
  history.amend((value) => `${value}!`);
  expect(history.value()).toBe('ab!');
  history.redo();
  expect(history.value()).toBe('abc!');
  history.undo();
  history.undo();
  expect([history.value(), history.canUndo()]).toEqual(['a!', false]);
});

it('undoes a step with everything after it, as long as the history knows it', () => {
  const history = new History('a', { depth: 3 });
  const draft = {};
  history.change('design', 'b', draft);
  history.change('text', 'c');
  history.amend((value) => `${value}!`);
  expect(history.before(draft)).toBe('a!');
  history.undoTo(draft);
  expect([history.value(), history.before(draft), history.canRedo()]).toEqual(['a!', undefined, true]);
  history.redo();
  // With the redone draft these make four steps at a depth of 3, so the draft falls out.
  for (const value of 'def') history.change('text', value);
  expect(history.before(draft)).toBeUndefined();
});

it('keeps a step that is still to be decided on, however many follow', () => {
  const history = new History(0, { depth: 2 });
  const draft = {};
  history.undecided.add(draft);
  history.change('draft', 1, draft);
  for (const value of [2, 3, 4]) history.change('edit', value);
  expect(history.before(draft)).toBe(0);
  history.undecided.clear();
  // Clearing the tokens trims nothing by itself; the next change cuts five steps down to two.
  history.change('edit', 5);
  expect(history.before(draft)).toBeUndefined();
});
