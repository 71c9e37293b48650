/** The first change is safe after this time; from then on the project is saved whenever the customer pauses as long. */
const PAUSE_MS = 30_000;
/** Whoever works on without a pause loses no more than this. */
const LONGEST_MS = 180_000;

interface Saving {
  /** Whether a save can begin: nothing has to be waited for. */
  mayStart(): boolean;
  /** Saves the project; answers whether it is stored now. */
  start(): Promise<boolean>;
}

/** When a project saves itself. A save that is due while it can't start waits until it can. */
export class Autosave {
  private timer?: ReturnType<typeof setTimeout>;
  private isFirst = true;
  private isDue = false;
  /** How often in a row the project couldn't be stored. */
  private failures = 0;
  /** Since when there are changes that no save has taken along. */
  private changedAt?: number;

  constructor(private readonly saving: Saving) {}

  /** The project has changed. Neither the first save nor another attempt is put off by further changes. */
  changed(): void {
    if (this.timer && (this.isFirst || this.failures)) return;
    this.changedAt ??= Date.now();
    this.wait(Math.min(PAUSE_MS, this.changedAt + LONGEST_MS - Date.now()));
  }

  /** Something is over that a save may have waited for. */
  resume(): void {
    if (!this.isDue || !this.saving.mayStart()) return;
    this.isDue = false;
    this.changedAt = undefined;
    void this.saving.start().then((isStored) => {
      if (isStored) this.failures = 0;
      else this.wait(Math.min(PAUSE_MS * 2 ** this.failures++, LONGEST_MS));
    });
  }

  /** Ends the wait for a save: somebody has saved the project already, or it is closed. */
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
