/*
 * Checks the lowest and highest sensible number of photos for books, wall pictures and prints,
 * including the exact upper bound and the first number above it.
 */
import { expect, it } from 'vitest';
import { missedLimit } from './photo-numbers';

/**
 * Needs 24 × 1 = 24 photos and takes up to 100 × 5 = 500.
 */
const book = { preview: 'ALBUMBOOK', MinPage: 24, maxPage: 100, minPhotoCount: '1', maxPhotoCount: '5' };
const picture = { preview: 'CANVAS', MinPage: 1, maxPage: 1, minPhotoCount: '1', maxPhotoCount: '5' };

it.each([
  ['asks for more photos for a book', 10, book, 24],
  ['accepts a full book', 500, book, undefined],
  ['limits the photos of a book', 501, book, 500],
  ['accepts one photo for a wall picture', 1, picture, undefined],
  ['limits the photos of a wall picture', 80, picture, 5],
  ['accepts any number of prints', 80, { ...picture, preview: 'PRINT' }, undefined],
  ['has no limit for a product without photos', 80, { ...picture, minPhotoCount: '0', maxPhotoCount: '0' }, undefined],
])('%s', (_, photos, product, limit) => expect(missedLimit(photos, product)?.count).toBe(limit));
