/*
 * Runs putDesign on a card with a real editor and a stubbed session and store. Whether the card's
 * text counts as written decides if the customer is asked before all pages change.
 */
import { signal } from '@angular/core';
import { expect, test, vi } from 'vitest';
import type { IdeaPageRecord } from '#web/api/records/themes';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { testContext, testProject, testText } from '#web/document/testing';
import { testSession } from '../testing';
import { putDesign } from './apply-theme';
import type { DesignStore } from './design-store';

test.each([
  ['without a question if the card only has sample words', '', 0],
  ['after a question if the customer has written on another page', 'Lieber Papa', 1],
])('replaces the design of a card %s', async (_, text, questions) => {
  const context = testContext('CARD-SINGLE');
  const editor = new Editor(context, proPolicy);
  editor.open(testProject(context.product, [], [testText(text, { pt: 'Party!', isPT: true })]));
  editor.pageId.set(editor.project().pages[0]!.id);
  // Returns undefined, which counts as a refusal. That is why the second case expects putDesign to
  // return false.
  const ask = vi.fn();
  const session = testSession({
    editor,
    product: signal(context.product),
    photos: { put: () => {} },
    ask,
  });
  // Without a theme or colours of its own, the store offers just what putDesign may call on it.
  const store = { coloursFor: async () => [], themeId: () => '', isDesigner: () => false } as unknown as DesignStore;
  const json = JSON.stringify({ pages: [{ w: 10, h: 10, b: 0.5 }] });
  const record = { ID: '1', title: 'Party', layoutType: 'page', isDesignSet: 'Yes', json } as IdeaPageRecord;
  // No question gives true, one question gives false.
  expect(await putDesign(session, store, record)).toBe(!questions);
  expect(ask).toHaveBeenCalledTimes(questions);
});
