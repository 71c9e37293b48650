/** The first change is safe soon; from then on the project is saved whenever the customer pauses. */
const FIRST_MS = 30_000;
const PAUSE_MS = 180_000;

interface Saving {
  /** Nothing has to be waited for. */
  mayStart(): boolean;
  /** Answers whether the project is stored now. */
  start(): Promise<boolean>;
}

/** When a project saves itself. A save that is due while it can't start waits until it can. */
export class Autosave {
  private timer?: ReturnType<typeof setTimeout>;
  private isFirst = true;
  private isDue = false;

  constructor(private readonly saving: Saving) {}

  /** The project has changed. Only the first save isn't put off by further changes. */
  changed(): void {
    if (this.timer && this.isFirst) return;
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.due(), this.isFirst ? FIRST_MS : PAUSE_MS);
  }

  /** Something is over that a save may have waited for. */
  resume(): void {
    if (!this.isDue || !this.saving.mayStart()) return;
    this.isDue = false;
    void this.saving.start().then((isStored) => isStored || this.changed());
  }

  /** Somebody has saved the project already, or it is closed. */
  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.isDue = false;
  }

  private due(): void {
    this.timer = undefined;
    this.isFirst = false;
    this.isDue = true;
    this.resume();
  }
}
