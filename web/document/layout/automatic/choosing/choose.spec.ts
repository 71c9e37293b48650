/*
 * Checks which photos are chosen for a book, its cover or a card with few places, and how photos
 * are divided into dated chapters. Many cases are rows of short tuples, which a helper turns into
 * photo records and a map of what is known about them. The functions under test get both, and
 * their result is reduced to names or a small object for comparison. Photos are a day apart by
 * default, so a case sets times a few seconds apart where shots should compete as one moment.
 */
import { expect, it } from 'vitest';
import type { PhotoAnalysis } from '../../../photo-analysis';
import type { PhotoRecord } from '../../../photo-record';
import { testPhoto, testProduct } from '../../../testing';
import { chaptersByDate, datesOf, datesOfMost } from './chapters-by-date';
import { bookFor, type Wish } from './choose';
import { chooseCover } from './choose-cover';
import { chooseFew } from './choose-few';
import { chooseLater, choosePhotos } from './choose-photos';

/**
 * Without an analysis the photo has no entry in `known`, while `{}` gives it an empty one. The
 * record is spread last, so it overrides the default date.
 */
type Given = readonly [image: string, analysis?: PhotoAnalysis, record?: Partial<PhotoRecord>];

/** Creates photos that were taken a day apart, unless they have a date of their own. */
const heap = (...given: readonly Given[]) => ({
  photos: given.map(([image, , record], index) =>
    testPhoto(image, { imageDate: `2026-07-${String(1 + index).padStart(2, '0')} 12:00:00`, ...record }),
  ),
  known: new Map(given.flatMap(([image, analysis]) => (analysis ? [[image, analysis] as const] : []))),
});
const at = (imageDate: string) => ({ imageDate });
/**
 * Keeps the order of the photos, so a comparison of names also checks sorting.
 */
const names = (photos: readonly PhotoRecord[]) => photos.map(({ Image }) => Image).join(' ');
/**
 * Counts as blurred only among sharper photos: the limit is the smaller of 50 and 0.75 times the
 * middle sharpness. Photos of unknown sharpness count as 66, which gives a limit of 49.5. Among
 * old prints with 20, 20 and 90 the middle is 20 and the limit 15, so the soft ones stay.
 */
const blurred = { sharpness: 20 };
const head = { left: 0, top: 0, width: 0.1, height: 0.1 };
const alike = { phash: '00ff00ff00ff00ff', sharpness: 80 };

