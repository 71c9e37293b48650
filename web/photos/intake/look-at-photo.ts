import { WorkLimit } from '#web/core/work-limit';
import { WorkerTasks } from '#web/core/worker-tasks';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import { bytesToDecode, type PictureData } from '../pictures/decode';

export interface LookTask {
  readonly file: Blob;
  readonly data: PictureData;
}

/** Result of examining a photo. */
export interface SeenPhoto {
  /** The photo can't be decoded, or a part of it is missing. */
  readonly isDamaged?: boolean;
  /** Only for large photos, which have to be decoded for their preview anyway. */
  readonly analysis?: PhotoAnalysis;
  /** Preview shown in place of a large file, which would slow down the page. */
  readonly picture?: Blob;
}

/** Longer side of previews in pixels. No page shows photos larger than this before they are uploaded. */
export const SHOWN_SIDE = 1000;

/** Limits the memory for decoding, however many photos are chosen and however large they are. */
export const decoding = new WorkLimit(500e6);

/** Several workers, because a single one would be slower than the decoding. */
const workers = Array.from(
  { length: 3 },
  () =>
    new WorkerTasks<LookTask, SeenPhoto>(
      () => new Worker(new URL('./look-worker', import.meta.url), { type: 'module' }),
    ),
);
let turn = 0;

/** Examines a photo on this computer. Returns undefined if that failed for a reason other than the photo itself. */
export const lookAtPhoto = (file: Blob, data: PictureData): Promise<SeenPhoto | undefined> =>
  decoding.run(bytesToDecode(data, { width: SHOWN_SIDE, height: SHOWN_SIDE }), () =>
    workers[turn++ % workers.length]!.run({ file, data }),
  );
