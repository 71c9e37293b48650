import { join } from 'node:path';
import sharp from 'sharp';
import type { Figure } from './run';
import { withMeasures } from './with-measures';

declare const measures: typeof import('./assistant-measures');

const photos = 300;

/**
 * Measures how long it takes to read and rate many photos from this computer, compared with decoding each of them once.
 */
export default async function assistant(): Promise<Figure[]> {
  const folder = join(import.meta.dirname, '../local-shop/demo/photos');
  // Photos of the size that phones take.
  const pictures = await Promise.all(
    ['IMG_2104.jpg', 'IMG_1521.jpg', 'IMG_2190.jpg'].map(async (name) => {
      const photo = sharp(join(folder, name)).resize(4000, 4000, { fit: 'inside' }).jpeg({ quality: 85 });
      return (await photo.toBuffer()).toString('base64');
    }),
  );
  const workers = ['../web/photos/pictures/analysis-worker.ts', '../web/photos/intake/look-worker.ts'];
  const figures = await withMeasures(
    'assistant-measures.ts',
    (page) => page.evaluate(([bytes, count]) => measures.measureHeap(bytes, count), [pictures, photos] as const),
    workers,
  );
  return [{ name: `${photos} photos`, ...figures, atMost: 1.5 }];
}
