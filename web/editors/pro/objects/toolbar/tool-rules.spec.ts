import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { type PageObject, SPINE_TEXT } from '#web/document/project';
import { testContext, testHolder, testText } from '#web/document/testing';
import { testSession } from '#web/editors/shared/testing';
import { toolsFor } from './tool-rules';

const photo = testHolder({ currentImageName: 'PHOTO1' });
const kind = (elementType: 'overlay' | 'clipart', more: Partial<PageObject> = {}) =>
  ({ ...photo, elementType, ...more }) as PageObject;
const photoTools = 'border rotate zoom fit opacity edit mirror align lock delete';

interface Selected {
  readonly objects: readonly PageObject[];
  readonly preview?: string;
  readonly settings?: object;
  readonly idPageId?: string;
}

it.each<[string, Selected, string]>([
  ['a photo has all photo tools', { objects: [photo] }, photoTools],
  ['an empty holder can be placed and removed', { objects: [testHolder()] }, 'align lock delete'],
  [
    'a fixed photo keeps its look',
    { objects: [{ ...photo, isContentLocked: true }] },
    'border rotate zoom fit align lock delete',
  ],
  [
    'overlays are zoomed where the product has their depth',
    { objects: [kind('overlay')], settings: { OL_depth: true } },
    'rotate zoom opacity edit mirror lock delete',
  ],
  [
    'a fixed overlay is not zoomed',
    { objects: [kind('overlay', { isContentLocked: true })], settings: { OL_depth: true } },
    'rotate lock delete',
  ],
  [
    'the text on a spine stays',
    { objects: [testText('2026', { name: SPINE_TEXT })] },
    'font fontSize textColour capitals bold italic textAlign',
  ],
  [
    'prints are one photo each',
    { objects: [photo], preview: 'RETRO' },
    photoTools.replace('align lock delete', 'lock'),
  ],
  ['several are locked and deleted, also on prints', { objects: [photo, photo], preview: 'RETRO' }, 'lock delete'],
  [
    'a masked photo of a ready-made card is not mirrored',
    { objects: [{ ...photo, maskImage: 'heart.png' }], preview: 'INPAGE', idPageId: 'design' },
    photoTools.replace('mirror ', ''),
  ],
  [
    'what the product forbids is not offered',
    { objects: [kind('clipart')], settings: { CA_alpha: false } },
    'mirror align lock delete',
  ],
])('%s', (_, { objects, preview = 'PHOTOBOOK', settings = {}, idPageId }, tools) => {
  const session = testSession({
    product: signal({ ...testContext(preview).product, settings }),
    user: { user: signal(null) },
    view: signal('page'),
    editor: { selected: signal(objects), page: signal({ idPageId }) },
  });
  expect(toolsFor(session).join(' ')).toBe(tools);
});
