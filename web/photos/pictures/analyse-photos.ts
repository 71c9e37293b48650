import { WorkerTasks } from '#web/core/worker-tasks';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Size } from '#web/document/project';
import { photoSource } from './addresses';
import { JUDGED_SIDE } from './analysis';
import type { Pictures } from './pictures';

export interface AnalysisTask {
  readonly address: string;
  /** Size of the photo, whatever the size of the picture at `address`. */
  readonly size: Size;
}

const tasks = new WorkerTasks<AnalysisTask, PhotoAnalysis>(
  () => new Worker(new URL('./analysis-worker', import.meta.url), { type: 'module' }),
);

/** How many pictures are fetched and decoded at once; more would only wait in the browser. */
const AT_ONCE = 6;

/**
 * Analyses the pictures of photos and returns the results by `Image`. Leaves out photos whose picture can't be loaded,
 * and those that weren't analysed before `signal` was aborted.
 */
export async function analysePhotos(
  pictures: Pictures,
  photos: readonly PhotoRecord[],
  onProgress?: (done: number, total: number) => void,
  signal?: AbortSignal,
): Promise<ReadonlyMap<string, PhotoAnalysis>> {
  const known = new Map<string, PhotoAnalysis>();
  const waiting = photos.values();
  let done = 0;
  const work = async () => {
    for (const photo of waiting) {
      if (signal?.aborted) return;
      // Without a `phash`, the photo only has the faces that are marked in its file.
      const isKnown = !!photo.analysis?.phash;
      const seen = isKnown ? undefined : await tasks.run(taskFor(pictures, photo));
      if (seen || photo.analysis) known.set(photo.Image, { ...photo.analysis, ...seen });
      if (!signal?.aborted) onProgress?.(++done, photos.length);
    }
  };
  // An abort doesn't wait for the pictures that are being analysed.
  const stopped = new Promise((resolve) => signal?.addEventListener('abort', resolve, { once: true }));
  await Promise.race([stopped, Promise.all(Array.from({ length: AT_ONCE }, work))]);
  return known;
}

function taskFor(pictures: Pictures, photo: PhotoRecord): AnalysisTask {
  const address = pictures.address(photoSource(photo), JUDGED_SIDE);
  return { address: new URL(address, document.baseURI).href, size: { width: photo.width, height: photo.height } };
}
