import { WorkerTasks } from '#web/core/worker-tasks';
import type { Size } from '#web/document/project';

export interface ScaleTask {
  readonly file: Blob;
  /** Of the upright photo as it is. */
  readonly full: Size;
  readonly wanted: Size;
}

const tasks = new WorkerTasks<ScaleTask, Blob>(
  () => new Worker(new URL('./scale-worker', import.meta.url), { type: 'module' }),
);

const only = ({ width, height }: Size): Size => ({ width, height });

/** The photo upright and in the wanted size; nothing when it couldn't be made. */
export const scalePhoto = (file: Blob, full: Size, wanted: Size): Promise<Blob | undefined> =>
  tasks.run({ file, full: only(full), wanted: only(wanted) });
