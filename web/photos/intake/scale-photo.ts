import type { Size } from '#web/document/project';

export interface ScaleRequest extends Size {
  readonly id: number;
  readonly file: Blob;
}

export interface ScaleAnswer {
  readonly id: number;
  readonly picture?: Blob;
}

let worker: Worker | undefined;
let lastId = 0;
const waiting = new Map<number, (picture?: Blob) => void>();

/** The photo upright and in that size, made beside the page; nothing when it couldn't be made. */
export function scalePhoto(file: Blob, size: Size): Promise<Blob | undefined> {
  worker ??= startWorker();
  const id = ++lastId;
  worker.postMessage({ id, file, width: size.width, height: size.height } satisfies ScaleRequest);
  return new Promise((resolve) => waiting.set(id, resolve));
}

function startWorker(): Worker {
  const started = new Worker(new URL('./scale-worker', import.meta.url), { type: 'module' });
  const settle = (id: number, picture?: Blob) => {
    waiting.get(id)?.(picture);
    waiting.delete(id);
    if (waiting.size) return;
    // It would keep the memory of the largest photo.
    started.terminate();
    worker = undefined;
  };
  started.onmessage = ({ data }: MessageEvent<ScaleAnswer>) => settle(data.id, data.picture);
  started.onerror = () => [...waiting.keys()].forEach((id) => settle(id));
  return started;
}
