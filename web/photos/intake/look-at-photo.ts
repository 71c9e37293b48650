import { Room } from '#web/core/work-limit';
import { WorkerTasks } from '#web/core/worker-tasks';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import { bytesToDecode, type PictureData } from '../pictures/decode';

export interface LookTask {
  readonly file: Blob;
  readonly data: PictureData;
}

/** What a look at a photo tells. */
export interface SeenPhoto {
  /** The photo can't be decoded, or a part of it is missing. */
  readonly isDamaged?: boolean;
  /** Where the picture was decoded anyway. */
  readonly analysis?: PhotoAnalysis;
  /** In place of a large file, which would hold the page up wherever it is shown. */
  readonly picture?: Blob;
}

/** No page shows more of a photo before the shop has it. */
export const SHOWN_SIDE = 1000;

/** Photos are decoded within so many bytes, however many are chosen and however large they are. */
export const decoding = new Room(500e6);

/** A single worker would take longer than decoding does. */
const workers = Array.from(
  { length: 3 },
  () =>
    new WorkerTasks<LookTask, SeenPhoto>(
      () => new Worker(new URL('./look-worker', import.meta.url), { type: 'module' }),
    ),
);
let turn = 0;

/** Looks once at a photo on this computer; nothing where that failed for reasons of the computer. */
export const lookAtPhoto = (file: Blob, data: PictureData): Promise<SeenPhoto | undefined> =>
  decoding.run(bytesToDecode(data, { width: SHOWN_SIDE, height: SHOWN_SIDE }), () =>
    workers[turn++ % workers.length]!.run({ file, data }),
  );
