/**
 * Time until the first change is saved. After that, the project is saved whenever the customer pauses for this long.
 */
const PAUSE_MS = 30_000;
/** Longest time until changes are saved while the customer works without a pause. */
const LONGEST_MS = 180_000;

interface Saving {
  /** Whether a save can start now. */
  mayStart(): boolean;
  /** Saves the project. Returns whether it was stored. */
  start(): Promise<boolean>;
}

/** Decides when a project is saved automatically. A save that is due but can't start yet is postponed. */
export class Autosave {
  private timer?: ReturnType<typeof setTimeout>;
  private isFirst = true;
  private isDue = false;
  /** Number of failed saves in a row. */
  private failures = 0;
  /** Time of the first change since the last save. */
  private changedAt?: number;

  constructor(private readonly saving: Saving) {}

  /** Schedules a save after a change. Further changes don't delay the first save or a retry. */
  changed(): void {
    if (this.timer && (this.isFirst || this.failures)) return;
    this.changedAt ??= Date.now();
    this.wait(Math.min(PAUSE_MS, this.changedAt + LONGEST_MS - Date.now()));
  }

  /** Starts a postponed save if nothing prevents it any more. */
  resume(): void {
    if (!this.isDue || !this.saving.mayStart()) return;
    this.isDue = false;
    this.changedAt = undefined;
    void this.saving.start().then((isStored) => {
      if (isStored) this.failures = 0;
      else this.wait(Math.min(PAUSE_MS * 2 ** this.failures++, LONGEST_MS));
    });
  }

  /** Cancels a pending save, because the project was already saved or is closed. */
  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.isDue = false;
    this.failures = 0;
    this.changedAt = undefined;
  }

  private wait(ms: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.due(), ms);
  }

  private due(): void {
    this.timer = undefined;
    this.isFirst = false;
    this.isDue = true;
    this.resume();
  }
}
