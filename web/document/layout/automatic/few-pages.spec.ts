import { expect, it } from 'vitest';
import { photoUses } from '../../changes';
import { newProject } from '../../new-project';
import { isFilled } from '../../project';
import { testContext, testPhoto, testProduct } from '../../testing';
import { changeLayout } from '../change-layout';
import { LayoutIndex } from '../layout-index';
import { sortImageObjects } from '../reading-order';
import { designFewPages } from './few-pages';
import { arrangementOn } from './planning/calm-page';
import { lossOf } from './planning/side-ways';

const photoOf = (shape: string, index: number) =>
  testPhoto(`PHOTO_${index}`, shape === 'L' ? { width: 3000, height: 2000 } : { width: 2000, height: 3000 });

/**
 * Designs a product and returns the number of photos on each page, the share of the first page that they cover, and the
 * largest share that one of them loses.
 */
function design(
  preview: string,
  [width, height, pages]: readonly [number, number, number],
  shapes: string,
  keepsOrientation = false,
) {
  const settings = { isOrientationAllowed: preview === 'CANVAS' };
  const product = testProduct(preview, {
    width,
    height,
    minPage: pages,
    pageRange: [pages],
    maxPhotoCount: 5,
    settings,
  });
  const blank = newProject({ ...testContext(preview), product });
  const ids = new Set(blank.pages.map(({ id }) => id));
  const photos = shapes.split('').map(photoOf);
  const designed = designFewPages(blank, ids, photos, product, new LayoutIndex([]), keepsOrientation);
  const [front] = designed.pages;
  const shown = front!.objects.filter(isFilled);
  const covered = shown.reduce((sum, photo) => sum + photo.width * photo.height, 0) / front!.width / front!.height;
  const lost = shown.map((photo) => lossOf({ width: photo.imageWidth!, height: photo.imageHeight! }, photo));
  return {
    counts: designed.pages.map((page) => photoUses({ pages: [page] }).size),
    covered,
    lost: Math.max(...lost),
    isUpright: front!.height > front!.width,
  };
}

it.each([
  ['fills a landscape card with a landscape photo', 'CARD-SINGLE', [15, 10, 2], 'L', [1, 0], 0.99],
  ['centres a portrait photo on a landscape card', 'CARD-SINGLE', [15, 10, 2], 'P', [1, 0], 0.45],
  ['fills a landscape card with two portrait photos', 'CARD-SINGLE', [15, 10, 2], 'PP', [2, 0], 0.95],
  ['puts photos inside a folded card, and leaves its back blank', 'BILET', [10, 15, 4], 'PPPPP', [1, 4, 0, 0], 0.99],
  ['shows all chosen photos on a mug', 'MASKEDPAGE', [20, 9, 1], 'LPL', [3], 0.95],
  ['turns a canvas upright for two landscape photos', 'CANVAS', [60, 40, 1], 'LL', [2], 0.95],
] as const)('%s', (_, preview, size, shapes, counts, least) => {
  const { covered, lost, isUpright, ...rest } = design(preview, size, shapes);
  expect(rest).toEqual({ counts });
  expect(covered).toBeGreaterThan(least);
  expect(lost).toBeLessThan(0.35);
  expect(isUpright).toBe(size[1] > size[0] || preview === 'CANVAS');
});

it('leaves a canvas as the customer has turned it', () => {
  expect(design('CANVAS', [60, 40, 1], 'LL', true).isUpright).toBe(false);
});

it('offers the arrangement of a card as a layout that keeps it', () => {
  const product = testProduct('BILET', { width: 10, height: 15, minPage: 4, pageRange: [4], maxPhotoCount: 5 });
  const blank = newProject({ ...testContext('BILET'), product });
  const ids = new Set(blank.pages.map(({ id }) => id));
  const project = designFewPages(blank, ids, ['L', 'P', 'L', 'P'].map(photoOf), product, new LayoutIndex([]));
  for (const page of project.pages) {
    const place = { project, page, side: 'left', product } as const;
    // The customer has chosen another detail of each photo.
    const photos = sortImageObjects(page.objects.filter(isFilled)).map((photo) => ({ ...photo, cropX: 0.1 }));
    const again = changeLayout(place, arrangementOn(place, photos), { chosen: photos })!;
    const kept = photos.map(({ left, top, width, height, cropX }) => ({
      left: expect.closeTo(left),
      top: expect.closeTo(top),
      width,
      height,
      cropX,
    }));
    expect(again.page.objects.filter(isFilled)).toMatchObject(kept);
  }
});

it.each([
  ['a group on a square card', 'CARD-SINGLE', [12, 12], 1],
  ['a group beside another photo on a mug', 'MASKEDPAGE', [20, 9], 2],
] as const)('cuts off nobody: %s', (_, preview, [width, height], count) => {
  const product = testProduct(preview, { width, height, minPage: 1, pageRange: [1], maxPhotoCount: 5 });
  const blank = newProject({ ...testContext(preview), product });
  const faces = [0.08, 0.45, 0.84].map((left) => ({ left, top: 0.3, width: 0.08, height: 0.12 }));
  const photos = [{ ...photoOf('L', 0), analysis: { faces } }, photoOf('P', 1)].slice(0, count);
  const designed = designFewPages(blank, new Set([blank.pages[0]!.id]), photos, product, new LayoutIndex([]));
  const group = designed.pages[0]!.objects.filter(isFilled).find((photo) => photo.currentImageName === 'PHOTO_0')!;
  expect(group.width / group.imageWidth!).toBeGreaterThan(0.84);
});
