/*
 * Covers the pure functions behind the photo list: ticking and ranges, finding similar photos, and
 * the row arithmetic of a long list. Photos are named by their index, so a string such as `103`
 * stands for a list of photos in that order.
 */
import { describe, expect, it } from 'vitest';
import { testPhoto } from '#web/document/testing';
import { similarPhotos, withOriginals } from './doubles';
import { groupAt, layOutGroups, partsInView } from './grid-layout';
import { between, selectionOf, tick, tickedOf } from './selection';

const photos = Array.from({ length: 8 }, (_, index) => testPhoto(`${index}`));
const names = (list: Iterable<{ Image: string }>) => [...list].map(({ Image }) => Image).join('');

describe('selection', () => {
  const inUse = (image: string) => image === '2';
  // Unticking is refused as a whole if the clicked photos include one in use: `0123` leaves `123`
  // as it was, whereas `13` is cleared.
  it.each([
    ['ticks photos in the order of clicks', '1', '103', true, '103'],
    ['clears ticks, except those of photos on pages', '123', '13', false, '2'],
    ['keeps the tick of a photo on a page', '12', '2', false, '12'],
    ['keeps the ticks of a group with a photo on a page', '123', '0123', false, '123'],
    ['ticks other photos beside one on a page', '2', '23', true, '23'],
  ])('%s', (_, before, clicked, isTicked, after) => {
    const list = (images: string) => Array.from(images, (image) => photos[Number(image)]!);
    expect(names(tick(selectionOf(list(before)), list(clicked), isTicked, inUse).values())).toBe(after);
  });

  // The range includes the earlier photo but not the clicked one, which `click` ticks itself, and
  // it keeps list order even backwards. Without a known start it is empty.
  it.each([
    ['2', '6', '2345'],
    ['2', '0', '12'],
    ['0', '2', '01'],
    [undefined, '3', ''],
    ['gone', '3', ''],
  ])('selects the range from %s to %s', (anchor, clicked, expected) =>
    expect(names(between(photos, anchor, clicked))).toBe(expected),
  );

  it.each([
    [[], 'none'],
    [photos.slice(0, 1), 'some'],
    [photos, 'all'],
  ])('knows how many photos of a group are ticked', (ticked, expected) =>
    expect(tickedOf(selectionOf(ticked), photos.slice(0, 3))).toBe(expected),
  );
});

it('finds the photos that look nearly the same, and their originals', () => {
  // Photos 0 and 2 share a hash, and 0 is sharper, so only 2 counts as similar. Photos 3 to 7 have
  // no analysis and are kept.
  const known = new Map(
    [
      ['ff', 90],
      ['0f0f', 80],
      ['ff', 20],
    ].map(([phash, sharpness], index) => [`${index}`, { phash: `${phash}`, sharpness: Number(sharpness) }]),
  );
  const similar = similarPhotos(photos, known, () => false);
  expect([similar, withOriginals(similar, photos, known)].map(names)).toEqual(['2', '02']);
});

describe('long list', () => {
  // Five columns of 92 by 46 and 10 below.
  const measures = { width: 500, tile: 90, gap: 10, ratio: 2, belowPicture: 10, heading: 40 };
  const counts = [14, 0, 1000, 3];
  const layout = layOutGroups(counts, measures);

  // The first day ends at 40 + 3 × 56 = 208, since 14 photos need three rows. An empty day still
  // takes up its heading of 40.
  it('knows where each day begins', () => {
    expect(layout).toEqual({ columns: 5, rowHeight: 56, tops: [0, 208, 248, 11488, 11584] });
  });

  it.each([
    ['the top', 0, 100, [{ group: 0, first: 0, end: 10 }]],
    [
      'the part after an empty day',
      200,
      300,
      [
        { group: 0, first: 10, end: 14 },
        { group: 1, first: 0, end: 0 },
        { group: 2, first: 0, end: 5 },
      ],
    ],
    ['the middle of a long day', 5888, 6000, [{ group: 2, first: 500, end: 510 }]],
    ['the end', 11500, 12000, [{ group: 3, first: 0, end: 3 }]],
  ])('shows %s', (_, from, to, expected) => {
    expect(partsInView(layout, counts, 40, from, to)).toEqual(expected);
  });

  // A boundary belongs to the group that starts there. Beyond the end the result is 4, one past
  // the last group, which ends the loop in `partsInView`.
  it.each([
    [0, 0],
    [207, 0],
    [208, 1],
    [9999, 2],
    [99999, 4],
  ])('finds the group at %i: %i', (height, group) => {
    expect(groupAt(layout.tops, height)).toBe(group);
  });
});
