import type { Refusal } from '#web/api/reply';
import { computeUploadBackoffMs, isDeterministicUploadFailure, MAX_UPLOAD_ATTEMPTS } from './upload-policy';

/** Everything that the queue needs from its environment, so that tests can control the clock. */
export interface UploadPorts<Job, Stored> {
  /** Returns the picture to upload. A photo that can't be scaled down is uploaded as it was chosen. */
  prepare(job: Job): Promise<Blob>;
  /** Uploads one photo. Never rejects. */
  send(job: Job, picture: Blob, signal: AbortSignal): Promise<(Stored & { readonly success: true }) | Refusal>;
  /**
   * False while the photo's customer isn't signed in or the connection is down. The photo then waits instead of
   * failing.
   */
  mayStart(job: Job): boolean;
  /** Whether the photo goes before those that aren't urgent. */
  isUrgent(job: Job): boolean;
  /** Returns who a photo belongs to: a project, the library or a phone. Each owner has its own progress. */
  ownerOf(job: Job): string;
  later(action: () => void, ms: number): void;
  random(): number;
}

export type Outcome<Stored> = { readonly stored: Stored } | { readonly refusal: Refusal };

export interface UploadProgress {
  /** Number of photos since the owner's last upload ended. */
  readonly total: number;
  /** Photos that the shop has received, and those that have failed. */
  readonly finished: number;
  readonly failed: number;
}

/** Returns the combined progress of several owners. */
export const addUp = (each: Iterable<UploadProgress>): UploadProgress =>
  [...each].reduce(
    (sum, { total, finished, failed }) => ({
      total: sum.total + total,
      finished: sum.finished + finished,
      failed: sum.failed + failed,
    }),
    { total: 0, finished: 0, failed: 0 },
  );

/** Results of an owner's photos since its last upload ended. */
interface Tally<Job> {
  done: number;
  failed: Job[];
}

interface Entry<Job> {
  readonly job: Job;
  state: 'preparing' | 'ready' | 'sending' | 'resting';
  attempts: number;
  picture?: Blob;
  readonly abort: AbortController;
}

/**
 * Uploads photos in their order, a few at a time and urgent ones first. Photos that are added meanwhile join the running
 * upload. Each photo has its own request, so that a problem with others can't lose it.
 */
export class UploadQueue<Job, Stored> {
  private waiting: Job[] = [];
  private active: Entry<Job>[] = [];
  private readonly tallies = new Map<string, Tally<Job>>();
  /** Photos that failed in earlier uploads and can still be tried again. */
  private failedBefore: Job[] = [];

  constructor(
    private readonly ports: UploadPorts<Job, Stored>,
    /** Called when the upload of a photo starts, and when it has succeeded or failed, after the counts have changed. */
    private readonly report: (job: Job, outcome?: Outcome<Stored>) => void,
    /** How many photos are sent at once. */
    private readonly requests = 3,
  ) {}

  /** Progress of each owner, including those who are done while others aren't. */
  get progress(): ReadonlyMap<string, UploadProgress> {
    const left = new Map<string, number>();
    for (const job of this.unsettled) {
      const owner = this.ports.ownerOf(job);
      left.set(owner, (left.get(owner) ?? 0) + 1);
    }
    return new Map(
      [...this.tallies].map(([owner, { done, failed }]) => {
        const finished = done + failed.length;
        return [owner, { total: finished + (left.get(owner) ?? 0), finished, failed: failed.length }];
      }),
    );
  }

  /** Photos that are neither uploaded nor failed. */
  get unsettled(): readonly Job[] {
    return [...this.active.map(({ job }) => job), ...this.waiting];
  }

