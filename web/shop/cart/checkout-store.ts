import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { CouponDiscount } from '#web/api/records/cart';
import { UserSessionService } from '#web/api/session/user-session-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import type { PaymentOutcome } from '#web/shop/payment/bill';
import { askTwice } from '#web/shop/payment/card-attempts';
import { isLater, mayOwe, optionsForOrder, type PaymentOption } from '#web/shop/payment/payment-options';
import { Payments } from '#web/shop/payment/payments';
import { CartStore } from './cart-store';
import { DeliveryStore } from './delivery-store';
import { codesIn, couponLine } from './model/coupon';
import { orderedItem } from './model/order-request';
import { cartTotals } from './model/totals';

type Submission = Parameters<DataService['getOrderSubmit']>[0];

/** `changed`: the cart isn't what the customer saw, and has to be loaded again. `failed`: nothing happened. */
export type OrderOutcome = 'placed' | 'changed' | 'failed';

interface Coupon {
  /** The cart for which it was checked. */
  readonly cart: string;
  readonly codes: readonly string[];
  readonly discounts: readonly CouponDiscount[];
  readonly message: string;
}

/** Coupon, total and order. Whatever changes the cart or its way takes the coupon and the order's payment back. */
@Injectable()
export class CheckoutStore {
  private readonly shop = inject(DataService);
  private readonly cart = inject(CartStore);
  private readonly delivery = inject(DeliveryStore);
  private readonly payments = inject(Payments);
  private readonly session = inject(UserSessionService);
  private readonly toasts = inject(Toasts);

  private readonly cartNow = computed(() => JSON.stringify([this.cart.lines(), this.delivery.delivery()]));
  private readonly checked = signal<Coupon | null>(null);
  readonly coupon = computed(() => (this.checked()?.cart === this.cartNow() ? this.checked() : null));
  /** What stands in the coupon fields. */
  readonly couponTexts = linkedSignal<string, readonly string[]>({ source: this.cartNow, computation: () => [''] });
  readonly couponProblem = linkedSignal({ source: this.cartNow, computation: () => '' });
  readonly isCheckingCoupon = signal(false);
  readonly hasUncheckedCoupon = computed(() => !this.coupon() && codesIn(this.couponTexts()).length > 0);

  readonly totals = computed(() =>
    cartTotals(this.cart.lines(), this.delivery.delivery(), this.coupon()?.discounts ?? []),
  );

  private readonly request = computed<Omit<Submission, 'paymentType' | 'orderNumber'>>(() => {
    const totals = this.totals();
    const { isPickup, pickupShop, shipping, billing, delivery } = this.delivery;
    return {
      grosstotal: totals.toPay,
      paidAmount: totals.toPay,
      couponAmount: totals.couponDiscount,
      shippingDiscount: totals.pickupDiscount,
      shippingFee: totals.shipping,
      handlingFee: totals.handling,
      cartData: { items: this.cart.lines().map((line, index) => orderedItem(line, this.coupon()?.discounts[index])) },
      shippingAddress: isPickup() ? '' : (shipping() ?? ''),
      billingAddress: billing()!,
      pickupAddress: (isPickup() && pickupShop()) || '',
      shippingType: isPickup() ? '' : delivery().shippingType,
      shippingCountryCode: delivery().country,
      couponCode: this.coupon()?.codes.join(',') ?? '',
      currency: EnvironmentConfig.currency,
    };
  });

  private readonly order = signal<{ number: string; request: string } | null>(null);
  /** Number of the order, as long as it is the one that the customer sees. */
  readonly orderNumber = computed(() => {
    const order = this.order();
    return order?.request === JSON.stringify(this.request()) ? order.number : '';
  });
  readonly options = signal<readonly PaymentOption[]>([]);
  private wasTried = false;