// Each row has a title, the given photos, the names kept and the names left out. Kept names are in
// order of time. Names left out begin with second shots and copies, followed by photos that came
// out badly, each group with its best first. This is why "c a" is expected where two equally sharp
// shots lose: the later one leads.
it.each<[string, readonly Given[], string, string]>([
  ['keeps all photos if nothing is known about them', [['a'], ['b', {}, at('2026-07-01 12:00:50')]], 'a b', ''],
  [
    'leaves out blurred and empty photos, but never favourites',
    [['a', blurred], ['b', blurred, { isFavourite: true }], ['c'], ['d'], ['e', { phash: '00' }], ['f']],
    'b c d f',
    'a e',
  ],
  [
    'leaves out a photo much darker than the next shot',
    [
      ['a', { sharpness: 90, brightness: 0.5 }],
      ['b', { sharpness: 90, brightness: 0.2 }, at('2026-07-01 12:00:09')],
      ['c', { sharpness: 90, brightness: 0.2 }],
    ],
    'a c',
    'b',
  ],
  [
    'keeps soft photos among old prints',
    [
      ['a', blurred],
      ['b', blurred],
      ['c', { sharpness: 90 }],
    ],
    'a b c',
    '',
  ],
  [
    'keeps the larger of two copies',
    [
      ['a', alike, { width: 800, height: 600 }],
      ['b', { ...alike, phash: '00ff00ff00ff00f0' }],
      ['c', { phash: '0f', sharpness: 80 }],
    ],
    'b c',
    'a',
  ],
  [
    'keeps the best shot of a moment, and one with the camera turned',
    [
      ['a', { sharpness: 70 }],
      ['b', { sharpness: 90 }, at('2026-07-01 12:00:05')],
      ['c', { sharpness: 80 }, { ...at('2026-07-01 12:00:11'), width: 2000, height: 3000 }],
      ['d', { sharpness: 80 }],
    ],
    'b c d',
    'a',
  ],
  [
    'keeps one photo of the same thing, with the camera turned or without a date',
    [
      ['a', { sharpness: 90, dominantColors: ['#202020', '#40a0e0', '#e0e0e0'] }],
      [
        'b',
        { sharpness: 80, dominantColors: ['#40a0e0', '#202020', '#a0a0a0'] },
        { ...at('2026-07-01 12:00:05'), width: 2000, height: 3000 },
      ],
      ['c', { sharpness: 90, phash: '00ff00ff00ff00ff' }, { imageDate: '' }],
      ['d', { sharpness: 80, phash: '00ff00ff00ffff00' }, { imageDate: '' }],
      ['e', { sharpness: 80, phash: '00ff00ff00ff0000' }, { imageDate: '' }],
    ],
    'b c d',
    'a e',
  ],
  [
    'does not compare the colours of black and white shots',
    [
      ['a', { sharpness: 90, dominantColors: ['#202020', '#606060', '#e0e0e0'] }],
      [
        'b',
        { sharpness: 80, dominantColors: ['#202020', '#606060', '#e0e0e0'] },
        { ...at('2026-07-01 12:00:05'), width: 2000, height: 3000 },
      ],
      ['c'],
      ['d'],
    ],
    'a b c d',
    '',
  ],
  [
    'keeps different scans with the same date, and one of those that look alike',
    [
      ['a', { sharpness: 90, phash: '00ff00ff00ff00ff' }, at('1975-07-01 12:00:00')],
      ['b', { sharpness: 50, phash: '0f0f0f0f0f0f0f0f' }, at('1975-07-01 12:00:00')],
      ['c', { sharpness: 80, phash: 'ffff0000ffff0000' }, at('1975-07-01 12:00:00')],
      ['d', { sharpness: 60, phash: 'ffff0000ffff00ff' }, at('1975-07-01 12:00:00')],
    ],
    'a b c',
    'd',
  ],
  [
    'prefers people among equally sharp shots, then the later one',
    [
      ['a', { sharpness: 95 }],
      ['b', { sharpness: 85, faces: [head] }, at('2026-07-01 12:00:05')],
      ['c', { sharpness: 95 }, at('2026-07-09 12:00:00')],
      ['d', { sharpness: 90 }, at('2026-07-09 12:00:05')],
    ],
    'b d',
    'c a',
  ],
  [
    'sorts by time, with undated photos last',
    [
      ['a', {}, { imageDate: '' }],
      ['b', {}, { imageDate: '2026-08-02' }],
      ['c', {}, { imageDate: '2026-08-01' }],
    ],
    'c b a',
    '',
  ],
])('%s', (_, given, kept, left) => {
  const { photos, known } = heap(...given);
  const choice = choosePhotos(photos, known);
  expect([names(choice.photos), names(choice.leftOut.map(({ photo }) => photo))]).toEqual([kept, left]);
});

// The photo that is already there counts as a cover, so `a` wins its moment although `b` is
// sharper. `c` and `d` are both new and form a moment of their own, from which only `d` remains.
it('adds only those later photos that show something new', () => {
  const { photos, known } = heap(
    ['a', { sharpness: 70 }],
    ['b', { sharpness: 90 }, at('2026-07-01 12:00:05')],
    ['c'],
    ['d', {}, at('2026-07-03 12:00:05')],
  );
  expect(names(chooseLater(photos.slice(1), photos.slice(0, 1), known))).toBe('d');
});

// The expected reason depends on the order of checks in `chooseCover`: a single photo is "only"
// before anything else counts, and a favourite comes before people. In the last row, three shots
// of a moment give `b` 1.5 points and the single shot gives `a` 0.5. Sharpness can't make up for
// that, because quality counts for 0.85 at most. `c` and `d` have as many shots but are less
// sharp.
it.each<[string, readonly Given[], string, string]>([
  ['the only photo', [['a']], 'a', 'only'],
  [
    'a favourite, even if it is dark',
    [
      ['a', { sharpness: 90 }],
      ['b', { brightness: 0.1 }, { isFavourite: true }],
    ],
    'b',
    'favourite',
  ],
  [
    'none that is too dark for paper',
    [
      ['a', { sharpness: 90, brightness: 0.1 }],
      ['b', { sharpness: 70, brightness: 0.6 }],
    ],
    'b',
    'whole',
  ],
  [
    'a whole photo rather than a panorama',
    [
      ['a', { sharpness: 90 }, { width: 9000 }],
      ['b', { sharpness: 60 }],
    ],
    'b',
    'whole',
  ],
  [
    'no photo of plain sand, however sharp',
    [
      ['a', { sharpness: 85, dominantColors: ['#c0c0a0', '#e0c0c0'] }],
      ['b', { sharpness: 70, dominantColors: ['#80a0a0', '#808040'] }],
    ],
    'b',
    'whole',
  ],
  [
    'people before things',
    [
      ['a', { sharpness: 99 }],
      ['b', { sharpness: 80, faces: [head] }],
    ],
    'b',
    'people',
  ],
  [
    'something photographed often rather than something sharper',
    [
      ['a', { sharpness: 99 }],
      ['b', { sharpness: 70 }],
      ['c', { sharpness: 60 }, at('2026-07-02 12:00:04')],
      ['d', { sharpness: 60 }, at('2026-07-02 12:00:08')],
    ],
    'b',
    'whole',
  ],
])('chooses the cover photo: %s', (_, given, image, reason) => {
  const { photos, known } = heap(...given);
  const cover = chooseCover(photos, photos, known, { width: 22, height: 22 });
  expect([cover?.photo.Image, cover?.reason]).toEqual([image, reason]);
});