  /**
   * `isMore`: the photos were chosen together with those added before, and are counted with them even if these are
   * already uploaded.
   */
  add(jobs: readonly Job[], isMore = false): void {
    const busy = new Set(this.unsettled.map((job) => this.ports.ownerOf(job)));
    const added = new Set(jobs.map((job) => this.ports.ownerOf(job)));
    for (const [owner, { failed }] of isMore ? [] : this.tallies) {
      if (busy.size && (busy.has(owner) || !added.has(owner))) continue;
      this.failedBefore.push(...failed);
      this.tallies.delete(owner);
    }
    for (const owner of added) if (!this.tallies.has(owner)) this.tallies.set(owner, { done: 0, failed: [] });
    this.waiting.push(...jobs);
    this.wake();
  }

  /** Tries failed photos again. */
  retry(wanted: (job: Job) => boolean): void {
    const jobs = [...this.failedBefore.filter(wanted), ...this.takeFailed(wanted)];
    this.failedBefore = this.failedBefore.filter((job) => !wanted(job));
    this.add(jobs);
  }

  /** Removes photos that the shop doesn't have yet, and returns them. */
  drop(wanted: (job: Job) => boolean): Job[] {
    const aborted = this.active.filter(({ job }) => wanted(job));
    for (const entry of aborted) entry.abort.abort();
    const gone = [
      ...this.failedBefore.filter(wanted),
      ...this.takeFailed(wanted),
      ...aborted.map(({ job }) => job),
      ...this.waiting.filter(wanted),
    ];
    const others = (job: Job) => !wanted(job);
    this.active = this.active.filter((entry) => !aborted.includes(entry));
    this.waiting = this.waiting.filter(others);
    this.failedBefore = this.failedBefore.filter(others);
    this.wake();
    return gone;
  }

  private takeFailed(wanted: (job: Job) => boolean): Job[] {
    return [...this.tallies.values()].flatMap((tally) => {
      const taken = tally.failed.filter(wanted);
      tally.failed = tally.failed.filter((job) => !wanted(job));
      return taken;
    });
  }

  /** Continues with all photos that can be sent. Safe to call at any time. */
  wake(): void {
    const { ports, waiting } = this;
    // Photos that wait for their customer don't hold up others.
    const going = this.active.filter(({ job }) => ports.mayStart(job)).length;
    // Prepared pictures take memory, so their number is limited, including those being sent.
    let room = 2 * this.requests - going;
    for (const isWanted of [(job: Job) => ports.isUrgent(job), () => true])
      for (let place = 0; room > 0 && place < waiting.length;) {
        if (isWanted(waiting[place]!) && ports.mayStart(waiting[place]!)) {
          room--;
          void this.prepare(waiting.splice(place, 1)[0]!);
        } else place++;
      }
    for (const entry of this.active) {
      if (this.active.filter(({ state }) => state === 'sending').length >= this.requests) return;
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
      this.tallyOf(entry.job).done++;
      this.settle(entry, { stored: reply });
    } else if (this.ports.mayStart(entry.job)) this.restOrFail(entry, reply);
    // The connection or the session was lost meanwhile, so the photo itself hasn't failed.
    else entry.state = 'ready';
    this.wake();
  }

  private restOrFail(entry: Entry<Job>, refusal: Refusal): void {
    // A lost answer doesn't count against the photo either: it is sent again for as long as the connection is down.
    const most = refusal.reason === 'unreachable' ? MAX_UPLOAD_ATTEMPTS - 1 : MAX_UPLOAD_ATTEMPTS;
    entry.attempts = Math.min(entry.attempts + 1, most);
    if (isDeterministicUploadFailure(refusal) || entry.attempts === MAX_UPLOAD_ATTEMPTS) {
      this.tallyOf(entry.job).failed.push(entry.job);
      return this.settle(entry, { refusal });
    }
    entry.state = 'resting';
    const restMs = computeUploadBackoffMs(entry.attempts, this.ports.random());
    this.ports.later(() => {
      entry.state = 'ready';
      this.wake();
    }, restMs);
  }

  private tallyOf(job: Job): Tally<Job> {
    return this.tallies.get(this.ports.ownerOf(job))!;
  }

  private settle(entry: Entry<Job>, outcome: Outcome<Stored>): void {
    this.active = this.active.filter((other) => other !== entry);
    this.report(entry.job, outcome);
  }
}
