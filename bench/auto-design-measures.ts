import { designBook } from '#web/document/layout/automatic/design-book';
import { readLayouts } from '#web/document/layout/layout-index';
import { newProject } from '#web/document/new-project';
import { readProject } from '#web/document/read-project';
import { testContext, testPhoto, testProduct } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { compare } from './time';

/** Runs in the page. Measures the automatic design of a book, compared with writing and reading its document. */

const product = testProduct('PHOTOBOOK', { minPhotoCount: 1, maxPhotoCount: 5 });
const photos = Array.from({ length: 300 }, (_, index) => {
  const minute = String(index % 60).padStart(2, '0');
  const day = String(1 + Math.floor(index / 25)).padStart(2, '0');
  const [width, height] = index % 3 ? [3000, 2000] : [2000, 3000];
  return testPhoto(`PHOTO_${index}`, { width, height, imageDate: `2026-07-${day} 1${index % 10}:${minute}:00` });
});
const byName = new Map(photos.map((photo) => [photo.Image, photo]));
const context = { ...testContext('PHOTOBOOK'), product, photo: (image: string) => byName.get(image) };
const design = { pageCount: 100, photos, frontCover: photos.slice(0, 1), backCover: [] };

export function measureAutoDesign(...offered: Parameters<typeof readLayouts>): { ours: number; limit: number } {
  const layouts = readLayouts(...offered);
  const blank = newProject(context, { pageCount: 24 });
  const make = () => designBook(blank, context, layouts, design, { random: Math.random });
  let book = make();
  const write = () => writeProject(book, context, () => ({ lines: [], lineMap: {}, svg: '' }));
  return compare(
    150,
    make,
    () => readProject(write(), context),
    () => (book = make()),
  );
}