// Each row has a title, the number of distinct photos, the wishes and the part of the result that
// matters. Three second shots are added to that number, so 30 photos in the book means that they
// were left out, and 23 from 20 means that all three came back to fill pages.
it.each<[string, number, Wish, object]>([
  ['without wishes', 30, {}, { pageCount: 24, photos: 30, front: 'PHOTO_0', first: 'PHOTO_0' }],
  [
    'with the chosen cover, length and order',
    30,
    { pageCount: 28, front: ['PHOTO_7'], order: ['PHOTO_9'] },
    { pageCount: 28, front: 'PHOTO_7', first: 'PHOTO_9' },
  ],
  ['with more pages than wished, if the photos need them', 140, { pageCount: 24 }, { pageCount: 36, photos: 140 }],
  ['with similar shots rather than blank pages', 20, { pageCount: 28 }, { pageCount: 28, photos: 23 }],
  [
    'with chapters made by hand, and one for the other photos',
    30,
    { chapters: [{ title: 'Meer', images: ['PHOTO_8', 'PHOTO_4'] }] },
    { first: 'PHOTO_8', chapters: [2, 28] },
  ],
])('plans a book: %s', (_, count, wish, expected) => {
  // Photos are an hour apart, so none is a second shot of another. The start time falls on second
  // 40, and adding whole hours keeps it there.
  const { photos, known } = heap(
    ...Array.from({ length: count }, (_each, index): Given => [
      `PHOTO_${index}`,
      {},
      at(new Date(1.78e12 + index * 36e5).toISOString().slice(0, 19)),
    ]),
  );
  // Replaces the seconds, 40 in these dates, with 45. The new shot is thus five seconds later and
  // belongs to the same moment.
  const later = ({ imageDate }: PhotoRecord) => `${imageDate.slice(0, -2)}45`;
  // The new names keep these shots apart from the originals in maps and sets by `Image`. Their
  // small size matters because, among equally good shots, the number of pixels decides before the
  // later date does.
  const seconds = photos
    .slice(0, 3)
    .map((photo) => ({ ...photo, Image: `${photo.Image}b`, imageDate: later(photo), width: 900, height: 600 }));
  const product = testProduct('PHOTOBOOK', { pageRange: [24, 28, 36], minPhotoCount: 1, maxPhotoCount: 5 });
  const { design } = bookFor([...photos, ...seconds], known, { product, front: { width: 20, height: 20 } }, wish);
  // Only the properties named in the row are compared, so a row can leave out what it isn't about.
  expect({
    pageCount: design.pageCount,
    photos: design.photos.length,
    front: design.frontCover[0]?.Image,
    first: design.photos[0]?.Image,
    chapters: design.chapters?.map(({ photoCount }) => photoCount),
  }).toMatchObject(expected);
});

// `a` has a sharpness of 20, below the limit of 49.5 here, so `choosePhotos` alone would drop it.
// With four pages to fill it has to return, and then nothing may be listed as left out.
it('prefers bad photos to blank pages', () => {
  const { photos, known } = heap(['a', blurred], ['b'], ['c'], ['d']);
  const product = testProduct('PHOTOBOOK', { pageRange: [4], minPhotoCount: 1 });
  const { design, leftOut } = bookFor(photos, known, { product, front: { width: 20, height: 20 } });
  expect([design.photos.length, leftOut.length]).toEqual([4, 0]);
});

// `a` and `b` are five seconds apart, and without the wish the later one would win a tie. Being on
// the front makes `a` the best shot of its moment, so `b` must not appear beside it.
it('shows the cover photo in the book too, instead of a similar one', () => {
  const { photos, known } = heap(['a'], ['b', {}, at('2026-07-01 12:00:05')], ['c'], ['d']);
  const product = testProduct('PHOTOBOOK', { pageRange: [2], minPhotoCount: 1 });
  const { design } = bookFor(photos, known, { product, front: product }, { front: ['a'] });
  expect([names(design.frontCover), names(design.photos)]).toEqual(['a', 'a c d']);
});

