import { inject, Injectable, signal } from '@angular/core';
import { GlobalService } from '#web/core/global-service';
import { DataService } from '../data-service';
import { retryWhenBack } from '../mend-when-back';
import { SessionStore } from './session-store';

export interface AccountCounts {
  projects: number;
  sharedProjects: number;
  orders: number;
}

/** The numbers of projects, orders and products in the cart, for menus and badges, as the shop returned them last. */
@Injectable({ providedIn: 'root' })
export class Counts {
  private readonly shop = inject(DataService);
  private readonly store = inject(SessionStore);
  private readonly cartLength = inject(GlobalService).cartLength;
  private readonly ofAccount = signal<AccountCounts | null>(null);
  readonly countsGet$ = this.ofAccount.asReadonly();
  private cartQuestion = 0;
  private isMissing = false;
  /** Tells the customer's other windows when the number of products in the cart changes. */
  private readonly windows = new BroadcastChannel('cartLength');
  /** The number that another window has reported since the cart was loaded here. */
  private readonly toldBy = signal<number | null>(null);
  readonly cartElsewhere = this.toldBy.asReadonly();

  constructor() {
    retryWhenBack(
      () => this.isMissing,
      () => this.countCart(),
    );
    this.windows.onmessage = ({ data }: MessageEvent<number>) => {
      this.cartQuestion++;
      this.cartLength.set(data);
      this.toldBy.set(data);
    };
  }

  /** Requests the number of products in the cart. Answers that failed or were overtaken are ignored. */
  async countCart(): Promise<void> {
    const question = ++this.cartQuestion;
    this.isMissing = false;
    if (!this.store.user()) return this.cartLength.set(0);
    const reply = await this.shop.getCartCount();
    if (question !== this.cartQuestion) return;
    this.isMissing = !reply.success;
    if (reply.success) this.show(reply.data.items);
  }

  /** Called with the number of products after the cart was loaded. */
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

  /** Requests the numbers of projects and orders. The last answer stays until there is a new one. */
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

  /** Resets all numbers for another user, so that those of the former user are never shown. */
  startAnew(): void {
    this.ofAccount.set(null);
    this.cartLength.set(0);
    void this.countCart();
  }
}
