import { DestroyRef, inject, linkedSignal, signal } from '@angular/core';

/**
 * Shows entries one after the other. `index` is the current one. Pauses while the pointer or the focus is on the
 * entries, and doesn't rotate for users who prefer reduced motion.
 */
export class Rotation {
  readonly index = signal(0);
  /** Entries that have been shown. They stay rendered. */
  readonly seen = linkedSignal<number, ReadonlySet<number>>({
    source: this.index,
    computation: (index, previous) => new Set([...(previous?.value ?? []), index]),
  });
  private timer?: ReturnType<typeof setInterval>;
  private count = 0;
  private everyMs = 0;
  private isHeld = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pause());
  }

  /**
   * Starts again with the given number of entries, which only rotate if there are at least two. With 0 seconds, only
   * the visitor changes them.
   */
  start(count: number, seconds = 5): void {
    this.count = count;
    this.everyMs = seconds * 1000;
    this.index.set(0);
    this.seen.set(new Set([0]));
    this.run();
  }

  show(index: number): void {
    this.index.set((index + this.count) % (this.count || 1));
    this.run();
  }

  pause(): void {
    this.isHeld = true;
    this.run();
  }

  resume(): void {
    this.isHeld = false;
    this.run();
  }

  /** Restarts the timer, so that every entry is shown for its full time. */
  private run(): void {
    clearInterval(this.timer);
    if (this.isHeld || this.count < 2 || !this.everyMs) return;
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    this.timer = setInterval(() => this.index.update((index) => (index + 1) % this.count), this.everyMs);
  }
}
