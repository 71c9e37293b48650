/*
 * Loads the orders of the signed-in customer page by page and shows them as cards below the amount
 * still owed. The signals orders and hasFailed together decide between the list, the failure page
 * and the placeholders. A change of the token empties both and loads afresh, while other reloads
 * keep the old list on screen until the new one is complete. The failure page receives getOrders
 * as a value, so it has to stay an arrow function that keeps its "this".
 */
import { ChangeDetectionStrategy, Component, effect, inject, signal, untracked } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { OrderListEntry } from '#web/api/records/orders';
import { UserSessionService } from '#web/api/session/user-session-service';
import { NoPage } from '#web/core/controls/no-page';
import { keptValue } from '#web/core/kept-values';
import { orderUnderWay, readReturn } from '#web/shop/payment/payment-return';
import { Payments } from '#web/shop/payment/payments';
import { Thanks } from '#web/shop/payment/thanks';
import { AccountPage } from '../account-page';
import { OrderCard } from './order-card';
import { viewOrder } from './order-detail-dialog';
import { OutstandingPayment } from './outstanding-payment';

/** The customer's orders, the newest first. */
@Component({
  selector: 'app-order',
  imports: [AccountPage, NoPage, OrderCard, OutstandingPayment, TranslatePipe],
  template: `
    <app-account-page heading="web.home_myorders">
      @if (orders(); as orders) {
        <app-outstanding-payment [orders]="orders" (ended)="$event ? thank() : getOrders()" />
        <div class="orders">
          @for (order of orders; track order.ID) {
            <app-order-card [order]="order" (opened)="viewOrder(order)" />
          } @empty {
            <div class="empty">
              <div class="empty-sheets"><i></i><i></i><i></i></div>
              {{ 'web.my_orders_no_orders_available' | translate }}
            </div>
          }
        </div>
      } @else if (hasFailed()) {
        <app-no-page [isShopSilent]="true" [again]="getOrders" />
      } @else {
        <div class="orders" aria-busy="true">
          @for (place of [1, 2, 3]; track place) {
            <div class="skel photo"></div>
          }
        </div>
      }
    </app-account-page>
  `,
  styles: `
    .orders {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(15.5rem, 1fr));
      gap: clamp(1.75rem, 3vw, 2.75rem) clamp(1.25rem, 2vw, 2rem);
    }
    .empty {
      grid-column: 1 / -1;
    }
    .skel.photo {
      aspect-ratio: 4/3;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdersPage {
  private readonly shop = inject(DataService);
  private readonly modals = inject(NgbModal);
  private readonly thanks = inject(Thanks);
  private readonly payments = inject(Payments);
  private readonly token = inject(UserSessionService).token;
  /** `null` until the orders are loaded. */
  protected readonly orders = signal<readonly OrderListEntry[] | null>(null);
  /**
   * Has a visible effect only while orders is null, because the template looks at orders first. A
   * failed reload therefore leaves the list in place.
   */
  protected readonly hasFailed = signal(false);

  constructor() {
    effect(() => {
      // Reading the token here makes the effect run again whenever the session changes, so one
      // customer's orders don't stay on screen for the next.
      const isHere = this.token() !== null;
      this.orders.set(null);
      this.hasFailed.set(false);
      if (isHere) untracked(() => void this.getOrders());
    });
    effect(() => {
      // getOrders reads the token before its first await. Without untracked, the token would
      // become a dependency of this effect too, and a new token could load the orders twice.
      if (this.thanks.timesOwedPaid()) untracked(() => void this.getOrders());
    });
    retryWhenBack(this.hasFailed, () => this.getOrders());
    // Runs once, and only if the customer is already signed in when the page is created. A later
    // sign-in loads the orders but doesn't come back to this step.
    if (this.token()) void this.finishPayment();
  }

  /** Completes a payment. The customer has returned from a bank's page, or had closed the page in the meantime. */
  private async finishPayment(): Promise<void> {
    const back = readReturn(location.hash);
    // After a return, any outcome but 'unpaid' counts as paid. Without one, isSettled is asked
    // only if a paymentType was kept, so an ordinary visit skips the question.
    const isPaid = back
      ? (await this.payments.finishReturn(back)).outcome !== 'unpaid'
      : keptValue('paymentType') !== null && (await this.payments.isSettled(orderUnderWay()));
    if (isPaid) await this.thank();
  }

  /**
   * Doesn't load the orders itself. A new value of timesOwedPaid does that, through the effect in
   * the constructor.
   */
  protected readonly thank = (): Promise<void> => this.thanks.confirmOutstandingPayment();

  /** Loads the orders, a hundred at a time as the shop returns them. The first ones are shown at once. */
  protected readonly getOrders = async (): Promise<void> => {
    // Remembered so that a reply arriving after the session has changed is dropped instead of
    // being shown to someone else.
    const token = this.token();
    // Keyed by ID, because an order placed between two requests can push an earlier one onto the
    // next page, where it would arrive a second time.
    const orders = new Map<string, OrderListEntry>();
    for (let page = 1, isWhole = false; !isWhole; page++) {
      const reply = await this.shop.myOrders({ page, limit: 100, orderCount: 'No' });
      if (token !== this.token()) return;
      this.hasFailed.set(!reply.success);
      if (!reply.success) return;
      const { size } = orders;
      for (const order of reply.data) orders.set(order.ID, order);
      // The second condition ends the loop when a page brings no new order, even if totalRecord is
      // never reached. With 250 orders, the map grows to 100, 200 and 250, and the third page is
      // the last.
      isWhole = orders.size >= reply.totalRecord || orders.size === size;
      // On the first load, this sets the list after page 1 and again when it is whole. A customer
      // without orders gets an empty array, which differs from null and so shows the empty message
      // rather than the placeholders.
      if (isWhole || !this.orders()) this.orders.set([...orders.values()]);
    }
  };

  protected async viewOrder(order: OrderListEntry): Promise<void> {
    // The bare name is the imported function, not this method. The orders are loaded again only if
    // it returns something truthy.
    if (await viewOrder(this.modals, order)) await this.getOrders();
  }
}
