import { DestroyRef, inject, signal } from '@angular/core';

const everyMs = 5000;

/**
 * Shows entries one after the other: which one is `index`. Stands still while the pointer or the focus rests on it, and
 * for people who asked their system for less motion.
 */
export class Rotation {
  readonly index = signal(0);
  private timer?: ReturnType<typeof setInterval>;
  private count = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pause());
  }

  /** Begins anew with this many entries; none or one don't turn. */
  start(count: number): void {
    this.count = count;
    this.index.set(0);
    this.resume();
  }

  show(index: number): void {
    this.index.set((index + this.count) % (this.count || 1));
    this.resume();
  }

  pause(): void {
    clearInterval(this.timer);
  }

  resume(): void {
    this.pause();
    if (this.count < 2 || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    this.timer = setInterval(() => this.index.update((index) => (index + 1) % this.count), everyMs);
  }
}
