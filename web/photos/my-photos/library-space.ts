/*
 * Fetches the customer's photo count and limit on request and publishes both together in one
 * signal.
 */
import { inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';

/** How many photos the customer has, and may have. */
@Injectable()
export class LibrarySpace {
  private readonly shop = inject(DataService);
  readonly count = signal<{ readonly used: number; readonly allowed: number } | undefined>(undefined);

  async ask(): Promise<void> {
    const reply = await this.shop.getuserPhotoCount();
    // A failed reply keeps the previous numbers, or undefined before the first success.
    if (reply.success) this.count.set({ used: reply.data.totalPhotoCount, allowed: reply.data.allowedPhotoCount });
  }
}
