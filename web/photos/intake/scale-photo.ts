import { WorkerTasks } from '#web/core/worker-tasks';
import type { Size } from '#web/document/project';

export interface ScaleTask {
  readonly file: Blob;
  /** Size of the upright photo before scaling. */
  readonly full: Size;
  readonly wanted: Size;
}

const tasks = new WorkerTasks<ScaleTask, Blob>(
  () => new Worker(new URL('./scale-worker', import.meta.url), { type: 'module' }),
);

const only = ({ width, height }: Size): Size => ({ width, height });

/** Returns the upright photo in the wanted size, or undefined if scaling fails. */
export const scalePhoto = (file: Blob, full: Size, wanted: Size): Promise<Blob | undefined> =>
  tasks.run({ file, full: only(full), wanted: only(wanted) });
