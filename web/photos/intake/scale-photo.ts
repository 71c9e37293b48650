import { WorkerTasks } from '#web/core/worker-tasks';
import type { Size } from '#web/document/project';

export interface ScaleTask extends Size {
  readonly file: Blob;
}

const tasks = new WorkerTasks<ScaleTask, Blob>(
  () => new Worker(new URL('./scale-worker', import.meta.url), { type: 'module' }),
);

/** The photo upright and in that size; nothing when it couldn't be made. */
export const scalePhoto = (file: Blob, { width, height }: Size): Promise<Blob | undefined> =>
  tasks.run({ file, width, height });