// For four places, 6 is the sharpest and goes first. The other eight are divided into three runs
// at the rounded positions 0, 3, 5 and 8: 0 1 2, then 3 4, then 5 7 8. The best of each are 1, 3
// and 5, where 5 wins the tie with 7 because it comes earlier.
it('for a card with few places, chooses the best photo and then one from each part', () => {
  const { photos, known } = heap(
    ...Array.from({ length: 9 }, (_each, index): Given => [
      `${index}`,
      { sharpness: index === 6 ? 95 : index % 2 ? 80 : 60 },
      at(`2026-0${index + 1}-02 12:00:00`),
    ]),
  );
  const few = (count: number) => chooseFew(photos, known, count, { width: 10, height: 10 }).map(({ Image }) => Image);
  expect(few(4).join('')).toBe('6135');
  expect(few(9)).toHaveLength(9);
});

// With four places one bad photo returns. `a` and `e` are equally blurred, so the later one, `e`,
// is taken first. With five places both return and are sorted by time among the others, but the
// front is still chosen from the good photos only, so `b` stays ahead of `a`.
it('uses bad photos only for places that would stay empty, and never on the front', () => {
  const { photos, known } = heap(['a', blurred], ['b'], ['c'], ['d'], ['e', blurred]);
  const few = (count: number) => names(chooseFew(photos, known, count, { width: 10, height: 10 }));
  expect([few(3), few(4), few(5)]).toEqual(['b c d', 'b c d e', 'b a c d e']);
});

/**
 * An empty day stays an empty date instead of becoming a time without a day. All photos share one
 * name, which does no harm because chapters depend on dates and order alone.
 */
const days = (count: number, day: string) =>
  Array.from({ length: count }, () => testPhoto('P', { imageDate: day && `${day} 10:00:00` }));
// On the journey, the single photo of 2 August is one day from both neighbours, and a tie goes to
// the chapter before. The photo of April 2027 joins the eight of February, but these are more than
// 0.7 of the nine, so the title names only their day. In the continuous run, single days are
// collected until the month changes. January covers 9 to 31, a span of 22 days, which is just too
// long for a title with days.
it.each([
  ['none for a single day', [days(9, '2026-08-01')], []],
  [
    'by the days of a journey',
    [days(6, '2026-08-01'), days(1, '2026-08-02'), days(7, '2026-08-03')],
    ['1.–2. August 2026 7', '3. August 2026 7'],
  ],
  [
    'by events, with small ones combined and undated photos last',
    [
      ...[days(6, '2026-07-30'), days(6, '2026-08-01'), days(2, '2026-10-09'), days(3, '2026-11-20')],
      ...[days(8, '2027-02-01'), days(1, '2027-04-01'), days(4, '')],
    ],
    ['30. Juli – 1. August 2026 12', 'Oktober–November 2026 5', '1. Februar 2027 9', ' 4'],
  ],
  [
    'not by a single photo from long before',
    [days(1, '2024-03-15'), days(4, '2025-03-15'), days(1, '2025-05-20'), days(20, '2025-07-02')],
    [' 1', '15. März 2025 5', '2. Juli 2025 20'],
  ],
  [
    'by the months of a continuous year',
    Array.from({ length: 60 }, (_, day) => days(1, new Date(1.768e12 + day * 864e5).toISOString().slice(0, 10))),
    ['Januar 2026 23', 'Februar 2026 28', '1.–9. März 2026 9'],
  ],
])('divides photos into chapters: %s', (_, photos, expected) => {
  const chapters = chaptersByDate(photos.flat(), 'de-DE');
  // A chapter without a title leaves a leading space, as in " 4" for undated photos or " 1" for a
  // stray one.
  expect(chapters.map(({ title, photoCount }) => `${title} ${photoCount}`)).toEqual(expected);
});

it('names no dates for photos without any', () => expect(datesOf(days(1, ''), 'de-DE')).toBe(''));

// The dates are more than 21 days apart, so the title has no days and begins with the month, which
// Swedish writes in lower case.
it('begins dates with a capital letter, also in languages that have none for months', () =>
  expect(datesOf([...days(1, '2026-03-01'), ...days(1, '2026-08-01')], 'sv-SE')).toBe('Mars–augusti 2026'));

// The 24 good photos cover 1 to 24 July, too long a span for days in the title. The undated photo
// is removed first. Of the 26 others, a group needs more than 2.6 photos to count, so the single
// ones from 1904 and 2099 are ignored.
it('dates a book without photos from a camera whose clock was wrong', () => {
  const { photos } = heap(...Array.from({ length: 24 }, (_each, index): Given => [`${index}`]));
  const wrong = ['1904-01-01 12:00:00', '2099-06-01 12:00:00', ''].map((imageDate) => testPhoto('w', { imageDate }));
  expect(datesOfMost([...photos, ...wrong], 'de-DE')).toBe('Juli 2026');
});
