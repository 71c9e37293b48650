/*
 * Fetches a captcha and counts down the 300 seconds for which it is usable. Picture and token sit
 * in one signal, so they change together. Both `load` and `clear` raise the counter `asked`, which
 * makes replies to earlier requests stale.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';

const validSeconds = 300;

/** The shop's captcha picture, and how long it is valid. */
@Injectable()
export class Captcha {
  private readonly shop = inject(DataService);
  private readonly shown = signal({ image: '', token: '' });
  private timer?: ReturnType<typeof setInterval>;
  private asked = 0;

  readonly image = computed(() => this.shown().image);
  readonly secondsLeft = signal(validSeconds);
  readonly isExpired = computed(() => this.secondsLeft() <= 0);
  readonly isLoading = signal(false);
  readonly hasFailed = signal(false);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.clear());
    retryWhenBack(this.hasFailed, () => this.load());
  }

  get token(): string {
    return this.shown().token;
  }

  async load(): Promise<void> {
    this.clear();
    // If `load` runs twice, the first call may hold 2 while `asked` is already 4, so its late
    // reply is dropped.
    const question = ++this.asked;
    this.isLoading.set(true);
    const reply = await this.shop.generateOrderCaptcha();
    if (question !== this.asked) return;
    this.isLoading.set(false);
    this.hasFailed.set(!reply.success);
    if (!reply.success) return;
    this.shown.set(reply.data);
    // Each tick measures against a fixed end, because browsers may delay timers in background tabs
    // and counting ticks would then run slow.
    const end = Date.now() + validSeconds * 1000;
    this.secondsLeft.set(validSeconds);
    this.timer = setInterval(() => {
      this.secondsLeft.set(Math.max(0, Math.ceil((end - Date.now()) / 1000)));
      if (this.isExpired()) clearInterval(this.timer);
    }, 1000);
  }

  clear(): void {
    // Ignores a reply that is still on its way.
    this.asked++;
    clearInterval(this.timer);
    this.shown.set({ image: '', token: '' });
  }
}
