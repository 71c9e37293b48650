import { inject, Injectable, signal } from '@angular/core';
import { GlobalService } from '#web/core/global-service';
import { DataService } from '../data-service';
import { mendWhenBack } from '../mend-when-back';
import { SessionStore } from './session-store';

export interface AccountCounts {
  projects: number;
  sharedProjects: number;
  orders: number;
}

/** How much a customer has, as menus and badges show it: always what the shop answered last. */
@Injectable({ providedIn: 'root' })
export class Counts {
  private readonly shop = inject(DataService);
  private readonly store = inject(SessionStore);
  private readonly cartLength = inject(GlobalService).cartLength;
  private readonly ofAccount = signal<AccountCounts | null>(null);
  readonly countsGet$ = this.ofAccount.asReadonly();
  private cartQuestion = 0;
  private isMissing = false;
  /** The other windows of the same customer, whose number would stay the old one. */
  private readonly windows = new BroadcastChannel('cartLength');
  /** What another window has counted since the cart was loaded here. */
  private readonly toldBy = signal<number | null>(null);
  readonly cartElsewhere = this.toldBy.asReadonly();

  constructor() {
    mendWhenBack(
      () => this.isMissing,
      () => this.countCart(),
    );
    this.windows.onmessage = ({ data }: MessageEvent<number>) => {
      this.cartQuestion++;
      this.cartLength.set(data);
      this.toldBy.set(data);
    };
  }

  /** Asks how much is in the cart. An answer that a newer question overtook, or that failed, changes nothing. */
  async countCart(): Promise<void> {
    const question = ++this.cartQuestion;
    this.isMissing = false;
    if (!this.store.user()) return this.cartLength.set(0);
    const reply = await this.shop.getCartCount();
    if (question !== this.cartQuestion) return;
    this.isMissing = !reply.success;
    if (reply.success) this.show(reply.data.items);
  }

  /** The cart itself has just been loaded. */
  cartHas(items: number): void {
    this.cartQuestion++;
    this.isMissing = false;
    this.toldBy.set(null);
    this.show(items);
  }

  private show(items: number): void {
    if (items !== this.cartLength()) this.windows.postMessage(items);
    this.cartLength.set(items);
  }

  /** Asks for the projects and orders of the account. The last answer is shown until there is a new one. */
  async getPerUserCountsCached(): Promise<void> {
    const user = this.store.user();
    if (!user) return;
    const reply = await this.shop.getCounts({ userId: user.userId ?? '' });
    if (reply.success && this.store.user()?.auth === user.auth)
      this.ofAccount.set({
        projects: reply.projectCount,
        sharedProjects: reply.shareProjectCount,
        orders: reply.orderCount,
      });
  }

  /** Begins anew for another user: nothing of the former one's is shown, not even for a moment. */
  startAnew(): void {
    this.ofAccount.set(null);
    this.cartLength.set(0);
    void this.countCart();
  }
}