  async checkCoupon(codes = codesIn(this.couponTexts())): Promise<void> {
    if (!codes.length || this.isCheckingCoupon() || this.coupon()) return;
    this.isCheckingCoupon.set(true);
    const cart = this.cartNow();
    const { costs } = this.totals();
    try {
      const items = this.cart.lines().map((line, index) => couponLine(line, costs[index]!));
      const reply = await this.shop.checkCouponValidity({ couponvalue: codes.join(','), cartData: { items } });
      if (cart !== this.cartNow()) return;
      this.couponTexts.set(codes);
      this.couponProblem.set(reply.success ? '' : reply.message || 'web.network_status_message');
      if (reply.success)
        this.checked.set({ cart, codes, discounts: reply.data.cartData.items, message: reply.message });
    } finally {
      this.isCheckingCoupon.set(false);
    }
  }

  removeCoupon(): void {
    this.checked.set(null);
    this.couponTexts.set(['']);
    this.couponProblem.set('');
  }

  /** Makes an order of the cart, or brings the open one up to date, and finds out how it can be paid. */
  async placeOrder(): Promise<OrderOutcome> {
    if (!(await this.delivery.ensureSaved())) {
      this.toasts.error('web.network_status_message');
      return 'failed';
    }
    const { toPay } = this.totals();
    const [outcome, settings, credit] = await Promise.all([
      this.submit(toPay ? 'notselected' : 'NONE'),
      this.payments.settings(),
      this.session.isSignedIn() ? this.shop.getUserCreditLimit() : null,
    ]);
    if (outcome !== 'placed') return outcome;
    if (!toPay) return (await this.recordFree()) ? 'placed' : 'failed';
    if (!settings.success) {
      this.order.set(null);
      this.toasts.error(settings.message || 'web.network_status_message');
      return 'failed';
    }
    const isPickup = this.delivery.isPickup();
    const customer = {
      ...(credit?.success && credit.data),
      userType: this.session.user()?.userType,
      amount: toPay,
      hasSameAddresses: this.delivery.areSame(),
    };
    this.options.set(optionsForOrder(settings.data.paymentOptions, { isPickup, mayOwe: mayOwe(customer) }));
    return 'placed';
  }

  /** Lets the customer pay the order that was placed, now or later. */
  async pay(option: PaymentOption): Promise<PaymentOutcome | 'changed'> {
    const orderNumber = this.orderNumber();
    const billing = this.delivery.billing();
    if (!orderNumber || !billing) return 'unpaid';
    if (isLater(option)) {
      if (!(await this.payments.agreeToPayLater(option))) return 'unpaid';
      const outcome = await this.submit(option === 'In-Shop' ? 'Shop' : option);
      if (outcome !== 'placed') return outcome === 'changed' ? 'changed' : 'unpaid';
      return (await this.payments.payLater(option, orderNumber)) ? 'agreed' : 'unpaid';
    }
    // Another window may have changed the order since: it is brought up to date before the next attempt.
    if (this.wasTried) {
      const outcome = await this.submit('notselected');
      if (outcome !== 'placed') return outcome === 'changed' ? 'changed' : 'unpaid';
    }
    this.wasTried = true;
    return this.payments.pay(option, {
      orderNumber,
      amount: this.totals().toPay,
      currency: EnvironmentConfig.currency,
      countryCode: billing.selectedCountryCode,
      returnTo: pageRoute('CART_PREVIEW'),
      payer: billing,
    });
  }

  /** Sends the order. It keeps its number, so that a cart never has two. */
  private async submit(paymentType: Submission['paymentType']): Promise<OrderOutcome> {
    const request = this.request();
    const orderNumber = this.order()?.number ?? '';
    const reply = await askTwice(() => this.shop.getOrderSubmit({ ...request, paymentType, orderNumber }));
    if (reply.success && reply.data.order) {
      this.order.set({ number: reply.data.order, request: JSON.stringify(request) });
      return 'placed';
    }
    const message = reply.success ? '' : reply.message;
    this.toasts.error(message || 'web.network_status_message');
    return reply.success || reply.reason === 'refused' ? 'changed' : 'failed';
  }

  /** A coupon has paid everything. */
  private async recordFree(): Promise<boolean> {
    const free = { paymentMethod: 'None', paymentStatus: 'paid', transID: 'none' } as const;
    const reply = await askTwice(() => this.shop.updatePaymentOrder({ ...free, orderCode: this.order()!.number }));
    if (!reply.success) this.toasts.error(reply.message || 'web.network_status_message');
    return reply.success;
  }
}
