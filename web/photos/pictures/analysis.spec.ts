/*
 * Checks the photo analysis on pictures whose right answer is known: photos that `writeHeap` puts
 * in a temporary folder, pixel arrays made by hand, and two photos of one street. Files pass
 * through `judge`, which scales them to the analysed size first, while arrays go to
 * `analysePixels` directly.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { looksLike } from '#web/document/photo-analysis';
import { writeHeap } from '../../../e2e/heap';
import { analysePixels, JUDGED_SIDE } from './analysis';

test('recognises blurred photos and duplicates among good ones', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'heap-'));
  try {
    const photos = (await writeHeap(folder)).filter(({ file }) => file.endsWith('.jpg'));
    const heap = await Promise.all(
      photos.map(async (photo) => ({ ...photo, ...(await judge(join(folder, photo.file))) })),
    );
    const named = (wanted: (photo: (typeof heap)[number]) => boolean) => heap.filter(wanted).map(({ file }) => file);

    expect(named(({ sharpness }) => sharpness! < 50)).toEqual(named(({ is }) => is === 'blurred'));
    // Only earlier photos of the heap count, so the first of two similar photos isn't reported,
    // only the later one. The index must therefore come from `heap`, not from a filtered list.
    const looksTaken = (photo: (typeof heap)[number], index: number) =>
      heap.slice(0, index).some((before) => before.is !== 'blurred' && looksLike(before, photo));
    const sharp = heap.filter(({ is }) => is !== 'blurred');
    expect(sharp.filter((photo) => looksTaken(photo, heap.indexOf(photo))).map(({ file }) => file)).toEqual(
      named(({ is }) => is === 'double'),
    );
  } finally {
    rmSync(folder, { recursive: true });
  }
});

test('treats the same pattern in other colours as another picture', () => {
  const stripes = (...colours: number[][]) => {
    // Gives upright stripes 50 pixels wide: column 120 lies in stripe 2, which is even and takes
    // the first colour.
    const data = Array.from({ length: 300 * 200 }, (_, at) => colours[Math.floor((at % 300) / 50) % 2]!).flat();
    return analysePixels({ data, width: 300, height: 200 });
  };
  const [white, red, blue] = [
    [250, 250, 250, 255],
    [200, 30, 30, 255],
    [30, 60, 200, 255],
  ] as const;
  expect(looksLike(stripes([...red], [...white]), stripes([...red], [...white]))).toBe(true);
  expect(looksLike(stripes([...red], [...white]), stripes([...blue], [...white]))).toBe(false);
});

test('finds the colour of a plain picture, but no sharpness', () => {
  const sky = Array.from({ length: 300 * 200 }, () => [70, 130, 250, 255]).flat();
  const { sharpness, dominantColors } = analysePixels({ data: sky, width: 300, height: 200 });
  // No part has enough contrast to be judged. The channels 70, 130 and 250 round to 64, 128 and
  // 256, and the last is capped at 255.
  expect([sharpness, dominantColors]).toEqual([undefined, ['#4080ff']]);
});

test('rates a grainy picture with lights out of focus below a sharp one of the same street', async () => {
  const [inFocus, blurred] = await Promise.all(
    ['IMG_1640.jpg', 'IMG_1641.jpg'].map((file) => judge(join('local-shop/demo/photos', file))),
  );
  expect(blurred!.sharpness).toBeLessThan(0.7 * inFocus!.sharpness!);
});

async function judge(file: string) {
  // Turns the photo upright by its orientation tag. The analysis reads four values per pixel, so
  // opacity is added.
  const picture = sharp(file).rotate().resize(JUDGED_SIDE, JUDGED_SIDE, { fit: 'inside' }).ensureAlpha();
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true });
  return analysePixels({ data, width: info.width, height: info.height });
}
