interface Sent<Task> {
  readonly id: number;
  readonly task: Task;
}

interface Answered<Result> {
  readonly id: number;
  readonly result?: Result;
}

/** Starting anew for each of many photos would take longer than the photos do. */
const IDLE_MS = 2000;
/** No task takes so long: a damaged file may hold a worker up for ever. */
const SILENT_MS = 60_000;

/**
 * What is done beside the page, which stays responsive meanwhile. The worker goes when nothing is left to do, or when it has
 * answered nothing for long.
 */
export class WorkerTasks<Task, Result> {
  private worker?: Worker;
  private lastId = 0;
  private end?: ReturnType<typeof setTimeout>;
  private readonly waiting = new Map<number, (result?: Result) => void>();

  constructor(private readonly start: () => Worker) {}

  /** Does a task; answers nothing when it failed. */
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

/** The worker's side: several tasks may be under way at once. */
export function answerTasks<Task, Result>(work: (task: Task) => Promise<Result | undefined>): void {
  addEventListener('message', ({ data: { id, task } }: MessageEvent<Sent<Task>>) => {
    const answer = (result?: Result) =>
      (self as unknown as Worker).postMessage({ id, result } satisfies Answered<Result>);
    work(task).then(answer, () => answer());
  });
}
