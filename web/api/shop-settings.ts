import { inject, Injectable } from '@angular/core';
import { DataService } from './data-service';
import type { ShopSettings } from './records/shop';

/** Sales settings of this edition's shop. Requested once, and again after a failure. */
@Injectable({ providedIn: 'root' })
export class ShopSettingsStore {
  private readonly shop = inject(DataService);
  private loading?: Promise<ShopSettings | null>;

  load(): Promise<ShopSettings | null> {
    return (this.loading ??= this.ask());
  }

  private async ask(): Promise<ShopSettings | null> {
    const reply = await this.shop.getOemSettings();
    if (reply.success) return reply.data;
    this.loading = undefined;
    return null;
  }
}
