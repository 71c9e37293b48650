/*
 * Pins down the rules behind the photo library page with small hand-made lists: reading a view
 * from an address, finding duplicates, sorting and dragging, and choosing which actions to offer.
 * Photos get one-letter `Image` values where order matters, so a whole result can be compared as
 * one short string. The expected strings are therefore sequences, and a changed order fails a test
 * just as a missing photo does.
 */
import { describe, expect, it } from 'vitest';
import { testPhoto } from '#web/document/testing';
import { doublesIn, surplusPhotos } from '../library/doubles';
import type { LibraryView } from '../library/library-store';
import { actionsFor } from './photo-actions';
import { moved, sorted } from './photo-order';
import { type PhotosAddress, queryOf, readView } from './view';

const names = (list: readonly { Image: string }[]) => list.map(({ Image }) => Image).join('');

describe('address', () => {
  // An address that is incomplete or unknown falls back to the default view instead of failing.
  // `constructor` is tried because ordinary objects inherit a property of that name, which a plain
  // lookup by view name would find.
  it.each<[string, PhotosAddress, LibraryView]>([
    ['shows the latest uploads by default', {}, { kind: 'imported' }],
    ['starts an upload from a link of the shop', { action: 'upload-window' }, { kind: 'upload' }],
    ['ignores another action', { action: 'sale' }, { kind: 'imported' }],
    ['shows an album', { view: 'album', id: '7' }, { kind: 'album', id: '7' }],
    ['ignores an album without its number', { view: 'album' }, { kind: 'imported' }],
    ['ignores an unknown view', { view: 'constructor' }, { kind: 'imported' }],
  ])('%s', (_, address, view) => expect(readView(address)).toEqual(view));

  it('leads back to the same view', () => {
    const view: LibraryView = { kind: 'sharedAlbum', id: '3' };
    // The photo name passed to `queryOf` must not change which view is read back.
    expect(readView(queryOf(view, 'PHOTO_1.jpg'))).toEqual(view);
  });
});

describe('duplicates', () => {
  const photo = (Image: string, imageName: string, imageDate: string) => testPhoto(Image, { imageName, imageDate });
  const noon = '2026-08-20 12:00:05';
  // Only a, c and e agree in both name and time: b has another name, d is one second later, and f
  // and g have no date, so their equal names don't count.
  const day = [
    photo('a', 'IMG_1.jpg', noon),
    photo('b', 'IMG_2.jpg', noon),
    photo('c', 'IMG_1.jpg', noon),
    photo('d', 'IMG_1.jpg', '2026-08-20 12:00:06'),
    photo('e', 'IMG_1.jpg', noon),
    photo('f', 'IMG_9.jpg', ''),
    photo('g', 'IMG_9.jpg', ''),
  ];
  const films = Array.from('ABab', (Image) => photo(Image, `${Image.toLowerCase()}.jpg`, '1985-07-01 12:00:00'));
  it('have the same name and time, and one of them or those in albums stay', () => {
    expect(doublesIn(day).map(names)).toEqual(['ace']);
    // With no photo in an album, the first of the group stays; in the next case c is in an album,
    // so a and e are surplus instead.
    expect(names(surplusPhotos(day, new Set()))).toBe('ce');
    expect(names(surplusPhotos(day, new Set(['c'])))).toBe('ae');
    // The scanner has named and dated the photos of both films alike.
    expect(doublesIn(films)).toEqual([]);
    // Names and times still match in pairs (A with a, B with b), but now each photo has an
    // exposure time, and both pairs count as duplicates.
    expect(doublesIn(films.map((each) => ({ ...each, exif: { ExposureTime: 0.01 } })))).toHaveLength(2);
  });
});

describe('order', () => {
  const photos = ['10', '9', '2'].map((name, index) =>
    testPhoto('abc'[index]!, { imageName: `IMG_${name}.jpg`, imageDate: `2026-08-2${index} 12:00:00` }),
  );
  it('sorts numbers in names by their value, and reverses a sorted list', () => {
    expect(names(sorted(photos, 'name'))).toBe('cba');
    expect(names(sorted(sorted(photos, 'name'), 'name'))).toBe('abc');
    // The list already runs from the 20th to the 22nd, so sorting by date reverses it.
    expect(names(sorted(photos, 'date'))).toBe('cba');
  });

  const list = Array.from('abcde', (Image) => testPhoto(Image));
  // Dragging d back onto b puts it before b, while dragging a forward onto c puts it behind c. The
  // strings of dragged photos become sets of single letters.
  it.each([
    ['back', 'd', 'b', 'adbce'],
    ['forward', 'a', 'c', 'bcade'],
    ['to the end', 'b', 'e', 'acdeb'],
    ['together', 'ce', 'a', 'ceabd'],
    ['onto one of them', 'bc', 'c', 'abcde'],
  ])('drags photos %s', (_, dragged, target, expected) =>
    expect(names(moved(list, new Set(dragged), target))).toBe(expected),
  );
});

describe('actions', () => {
  const own = testPhoto('own', { uploader: '1' });
  const foreign = testPhoto('foreign', { uploader: '2' });
  const favourite = testPhoto('favourite', { isFavourite: true });
  // The customer is always user 1 here, so `own` is theirs and `foreign` is not.
  const ids = (photos: Parameters<typeof actionsFor>[0], kind: LibraryView['kind'], isOwner = false) =>
    actionsFor(photos, { kind, isOwner, userId: '1' }).map(({ id }) => id);

  it.each<[string, string[], string[]]>([
    ['offers nothing without a selection', ids([], 'taken'), []],
    [
      'offers the usual actions for several photos',
      ids([own, favourite], 'taken'),
      ['album', 'share', 'favourite', 'rotate', 'delete'],
    ],
    [
      'offers to unmark favourites',
      ids([favourite], 'favourites'),
      ['album', 'share', 'no-favourite', 'rotate', 'rename', 'delete'],
    ],
    ['offers nothing for a friend’s photo in the friend’s album', ids([foreign], 'sharedAlbum'), []],
    [
      'offers the cover and removal for a friend’s photo in the customer’s album',
      ids([foreign], 'sharedAlbum', true),
      ['cover', 'take-out'],
    ],
    [
      'offers to edit and remove the customer’s photo in a friend’s album',
      ids([own], 'sharedAlbum'),
      ['album', 'rotate', 'rename', 'take-out', 'delete'],
    ],
    ['offers to drop a friend’s photo chosen for a product', ids([foreign], 'selected'), ['drop']],
  ])('%s', (_, offered, expected) => expect(offered).toEqual(expected));
});
