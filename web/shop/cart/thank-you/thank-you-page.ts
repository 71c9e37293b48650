/*
 * Confirms an order, refreshes the cart count and starts the work that follows a purchase. A
 * visitor without a session is sent to the start page before any of that work is set up. Otherwise
 * an effect follows the order number: it clears the kept choices if this order was the one under
 * way, and looks the order up for the message. The order found there also tells whether a transfer
 * is awaited, which changes the placement of the rating dialog that a timer brings in.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { Router } from '@angular/router';
import { awaitsTransfer } from '#web/account/orders/order-records';
import { DataService } from '#web/api/data-service';
import type { OrderListEntry } from '#web/api/records/orders';
import { Counts } from '#web/api/session/counts';
import { UserSessionService } from '#web/api/session/user-session-service';
import { startMeasuring } from '#web/core/analytics';
import { services } from '#web/core/edition/environment';
import { forgetOrderChoices, keptValue } from '#web/core/kept-values';
import type { CmsPage } from '#web/shop/content/pages/page';
import { orderUnderWay } from '#web/shop/payment/payment-return';
import { Payments } from '#web/shop/payment/payments';
import { linkCoupon } from '../link-coupon';
import { codesIn } from '../model/coupon';
import { OrderMessage } from './order-message';
import { RatingDialog } from './rating-dialog';

/** How long the customer reads before being asked for an opinion. */
const ratingDelayMs = 1000;

/** The page after every order, with the order number. */
@Component({
  selector: 'app-thankyou',
  imports: [OrderMessage, RatingDialog],
  template: `
    <app-order-message [page]="pageData()" [orderNo]="orderNo()" [order]="order()" />
    <div #offers class="offers"></div>
    @if (asksOpinion()) {
      <app-ratingmodal
        [class.is-below]="isToTransfer()"
        [orderNo]="orderNo()"
        [couponcode]="couponcode()"
        (closed)="asksOpinion.set(false)"
      />
    }
  `,
  styles: `
    app-thankyou .offers {
      max-width: 60rem;
      margin: 0 auto 2rem;
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThankYouPage {
  readonly pageData = input<CmsPage | null>(null);
  readonly orderNo = input.required<string>();
  readonly couponcode = input<string>();
  private readonly customer = inject(UserSessionService);
  private readonly shop = inject(DataService);
  private readonly payments = inject(Payments);
  /** The order, as soon as the shop lists it. */
  protected readonly order = signal<OrderListEntry | undefined>(undefined);
  /** Whether the page shows the bank account for a transfer, which the customer may want to copy. */
  protected readonly isToTransfer = computed(() => !!this.order() && awaitsTransfer(this.order()!));
  protected readonly asksOpinion = signal(false);
  private readonly offers = viewChild.required<ElementRef<HTMLElement>>('offers');

  constructor() {
    const router = inject(Router);
    // Runs before the session check, so the count is refreshed for visitors who are sent away too.
    void inject(Counts).countCart();
    if (!this.customer.user()) {
      void router.navigateByUrl('/');
      return;
    }
    void this.getUserDetails();
    // A required input can't be read in the constructor yet, because Angular sets it afterwards.
    // The effect runs once it is there, and again when the same page gets another order number.
    effect(() => {
      const orderNo = this.orderNo();
      // Customers also come back to the number of an earlier order, while they prepare the next one.
      if (orderNo === orderUnderWay()) this.closeOrder();
      // Signals that findOrder reads before its first await would otherwise become dependencies of
      // this effect and run it again.
      untracked(() => void this.findOrder(orderNo));
    });
    void startMeasuring();
    // The element for the offers exists only after rendering, and reading the required view child
    // earlier would throw.
    if (services.affiliate || services.offers) afterNextRender(() => void this.tellPartners());
    const timer = setTimeout(() => this.asksOpinion.set(true), ratingDelayMs);
    // Without this, the timer would still fire after the customer has left the page within the
    // first second.
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  /** Forgets what was kept for the order until it was placed. */
  private closeOrder(): void {
    this.payments.forget();
    // The coupon is read here, ahead of forgetOrderChoices, in case that call drops it. Without a
    // kept coupon, codesIn gets an empty text.
    linkCoupon.forget(codesIn([keptValue('acceptedCoupon') ?? '']));
    forgetOrderChoices();
  }

  private async findOrder(orderNo: string): Promise<void> {
    // Asks for one page of ten orders. If the number isn't among them, or the request fails, order
    // stays undefined and isToTransfer is false.
    const reply = await this.shop.myOrders({ page: 1, limit: 10, orderCount: 'No' });
    this.order.set(reply.success ? reply.data.find((order) => order.OrderNumber === orderNo) : undefined);
  }

  private async tellPartners(): Promise<void> {
    // Loaded on demand, so the code for partners is fetched only where affiliate or offers is
    // switched on.
    const { tellPartners } = await import('./order-services');
    await tellPartners(this.shop, this.orderNo(), this.couponcode() ?? '', this.offers().nativeElement);
  }

  /** Loads the guest's details, which the shop knows from the order. */
  private async getUserDetails(): Promise<void> {
    const user = this.customer.user();
    // Only a guest with an SSO_ID can be looked up; the session of other customers is left as it
    // is.
    if (user?.userType !== 'Guest' || !user.SSO_ID) return;
    const reply = await this.shop.getUserDetailBySessionId({ sessionId: user.SSO_ID });
    // The session may have changed during the request. Comparing auth keeps the details of one
    // guest from being written into the session of another.
    if (!reply.success || this.customer.user()?.auth !== user.auth) return;
    const { FirstName, LastName, Email, Username, isDesigner, userLoginKey, Newsletter, langCode } = reply.data;
    const { user_type: userType, isPassword } = reply.data;
    const known = { FirstName, LastName, Email, Username, isDesigner, userLoginKey, Newsletter, langCode };
    // The new auth comes from the reply itself, not from its data. Fields that aren't named here
    // are not passed on to the session.
    this.customer.patch({ ...known, userType, isPassword, auth: reply.auth });
  }
}
