/*
 * Checks two rules for a draft that the customer hasn't decided on: when an automatic save may
 * replace the stored project, and which name remains after discarding. The sessions are stubs that
 * carry little more than the history, the open draft or the name.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { testHolder } from '#web/document/testing';
import { testSession } from '#web/editors/shared/testing';
import { discard } from './draft';
import type { Draft } from './drafts';
import { mayReplaceStored } from './undecided';

/**
 * The step counts by identity alone: the draft is unchanged while the history's last group is this
 * very object.
 */
const draft = { step: {} };
const ownBook = [testHolder({ currentImageName: 'OWN' })];

it.each([
  ["never replaces the customer's own book with a draft", ownBook, draft, false, false],
  ["never replaces the customer's own book with a draft that was changed", ownBook, draft, true, false],
  ['saves a first book once the customer works on it', [], draft, true, true],
  ['leaves a first book to the customer until then', [], draft, false, false],
  ['saves everything else', ownBook, undefined, true, true],
])('%s', (_, objects, open, isChanged, expected) => {
  const history = {
    before: () => ({ project: { pages: [{ objects }] } }),
    lastGroup: () => (isChanged ? undefined : draft.step),
  };
  const session = testSession({ editor: { history }, get: () => ({ open: () => open }) });
  expect(mayReplaceStored(session)).toBe(expected);
});

// The old name returns only if the current one still equals the wish's: "Our year" gives way to
// "03.01.27", "Norway" stays.
it.each([
  ['takes back the name that a draft gave the project', 'Our year', '03.01.27'],
  ['keeps the name that the customer gave the project after a draft', 'Norway', 'Norway'],
])('%s', (_, name, expected) => {
  const session = testSession({ editor: { history: { undoTo: () => {} } }, projectName: signal(name) });
  discard(session, { ...draft, nameBefore: '03.01.27', wish: { name: 'Our year' } } as Draft);
  expect(session.projectName()).toBe(expected);
});
