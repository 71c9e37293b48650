interface Sent<Task> {
  readonly id: number;
  readonly task: Task;
}

interface Answered<Result> {
  readonly id: number;
  readonly result?: Result;
}

/** Keeps the worker between photos, because starting it takes longer than processing a photo. */
const IDLE_MS = 2000;
/** No task takes this long, but a damaged file could block a worker forever. */
const SILENT_MS = 60_000;

/** Runs tasks in a worker, so that the page stays responsive. The worker ends when it is idle or hangs. */
export class WorkerTasks<Task, Result> {
  private worker?: Worker;
  private lastId = 0;
  private end?: ReturnType<typeof setTimeout>;
  private readonly waiting = new Map<number, (result?: Result) => void>();

  constructor(private readonly start: () => Worker) {}

  /** Runs a task. Resolves to undefined if the task fails. */
  run(task: Task): Promise<Result | undefined> {
    this.worker ??= this.begin();
    const id = ++this.lastId;
    this.worker.postMessage({ id, task } satisfies Sent<Task>);
    return new Promise((resolve) => {
      this.waiting.set(id, resolve);
      if (this.waiting.size === 1) this.watch();
    });
  }

  private begin(): Worker {
    const worker = this.start();
    worker.onmessage = ({ data }: MessageEvent<Answered<Result>>) => this.settle(data);
    worker.onerror = () => this.stop();
    return worker;
  }

  private settle({ id, result }: Answered<Result>): void {
    this.waiting.get(id)?.(result);
    this.waiting.delete(id);
    this.watch();
  }

  private watch(): void {
    clearTimeout(this.end);
    // An idle worker would keep the memory of the largest photo.
    this.end = setTimeout(() => this.stop(), this.waiting.size ? SILENT_MS : IDLE_MS);
  }

  private stop(): void {
    clearTimeout(this.end);
    this.worker?.terminate();
    this.worker = undefined;
    for (const failed of this.waiting.values()) failed();
    this.waiting.clear();
  }
}

/** The worker's side. Several tasks may run at the same time. */
export function answerTasks<Task, Result>(work: (task: Task) => Promise<Result | undefined>): void {
  addEventListener('message', ({ data: { id, task } }: MessageEvent<Sent<Task>>) => {
    const answer = (result?: Result) =>
      (self as unknown as Worker).postMessage({ id, result } satisfies Answered<Result>);
    work(task).then(answer, () => answer());
  });
}
