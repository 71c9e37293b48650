/*
 * Checks which tools the toolbar offers for a selection, depending on the objects, the kind of
 * product, its settings and the page. Each case names only what differs from a photo book with
 * empty settings and a page without `idPageId`. The test builds a session from these values and
 * compares the tools as one string, so a wrong order fails as well as a wrong choice.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { type PageObject, SPINE_TEXT } from '#web/document/project';
import { testContext, testHolder, testText } from '#web/document/testing';
import { testSession } from '#web/editors/shared/testing';
import { toolsFor } from './tool-rules';

/**
 * A holder with an image name counts as a photo; `testHolder()` without one is the empty holder of
 * the second case.
 */
const photo = testHolder({ currentImageName: 'PHOTO1' });
/**
 * Starts from the photo, so overlays and cliparts made here have a picture too. The cast is needed
 * because the spread mixes fields of different kinds of objects.
 */
const kind = (elementType: 'overlay' | 'clipart', more: Partial<PageObject> = {}) =>
  ({ ...photo, elementType, ...more }) as PageObject;
/**
 * Some cases derive their expectation from this string with `replace`, which changes nothing if it
 * doesn't find its text. 'align lock delete' must therefore stay together, and 'mirror ' is
 * removed with its space so that single spaces remain.
 */
const photoTools = 'border rotate zoom fit opacity edit mirror align lock delete';

interface Selected {
  readonly objects: readonly PageObject[];
  readonly preview?: string;
  readonly settings?: object;
  readonly idPageId?: string;
}

// The two RETRO cases belong together. For one photo `toolsFor` itself takes out delete. For two
// it starts from align, lock and delete and keeps delete, because that exception holds only for a
// single object. Align is missing from both because `mayUse` refuses it.
it.each<[string, Selected, string]>([
  ['offers all photo tools for a photo', { objects: [photo] }, photoTools],
  ['offers to place and remove an empty holder', { objects: [testHolder()] }, 'align lock delete'],
  [
    'offers to remove a plain page colour',
    { objects: [{ ...testHolder(), elementType: 'background', fill: '#f6e8d0' } as PageObject] },
    'lock delete',
  ],
  [
    'keeps the look of a fixed photo',
    { objects: [{ ...photo, isContentLocked: true }] },
    'border rotate zoom fit align lock delete',
  ],
  [
    'offers to zoom overlays if the product supports it',
    { objects: [kind('overlay')], settings: { OL_depth: true } },
    'rotate zoom opacity edit mirror lock delete',
  ],
  [
    'does not zoom a fixed overlay',
    { objects: [kind('overlay', { isContentLocked: true })], settings: { OL_depth: true } },
    'rotate lock delete',
  ],
  [
    'keeps the spine text in place',
    { objects: [testText('2026', { name: SPINE_TEXT })] },
    'font fontSize textColour capitals bold italic textAlign',
  ],
  [
    'keeps the single photo of a print',
    { objects: [photo], preview: 'RETRO' },
    photoTools.replace('align lock delete', 'lock'),
  ],
  ['locks and deletes several objects, also on prints', { objects: [photo, photo], preview: 'RETRO' }, 'lock delete'],
  [
    'does not mirror a masked photo on a ready-made card',
    { objects: [{ ...photo, maskImage: 'heart.png' }], preview: 'CANVAS', idPageId: 'design' },
    photoTools.replace('mirror ', ''),
  ],
  [
    'offers nothing that the product forbids',
    { objects: [kind('clipart')], settings: { CA_alpha: false } },
    'mirror align lock delete',
  ],
])('%s', (_, { objects, preview = 'PHOTOBOOK', settings = {}, idPageId }, tools) => {
  // Holds only what the rules read. The case's settings replace those of the test product as a
  // whole, and without a user nobody counts as a designer.
  const session = testSession({
    product: signal({ ...testContext(preview).product, settings }),
    user: { user: signal(null) },
    editor: { selected: signal(objects), page: signal({ idPageId }) },
  });
  expect(toolsFor(session).join(' ')).toBe(tools);
});
