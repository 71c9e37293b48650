/*
 * Checks that a photo has at most one look at a time, and which fields survive a change of look.
 * The samples are built with the functions under test, and each case applies one more change to
 * them. The look is then derived again from the resulting fields, since it isn't stored itself.
 */
import { describe, expect, it } from 'vitest';
import { testHolder } from '../testing';
import { photoLookOf, looksInUse, withBorder, withFrame, withMask, withoutLook } from './looks';

const empty = testHolder();
const plain = testHolder({ currentImageName: 'PHOTO_1' });
const frame = { maskFile: 'oak_mask.png', overlayFile: 'oak_overlay.png', orientations: 'LP' };
/**
 * Without a width, the border gets FIRST_BORDER, which is 3. The photo needs a `currentImageName`,
 * or withBorder would return it unchanged.
 */
const bordered = withBorder(plain, { stroke: '#fff' });
const [masked, framed] = [withMask(plain, 'heart_L.png'), withFrame(plain, frame)];

describe('look of a photo', () => {
  it.each([
    ['a first colour sets a width, too', bordered, 'border', { stroke: '#fff', borderWidth: 3 }],
    [
      'a width keeps the colour',
      withBorder(bordered, { borderWidth: 12 }),
      'border',
      { stroke: '#fff', borderWidth: 12 },
    ],
    [
      'a colour keeps the width',
      withBorder({ ...bordered, borderWidth: 6 }, { stroke: '#000' }),
      'border',
      { borderWidth: 6 },
    ],
    ['a border can have no width', withBorder(bordered, { borderWidth: 0 }), undefined, { borderWidth: 0 }],
    ['a width alone makes no border', withBorder(masked, { borderWidth: 12 }), 'mask', {}],
    ['an empty holder takes no border', withBorder(empty, { stroke: '#fff' }), undefined, {}],
    ['a border replaces a mask', withBorder(masked, { stroke: '#fff' }), 'border', { maskImage: undefined }],
    [
      'a border replaces a frame',
      withBorder(framed, { stroke: '#fff' }),
      'border',
      { maskImage: undefined, frameOverlayImage: undefined },
    ],
    [
      'a mask replaces a frame',
      withMask(framed, 'heart_L.png'),
      'mask',
      { maskImage: 'heart.png', frameOverlayImage: undefined },
    ],
    [
      'a frame replaces a border',
      withFrame(bordered, frame),
      'frame',
      { maskImage: 'oak_mask.png', borderWidth: undefined },
    ],
    ['a look can be removed', withoutLook(framed), undefined, { maskImage: undefined }],
  ] as const)('%s', (_, photo, look, fields) => {
    // A frame also sets `maskImage`, and photoLookOf tests the overlay first. The look alone
    // therefore doesn't show whether fields of the old look were cleared, so these are compared as
    // well.
    expect(photoLookOf(photo)).toBe(look);
    expect(photo).toMatchObject(fields);
  });

  it('lists the masks and frames in use', () => {
    // `masked` appears twice but is listed once. The mask of `framed` counts as part of its frame,
    // and `bordered` adds no file.
    const pages = [
      { id: '1', kind: 'page', width: 1, height: 1, objects: [masked, framed, bordered, masked] },
    ] as const;
    expect(looksInUse({ pages })).toEqual({ masks: ['heart.png'], frames: ['oak_overlay.png'] });
  });
});
