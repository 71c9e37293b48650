/*
 * Checks the order and the grouping of photos by writing each group as its id followed by the
 * letters of its photos.
 */
import { expect, it } from 'vitest';
import { testPhoto } from '#web/document/testing';
import { photosByDay, type PhotoSort } from './photos-by-day';

/**
 * The array order B, A, C, D counts as the upload order, so `upload_date_desc` gives DCAB. By
 * name, 9 comes before 10 despite the different case.
 */
const photos = [
  testPhoto('B', { imageName: 'IMG_10.jpg', imageDate: '2026-08-20 18:00:00' }),
  testPhoto('A', { imageName: 'img_9.jpg', imageDate: '2026-08-20 09:00:00' }),
  testPhoto('C', { imageName: 'Zelt.jpg', imageDate: '2026-08-23 09:00:00' }),
  testPhoto('D', { imageName: 'Scan.jpg', imageDate: '0000-00-00 00:00:00' }),
];

it.each<[PhotoSort, string[]]>([
  ['date_taken_desc', ['2026-08-23:C', '2026-08-20:BA', ':D']],
  ['date_taken_asc', ['2026-08-20:AB', '2026-08-23:C', ':D']],
  ['upload_date_desc', ['all:DCAB']],
  ['file_name_asc', ['all:ABDC']],
])('sorts photos: %s', (sort, expected) =>
  expect(
    photosByDay(photos, sort).map(({ id, photos: ofDay }) => `${id}:${ofDay.map((each) => each.Image).join('')}`),
  ).toEqual(expected),
);
