import { describe, expect, it } from 'vitest';
import { testPhoto } from '#web/document/testing';
import { doublesIn, surplusPhotos } from '../library/doubles';
import type { LibraryView } from '../library/library-store';
import { actionsFor } from './photo-actions';
import { moved, sorted } from './photo-order';
import { type PhotosAddress, queryOf, readView } from './view';

const names = (list: readonly { Image: string }[]) => list.map(({ Image }) => Image).join('');

describe('address', () => {
  it.each<[string, PhotosAddress, LibraryView]>([
    ['nothing: what was uploaded last', {}, { kind: 'imported' }],
    ['a link of the shop that begins an upload', { action: 'upload-window' }, { kind: 'upload' }],
    ['another action changes nothing', { action: 'sale' }, { kind: 'imported' }],
    ['an album', { view: 'album', id: '7' }, { kind: 'album', id: '7' }],
    ['an album without its number', { view: 'album' }, { kind: 'imported' }],
    ['a view that there is not', { view: 'constructor' }, { kind: 'imported' }],
  ])('%s', (_, address, view) => expect(readView(address)).toEqual(view));

  it('comes back to the same view', () => {
    const view: LibraryView = { kind: 'sharedAlbum', id: '3' };
    expect(readView(queryOf(view, 'PHOTO_1.jpg'))).toEqual(view);
  });
});

describe('doubles', () => {
  const photo = (Image: string, imageName: string, imageDate: string) => testPhoto(Image, { imageName, imageDate });
  const noon = '2026-08-20 12:00:00';
  const day = [
    photo('a', 'IMG_1.jpg', noon),
    photo('b', 'IMG_2.jpg', noon),
    photo('c', 'IMG_1.jpg', noon),
    photo('d', 'IMG_1.jpg', '2026-08-20 12:00:01'),
    photo('e', 'IMG_1.jpg', noon),
    photo('f', 'IMG_9.jpg', ''),
    photo('g', 'IMG_9.jpg', ''),
  ];
  it('are photos of the same name and moment; one of each stays', () => {
    expect(doublesIn(day).map(names)).toEqual(['ace']);
    expect(names(surplusPhotos(day))).toBe('ce');
  });
});

describe('order', () => {
  const photos = ['10', '9', '2'].map((name, index) =>
    testPhoto('abc'[index]!, { imageName: `IMG_${name}.jpg`, imageDate: `2026-08-2${index} 12:00:00` }),
  );
  it('sorts by name as people count, and turns round what is sorted', () => {
    expect(names(sorted(photos, 'name'))).toBe('cba');
    expect(names(sorted(sorted(photos, 'name'), 'name'))).toBe('abc');
    expect(names(sorted(photos, 'date'))).toBe('cba');
  });

  const list = Array.from('abcde', (Image) => testPhoto(Image));
  it.each([
    ['back', 'd', 'b', 'adbce'],
    ['forth', 'a', 'c', 'bcade'],
    ['to the end', 'b', 'e', 'acdeb'],
    ['several', 'ce', 'a', 'ceabd'],
    ['onto itself', 'bc', 'c', 'abcde'],
  ])('drags photos %s', (_, dragged, target, expected) =>
    expect(names(moved(list, new Set(dragged), target))).toBe(expected),
  );
});

describe('actions', () => {
  const own = testPhoto('own', { uploader: '1' });
  const foreign = testPhoto('foreign', { uploader: '2' });
  const favourite = testPhoto('favourite', { isFavourite: true });
  const ids = (photos: Parameters<typeof actionsFor>[0], kind: LibraryView['kind'], isOwner = false) =>
    actionsFor(photos, { kind, isOwner, userId: '1' }).map(({ id }) => id);

  it.each<[string, string[], string[]]>([
    ['nothing ticked', ids([], 'taken'), []],
    [
      'several in a timeline, not all favourites',
      ids([own, favourite], 'taken'),
      ['album', 'share', 'favourite', 'rotate', 'delete'],
    ],
    [
      'favourites only',
      ids([favourite], 'favourites'),
      ['album', 'share', 'no-favourite', 'rotate', 'rename', 'delete'],
    ],
    ["somebody else's photo in somebody else's album", ids([foreign], 'sharedAlbum'), []],
    ["somebody else's photo in the customer's album", ids([foreign], 'sharedAlbum', true), ['cover', 'take-out']],
    [
      "one's own photo in somebody else's album",
      ids([own], 'sharedAlbum'),
      ['album', 'rotate', 'rename', 'take-out', 'delete'],
    ],
    ["somebody else's photo put aside for a product", ids([foreign], 'selected'), ['drop']],
  ])('%s', (_, offered, expected) => expect(offered).toEqual(expected));
});
