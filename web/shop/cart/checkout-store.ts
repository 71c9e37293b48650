import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { roundToCents } from '#web/api/price';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { edition, EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import type { PaymentOutcome } from '#web/shop/payment/bill';
import { askTwice, patience } from '#web/shop/payment/card-attempts';
import { isLater, mayOwe, optionsForOrder, type PaymentOption } from '#web/shop/payment/payment-options';
import { Payments } from '#web/shop/payment/payments';
import { CartStore } from './cart-store';
import { DeliveryStore } from './delivery-store';
import { isUndecided } from './model/cart-line';
import { codesIn, couponLine } from './model/coupon';
import { orderedItem } from './model/ordered-item';
import { type AppliedCoupon, cartTotals } from './model/totals';

type Submission = Parameters<DataService['getOrderSubmit']>[0];

/** `changed`: the cart isn't what the customer saw, and has to be loaded again. `failed`: nothing happened. */
type OrderOutcome = 'placed' | 'changed' | 'failed';

/** Why the shop makes no order of the cart, by its codes. */
const problems: Readonly<Record<number, string>> = {
  6: 'web.order_submit_invalid_product_title',
  7: 'web.order_submit_db_transaction_error_title',
  9: 'web.cart_not_complete_title',
};

interface Coupon extends AppliedCoupon {
  readonly codes: readonly string[];
  readonly message: string;
}

/** Coupon, total and order. Whatever changes the cart or its way takes the coupon and the order's payment back. */
@Injectable()
export class CheckoutStore {
  private readonly shop = inject(DataService);
  private readonly cart = inject(CartStore);
  private readonly delivery = inject(DeliveryStore);
  private readonly payments = inject(Payments);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);

  private readonly cartNow = computed(() => JSON.stringify([this.cart.lines(), this.delivery.delivery()]));
  private readonly applied = linkedSignal<string, Coupon | null>({ source: this.cartNow, computation: () => null });
  readonly coupon = this.applied.asReadonly();
  /** What stands in the coupon fields. */
  readonly couponTexts = linkedSignal<string, readonly string[]>({ source: this.cartNow, computation: () => [''] });
  readonly couponProblem = linkedSignal({ source: this.cartNow, computation: () => '' });
  readonly isCheckingCoupon = signal(false);
  readonly hasUncheckedCoupon = computed(() => !this.coupon() && codesIn(this.couponTexts()).length > 0);

  readonly totals = computed(() => cartTotals(this.cart.lines(), this.delivery.delivery(), this.coupon() ?? undefined));
  /** A line without a paper has no price, so there is no total yet. */
  readonly hasTotal = computed(() => !this.cart.lines().some(isUndecided));

  private readonly request = computed<Omit<Submission, 'paymentType' | 'orderNumber'>>(() => {
    const totals = this.totals();
    const { isPickup, pickupShop, shipping, billing, delivery } = this.delivery;
    return {
      grosstotal: totals.toPay,
      paidAmount: totals.toPay,
      couponAmount: roundToCents(totals.couponDiscount - totals.postageDiscount),
      shippingDiscount: roundToCents(totals.pickupDiscount + totals.postageDiscount),
      shippingFee: totals.shipping,
      handlingFee: totals.handling,
      cartData: {
        items: this.cart
          .lines()
          .map((line, index) => orderedItem(line, this.coupon()?.discounts[index], totals.prices[index])),
      },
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

  /** Number of the order that was placed last, whatever has changed in the cart since. */
  readonly placedNumber = computed(() => this.order()?.number ?? '');

  /** What the customer has agreed to: terms and privacy, and the agreement of a later payment. Going back takes nothing away. */
  readonly consents = signal<readonly boolean[]>([false, false]);
  readonly agreed = signal('');

  /** The customer has gone through the cart as far as its payment page. */
  readonly isHandedOver = signal(false);

  private readonly settings = signal<ShopSettings | null>(null);
  private readonly credit = signal<{ availableCreditLimit: number; userOrderLength: number } | null>(null);
  /** The ways to pay this order. */
  readonly options = computed<readonly PaymentOption[]>(() => {
    const customer = {
      ...this.credit(),
      userType: this.customer.user()?.userType,
      amount: this.totals().toPay,
      hasSameAddresses: this.delivery.areSame(),
    };
    const order = {
      isPickup: this.delivery.isPickup(),
      mayOwe: mayOwe(customer),
      isOnPaymentPage: edition.hasPaymentPage,
    };
    return optionsForOrder(this.settings()?.paymentOptions ?? '', order);
  });
  /** The way to pay that the customer chose, as long as it is offered. */
  readonly option = linkedSignal<readonly PaymentOption[], PaymentOption | undefined>({
    source: this.options,
    computation: (options, before) => options.find((option) => option === before?.value) ?? options[0],
  });

  /** Asks how the order can be paid. Answers whether the shop said so. */
  async findOptions(): Promise<boolean> {
    if (this.settings()) return true;
    const [settings, credit] = await Promise.all([
      this.payments.settings(),
      this.customer.isSignedIn() ? this.shop.getUserCreditLimit() : null,
    ]);
    if (!settings.success || (credit && !credit.success && credit.reason !== 'refused')) return false;
    this.credit.set(credit?.success ? credit.data : null);
    this.settings.set(settings.data);
    return true;
  }

  /** Answers whether the shop takes the coupon; nothing where it hasn't said so. */
  async checkCoupon(codes = codesIn(this.couponTexts())): Promise<'taken' | 'refused' | undefined> {
    if (!codes.length || this.isCheckingCoupon() || this.coupon()) return undefined;
    this.isCheckingCoupon.set(true);
    const cart = this.cartNow();
    const { costs } = this.totals();
    try {
      const items = this.cart.lines().map((line, index) => couponLine(line, costs[index]!));
      const reply = await this.shop.checkCouponValidity({ couponvalue: codes.join(','), cartData: { items } });
      if (cart !== this.cartNow()) return undefined;
      this.couponTexts.set(this.cart.settings().takesSeveralCoupons ? codes : [codes.join(',')]);
      this.couponProblem.set(reply.success ? '' : problemOf(reply));
      if (!reply.success) return reply.reason === 'refused' ? 'refused' : undefined;
      const { applypromoproduct, applyon, cartData } = reply.data;
      const isOnListPrices = applypromoproduct === 'Yes' && applyon === 'List';
      this.applied.set({ codes, discounts: cartData.items, isOnListPrices, message: reply.message });
      return 'taken';
    } finally {
      this.isCheckingCoupon.set(false);
    }
  }

  removeCoupon(): void {
    this.applied.set(null);
    this.couponTexts.set(['']);
    this.couponProblem.set('');
  }

  /** Makes an order of the cart, or brings the open one up to date, and lets the customer pay it as chosen. */
  async placeOrder(): Promise<PaymentOutcome | 'changed'> {
    if (!(await this.delivery.ensureSaved())) return 'unpaid';
    if (!(await this.cart.isAsShown(patience()))) {
      this.toasts.error('web.cart_not_complete_title');
      return 'changed';
    }
    const { toPay } = this.totals();
    const outcome = await this.submit(toPay ? 'notselected' : 'NONE');
    if (outcome !== 'placed') return outcome === 'changed' ? 'changed' : 'unpaid';
    if (!toPay) return (await this.recordFree()) ? 'paid' : 'unpaid';
    const option = this.option();
    return option ? this.pay(option) : 'unpaid';
  }

  private async pay(option: PaymentOption): Promise<PaymentOutcome | 'changed'> {
    const orderNumber = this.orderNumber();
    const billing = this.delivery.billing();
    if (!orderNumber || !billing) return 'unpaid';
    if (isLater(option)) {
      const outcome = await this.submit(option === 'In-Shop' ? 'Shop' : option);
      if (outcome !== 'placed') return outcome === 'changed' ? 'changed' : 'unpaid';
      return (await this.payments.payLater(option, orderNumber)) ? 'agreed' : 'unpaid';
    }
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
    const orderNumber = this.placedNumber();
    const reply = await askTwice(() => this.shop.getOrderSubmit({ ...request, paymentType, orderNumber }));
    if (reply.success && reply.data.order) {
      this.order.set({ number: reply.data.order, request: JSON.stringify(request) });
      // However it is paid: if the last answer gets lost, the next visit finds out.
      this.payments.note({ orderNumber: reply.data.order });
      return 'placed';
    }
    const problem = reply.success ? undefined : problems[reply.code ?? 0];
    this.toasts.error(reply.message || problem || problemOf(reply));
    return reply.success || reply.reason === 'refused' ? 'changed' : 'failed';
  }

  /** A coupon has paid everything. */
  private async recordFree(): Promise<boolean> {
    const free = { paymentMethod: 'None', paymentStatus: 'paid', transID: 'none' } as const;
    const reply = await askTwice(() => this.shop.updatePaymentOrder({ ...free, orderCode: this.placedNumber() }));
    if (!reply.success) this.toasts.error(problemOf(reply));
    return reply.success;
  }
}
