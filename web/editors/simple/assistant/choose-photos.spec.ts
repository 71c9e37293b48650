/*
 * Checks which photos of a heap go into a book, which one becomes the cover, and how colours are
 * ranked and days grouped into chapters. Rows of short descriptions are turned into photo records
 * and an analysis map, and the chosen photos are compared by image name. Whatever a row leaves out
 * comes from the test photo, so a row shows just what decides its case.
 */
import { expect, it } from 'vitest';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';
import { testPhoto } from '#web/document/testing';
import { chaptersByDate, datesOf } from './chapters-by-date';
import { chooseCover, choosePhotos, rankColorsByFrequency } from './choose-photos';

type Given = readonly [image: string, analysis?: PhotoAnalysis, record?: Partial<PhotoRecord>];

/**
 * A photo given without an analysis gets no entry in the map, which is not the same as an empty
 * analysis.
 */
const heap = (...given: readonly Given[]) => ({
  photos: given.map(([image, , record]) => testPhoto(image, record)),
  known: new Map(given.flatMap(([image, analysis]) => (analysis ? [[image, analysis] as const] : []))),
});
const names = (photos: readonly PhotoRecord[]) => photos.map(({ Image }) => Image).join(' ');
const blurred = { sharpness: 20 };
/**
 * The copy below changes the last hex digit from f to 0, so the two hashes differ in 4 of 64 bits.
 */
const alike = { phash: '00ff00ff00ff00ff', sharpness: 80 };

// The last two columns are the names kept and the names left out. One blurred photo of four is
// dropped, but two of three are more than half, so there all of them stay.
it.each<[string, readonly Given[], string, string]>([
  ['nothing is known: all stay', [['a'], ['b', {}]], 'a b', ''],
  [
    'blurred ones go, favourites never',
    [['a', blurred], ['b', blurred, { isFavourite: true }], ['c'], ['d']],
    'b c d',
    'a',
  ],
  [
    'far darker than the next shot',
    [
      ['a', { sharpness: 90, brightness: 0.5 }],
      ['b', { sharpness: 90, brightness: 0.2 }],
      ['c', { sharpness: 90, brightness: 0.2 }, { imageDate: '2026-08-02' }],
    ],
    'a c',
    'b',
  ],
  [
    'old prints are all soft',
    [
      ['a', blurred],
      ['b', blurred],
      ['c', { sharpness: 90 }],
    ],
    'a b c',
    '',
  ],
  [
    'the larger one of two copies stays',
    [
      ['a', alike, { width: 800, height: 600 }],
      ['b', { ...alike, phash: '00ff00ff00ff00f0' }],
      ['c', { phash: '0f' }],
    ],
    'b c',
    'a',
  ],
  [
    'in time, those without a date last',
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

// Sharpness counts up to 85 and a face doubles the score, so 80 / 85 * 2, about 1.88, beats the 1
// of the sharper photo of equal size.
it.each<[string, readonly Given[], string, string]>([
  ['one photo', [['a']], 'a', 'only'],
  ['nothing known: the largest', [['a', {}, { width: 900 }], ['b']], 'b', 'largest'],
  [
    'too dark for paper',
    [
      ['a', { sharpness: 90, brightness: 0.1 }],
      ['b', { sharpness: 70, brightness: 0.6 }],
    ],
    'b',
    'sharpest',
  ],
  [
    'a panorama shows too little',
    [
      ['a', { sharpness: 90 }, { width: 9000 }],
      ['b', { sharpness: 60 }],
    ],
    'b',
    'sharpest',
  ],
  [
    'people before things',
    [
      ['a', { sharpness: 99 }],
      ['b', { sharpness: 80, faces: [{ left: 0, top: 0, width: 0.1, height: 0.1 }] }],
    ],
    'b',
    'people',
  ],
])('cover: %s', (_, given, image, reason) => {
  const { photos, known } = heap(...given);
  const cover = chooseCover(photos, known, { width: 22, height: 22 });
  expect([cover?.photo.Image, cover?.reason]).toEqual([image, reason]);
});

it('ranks colours by how many photos have them', () => {
  expect(
    rankColorsByFrequency([
      ['a', 'b'],
      ['b', 'c'],
    ]),
  ).toEqual(['b', 'a', 'c']);
});

it('makes chapters of days, and none of a few photos', () => {
  const days = (count: number, day: string) => Array.from({ length: count }, () => testPhoto('P', { imageDate: day }));
  const photos = [
    ...days(2, '2026-07-30 10:00:00'),
    ...days(6, '2026-08-01 10:00:00'),
    ...days(5, '2026-08-09 10:00:00'),
  ];
  // The 2 photos of 30 July join the 6 of 1 August, and the undated one counts towards the last
  // chapter: 5 + 1 = 6.
  expect(chaptersByDate([...photos, ...days(1, '')], 'de-DE')).toEqual([
    { title: '30. Juli – 1. August 2026', photoCount: 8 },
    { title: '9. August 2026', photoCount: 6 },
  ]);
  // Even nine photos make no chapters if they are all from one day.
  expect(chaptersByDate(days(9, '2026-08-01 10:00:00'), 'de-DE')).toEqual([]);
  expect(datesOf(days(1, ''), 'de-DE')).toBe('');
});
