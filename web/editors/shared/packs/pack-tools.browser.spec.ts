/*
 * Runs three of the pack tools against an editor with a small project and looks at the objects
 * that end up on its pages. Each test opens the project first and then sets the page, because the
 * tools work on the page that is open when they are called. The session gets the same product as
 * the editor's context, since sides and halves are worked out from it.
 */
import { signal } from '@angular/core';
import { expect, test } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import type { Pack, PackOverlay, PackSticker } from '#web/document/designs/packs/read-pack';
import type { Page } from '#web/document/project';
import { newOverlay } from '#web/document/templates';
import { testContext, testHolder, testPage, testProject } from '#web/document/testing';
import { testSession } from '../testing';
import { groundEverywhere, putScreen, putSticker } from './pack-tools';

test('copies an overlay to all pages as the customer has changed it, from any design', async () => {
  const context = testContext('WALLCALENDAR');
  const page = testPage(context.product, 1);
  // The tool takes the picture's size from imageWidth and imageHeight before the overlay's own
  // size, and sets the flips separately after placing the overlay.
  const look = { opacity: 0.4, flipX: true, imageWidth: page.width, imageHeight: page.height, cropX: 0, cropY: 0 };
  const editor = new Editor(context, proPolicy);
  const screen = { ...newOverlay(page, 'spread', 'waves.png'), ...look };
  editor.open(testProject(context.product, [], [screen, testHolder()], [testHolder()]));
  editor.pageId.set(editor.project().pages[1]!.id);
  const session = testSession({
    editor,
    product: signal(context.product),
  });
  session.view.mode.set('overview');

  await groundEverywhere(session, { colours: [], overlays: [] } as unknown as Pack, 'screen');
  const [, open, other] = editor.project().pages.map(({ objects }) => objects);
  for (const [first, second] of [open!, other!]) {
    expect(first).toMatchObject({ currentImageName: 'waves.png', opacity: 0.4, flipX: true });
    // The photo must stay second: the overlay came before it on the open page, so its copies count
    // as lying behind photos too.
    expect(second!.elementType).toBe('image');
  }
});

test.each([
  ['the open side of the cover', 'PHOTOBOOK', 0.25],
  ['the middle of a page', 'WALLCALENDAR', 0.5],
])('puts a sticker on %s', (_, preview, place) => {
  const context = testContext(preview);
  const editor = new Editor(context, proPolicy);
  editor.open(testProject(context.product, [], [], []));
  const [{ id, width }] = editor.project().pages as [Page];
  editor.pageId.set(id);
  const session = testSession({ editor, product: signal(context.product) });
  // Leads to 0.25 of the width on the cover, while a page without halves uses 0.5 whatever the
  // side.
  session.view.side.set('left');
  putSticker(session, { file: 'star.png', size: { width: 1, height: 1 } } as PackSticker);
  const sticker = editor.project().pages[0]!.objects.at(-1)!;
  expect((sticker.left + sticker.width / 2) / width).toBeCloseTo(place);
});

test('puts an overlay on the page for which it was chosen, even if another page is opened while it loads', async () => {
  const context = testContext('WALLCALENDAR');
  const editor = new Editor(context, proPolicy);
  editor.open(testProject(context.product, [], [], []));
  const [, chosen, next] = editor.project().pages as [Page, Page, Page];
  editor.pageId.set(chosen.id);
  // The picture fails to load, yet the overlay is still expected on its page.
  const pictures = { address: () => '', load: () => Promise.reject(new Error('No picture')) };
  const session = testSession({ editor, product: signal(context.product), pictures });
  // Not awaited yet: putScreen notes the open page before its first await, so the switch below
  // happens while it is waiting.
  const putting = putScreen(session, { file: 'waves.png', size: { width: 1, height: 1 }, suits: 'S' } as PackOverlay);
  editor.pageId.set(next.id);
  await putting;
  expect(editor.project().pages.map(({ objects }) => objects.length)).toEqual([0, 1, 0]);
});
