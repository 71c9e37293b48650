/*
 * Runs readPhotoFile in a real browser on JPEGs drawn on a canvas and on raw files that
 * digitalNegative builds around them. The tests compare the record, and where it matters the
 * decoded picture, with the sizes drawn. A rejected file shows as undefined, not as an error.
 */
import { expect, test } from 'vitest';
import { type ByteOrder, digitalNegative, type Jpeg } from '../../../e2e/digital-negative';
import { readPhotoFile } from './read-photo';
import { printBoxFor } from './upload-size';

/**
 * Only the left half is painted. JPEG has no transparency, so the right half turns black.
 */
async function jpeg(width: number, height: number): Promise<Jpeg> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'red';
  context.fillRect(0, 0, width / 2, height);
  const blob = await canvas.convertToBlob({ type: 'image/jpeg' });
  return { bytes: new Uint8Array(await blob.arrayBuffer()), width, height };
}

/**
 * Without a product the box is 30 × 21 cm at 300 dpi, about 3543 × 2480 pixels. No picture here is
 * that large, so records keep the full size.
 */
const read = (file: File, takesAll = true) => readPhotoFile(file, 'album', printBoxFor(), takesAll);

test.each<[ByteOrder, string]>([
  ['II', 'Kamera.DNG'],
  ['MM', 'Kamera.nef'],
])('reads the picture and the date from a raw file of byte order %s, and turns it upright', async (order, name) => {
  // The first has 19,200 pixels, fewer than the 640 × 480 required, so the second must be found.
  const pictures = [await jpeg(160, 120), await jpeg(1200, 800)] as const;
  const bytes = digitalNegative({ order, orientation: 6, takenAt: '2024:08:17 13:55:40', pictures: [...pictures] });
  const photo = await read(new File([bytes], name));
  expect(photo?.record).toMatchObject({
    imageName: 'Kamera.jpg',
    imageDate: '2024-08-17 13:55:40',
    width: 800,
    height: 1200,
  });
  // Decoding applies the orientation tag, so this proves that the extracted file itself carries
  // it.
  const shown = await createImageBitmap(photo!.file);
  expect([shown.width, shown.height]).toEqual([800, 1200]);
});

test('takes other file types only on request, and never damaged files', async () => {
  const [small] = [await jpeg(160, 120)];
  const canvas = new OffscreenCanvas(30, 20);
  canvas.getContext('2d');
  const png = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const bare = digitalNegative({ order: 'II', orientation: 1, takenAt: '2024:08:17 13:55:40', pictures: [small] });
  const type = 'image/png';
  const files = [
    new File([png], 'a.png', { type }),
    new File([png.slice(0, -9)], 'cut.png', { type }),
    new File([bare], 'bare.dng'),
    new File(['letter'], 'letter.txt', { type: 'text/plain' }),
  ];
  const taken = await Promise.all(files.map((file) => read(file)));
  expect(taken.map((photo) => photo?.record.imageName)).toEqual(['a.png', undefined, undefined, undefined]);
  expect(await read(files[0]!, false)).toBeUndefined();
});

test('rejects a photo with missing data, and shows a large one by a small picture', async () => {
  const { bytes: made } = await jpeg(2400, 1600);
  const bytes = Uint8Array.from(made);
  const end = Uint8Array.of(0xff, 0xd9);
  const type = 'image/jpeg';
  // The end marker satisfies isWholeJpeg, so the gap has to be noticed in the decoded picture.
  const hole = new File([bytes.slice(0, bytes.length * 0.6), end], 'hole.jpg', { type });
  expect(await read(hole)).toBeUndefined();
  const photo = await read(new File([bytes], 'large.jpg', { type }));
  const shown = await createImageBitmap(await (await fetch(photo!.record.localUrl!)).blob());
  // 1600 × 1000 / 2400 = 666.7, rounded to 667.
  expect([shown.width, shown.height]).toEqual([1000, 667]);
  expect(photo!.record).toMatchObject({
    width: 2400,
    height: 1600,
    analysis: { brightness: expect.any(Number) as number },
  });
});
