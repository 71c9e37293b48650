import type { Refusal } from '#web/api/reply';
import { computeUploadBackoffMs, isDeterministicUploadFailure, MAX_UPLOAD_ATTEMPTS } from './upload-policy';

/** What the queue asks of the world around it, so that it can be tried with a clock that somebody turns. */
export interface UploadPorts<Job, Stored> {
  /** The picture as it will be sent. A picture that can't be made smaller is sent as it was chosen. */
  prepare(job: Job): Promise<Blob>;
  /** Sends one photo; answers in every case. */
  send(job: Job, picture: Blob, signal: AbortSignal): Promise<(Stored & { readonly success: true }) | Refusal>;
  /** False while its customer isn't signed in or the line is dead: the photo waits then instead of failing. */
  mayStart(job: Job): boolean;
  later(action: () => void, ms: number): void;
  random(): number;
}

export type Outcome<Stored> = { readonly stored: Stored } | { readonly refusal: Refusal };

export interface UploadProgress {
  /** Photos since the queue was last empty. */
  readonly total: number;
  /** Those the shop has, and those it won't get. */
  readonly finished: number;
  readonly failed: number;
}

interface Entry<Job> {
  readonly job: Job;
  state: 'preparing' | 'ready' | 'sending' | 'resting';
  attempts: number;
  picture?: Blob;
  readonly abort: AbortController;
}

const REQUESTS = 3;
/** Prepared pictures take memory: no more of them than this are there at once, those being sent included. */
const PREPARED = 2 * REQUESTS;

/**
 * Sends photos a few at a time, in their order. What is added while others are on their way joins them. Each photo is
 * settled by its own request, so nothing that happens to others can lose it.
 */
export class UploadQueue<Job, Stored> {
  private waiting: Job[] = [];
  private active: Entry<Job>[] = [];
  private done = 0;
  private failed: Job[] = [];
  /** What failed before the queue was last empty, and can still be sent again. */
  private failedBefore: Job[] = [];

  constructor(
    private readonly ports: UploadPorts<Job, Stored>,
    /** Called when a photo sets off, and when it is stored or given up, after the counts have changed. */
    private readonly report: (job: Job, outcome?: Outcome<Stored>) => void,
  ) {}

  get progress(): UploadProgress {
    const failed = this.failed.length;
    const finished = this.done + failed;
    return { total: finished + this.active.length + this.waiting.length, finished, failed };
  }

  /** What is neither stored nor given up. */
  get unsettled(): readonly Job[] {
    return [...this.active.map(({ job }) => job), ...this.waiting];
  }

  add(jobs: readonly Job[]): void {
    if (!this.waiting.length && !this.active.length) {
      this.done = 0;
      this.failedBefore.push(...this.failed);
      this.failed = [];
    }
    this.waiting.push(...jobs);
    this.wake();
  }

  /** Sends again what had failed. */
  retry(): void {
    const jobs = [...this.failedBefore, ...this.failed];
    this.failedBefore = [];
    this.failed = [];
    this.add(jobs);
  }

  /** Takes photos out that the shop doesn't have yet, and answers them. */
  drop(wanted: (job: Job) => boolean): Job[] {
    const aborted = this.active.filter(({ job }) => wanted(job));
    for (const entry of aborted) entry.abort.abort();
    const gone = [...this.failedBefore, ...this.failed, ...aborted.map(({ job }) => job), ...this.waiting].filter(
      wanted,
    );
    const others = (job: Job) => !wanted(job);
    this.active = this.active.filter((entry) => !aborted.includes(entry));
    this.waiting = this.waiting.filter(others);
    this.failed = this.failed.filter(others);
    this.failedBefore = this.failedBefore.filter(others);
    this.wake();
    return gone;
  }

  /** Goes on with what can go on. Safe to call at any time. */
  wake(): void {
    const { ports, waiting } = this;
    // Photos that wait for somebody keep nobody else's back.
    const going = this.active.filter(({ job }) => ports.mayStart(job)).length;
    let room = PREPARED - going;
    for (let place = 0; room > 0 && place < waiting.length;) {
      if (ports.mayStart(waiting[place]!)) {
        room--;
        void this.prepare(waiting.splice(place, 1)[0]!);
      } else place++;
    }
    for (const entry of this.active) {
      if (this.active.filter(({ state }) => state === 'sending').length >= REQUESTS) return;
      if (entry.state === 'ready' && ports.mayStart(entry.job)) void this.send(entry);
    }
  }

  private async prepare(job: Job): Promise<void> {
    const entry: Entry<Job> = { job, state: 'preparing', attempts: 0, abort: new AbortController() };
    this.active.push(entry);
    entry.picture = await this.ports.prepare(job);
    entry.state = 'ready';
    this.wake();
  }

  private async send(entry: Entry<Job>): Promise<void> {
    entry.state = 'sending';
    this.report(entry.job);
    const reply = await this.ports.send(entry.job, entry.picture!, entry.abort.signal);
    if (entry.abort.signal.aborted) return;
    if (reply.success) {
      this.done++;
      this.settle(entry, { stored: reply });
    } else if (!this.ports.mayStart(entry.job)) {
      // The line or the session went meanwhile: that says nothing of the photo.
      entry.state = 'ready';
    } else if (isDeterministicUploadFailure(reply) || ++entry.attempts >= MAX_UPLOAD_ATTEMPTS) {
      this.failed.push(entry.job);
      this.settle(entry, { refusal: reply });
    } else {
      entry.state = 'resting';
      const restMs = computeUploadBackoffMs(entry.attempts, this.ports.random());
      this.ports.later(() => {
        entry.state = 'ready';
        this.wake();
      }, restMs);
    }
    this.wake();
  }

  private settle(entry: Entry<Job>, outcome: Outcome<Stored>): void {
    this.active = this.active.filter((other) => other !== entry);
    this.report(entry.job, outcome);
  }
}
