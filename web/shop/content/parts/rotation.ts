import { DestroyRef, inject, linkedSignal, signal } from '@angular/core';

/**
 * Shows entries one after the other: which one is `index`. Stands still while the pointer or the focus rests on it, and
 * for people who asked their system for less motion.
 */
export class Rotation {
  readonly index = signal(0);
  /** Entries that have been shown: they are drawn then, and stay. */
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

  /** Begins anew with this many entries; none or one don't turn. With 0 seconds only the visitor turns them. */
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

  /** Begins the time of an entry: every one gets all of it. */
  private run(): void {
    clearInterval(this.timer);
    if (this.isHeld || this.count < 2 || !this.everyMs) return;
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    this.timer = setInterval(() => this.index.update((index) => (index + 1) % this.count), this.everyMs);
  }
}
