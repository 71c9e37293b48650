import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { roundToCents } from '#web/api/price';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { edition, EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { keepValue } from '#web/core/kept-values';
import { Toasts } from '#web/core/toasts';
import type { PaymentOutcome } from '#web/shop/payment/bill';
import { askTwice, requestTimeout } from '#web/shop/payment/card-attempts';
import { isLater, mayOwe, optionsForOrder, type PaymentOption } from '#web/shop/payment/payment-options';
import { Payments } from '#web/shop/payment/payments';
import { CartStore } from './cart-store';
import { DeliveryStore } from './delivery-store';
import { isUndecided } from './model/cart-line';
import { codesIn, couponLine } from './model/coupon';
import { orderedItem } from './model/ordered-item';
import { type AppliedCoupon, cartTotals } from './model/totals';

type Submission = Parameters<DataService['getOrderSubmit']>[0];

/** `changed`: the cart differs from what the customer saw and has to be reloaded. `failed`: no order was placed. */
type OrderOutcome = 'placed' | 'changed' | 'failed';

/** Text keys for the reasons why the shop refuses an order, by its error codes. */
const problems: Readonly<Record<number, string>> = {
  6: 'web.order_submit_invalid_product_title',
  7: 'web.order_submit_db_transaction_error_title',
  9: 'web.cart_not_complete_title',
};

interface Coupon extends AppliedCoupon {
  /** The cart for which the shop has accepted the coupon. */
  readonly cart: string;
  readonly codes: readonly string[];
  readonly message: string;
}

/**
 * Coupon, totals and order. After changes of the cart or its delivery, the coupon has to be checked and the order has
 * to be submitted again.
 */
@Injectable()
export class CheckoutStore {
  private readonly shop = inject(DataService);
  private readonly cart = inject(CartStore);
  private readonly delivery = inject(DeliveryStore);
  private readonly payments = inject(Payments);
  private readonly customer = inject(UserSessionService);
  private readonly toasts = inject(Toasts);

  private readonly cartNow = computed(() => JSON.stringify([this.cart.lines(), this.delivery.delivery()]));
  private readonly accepted = signal<Coupon | null>(null);
  private readonly isUpToDate = computed(() => this.accepted()?.cart === this.cartNow());
  readonly coupon = computed(() => (this.isUpToDate() ? this.accepted() : null));
  /** Codes that the shop accepted before the cart changed. */
  readonly outdatedCodes = computed(() => (this.isUpToDate() ? [] : (this.accepted()?.codes ?? [])));
  /** Codes that have been removed. `couponProblem` is the reason. */
  readonly removedCodes = signal('');
  /** The contents of the coupon fields. */
  readonly couponTexts = signal<readonly string[]>(['']);
  readonly couponProblem = linkedSignal({ source: this.cartNow, computation: () => '' });
  readonly isCheckingCoupon = signal(false);
  readonly hasUncheckedCoupon = computed(() => !this.coupon() && codesIn(this.couponTexts()).length > 0);

  readonly totals = computed(() => cartTotals(this.cart.lines(), this.delivery.delivery(), this.coupon() ?? undefined));
  /** False while a line has no paper and therefore no price. */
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
  /** Number of the placed order. Empty if the customer has changed anything since. */
  readonly orderNumber = computed(() => {
    const order = this.order();
    return order?.request === JSON.stringify(this.request()) ? order.number : '';
  });

  /** Number of the last placed order, even if the cart has changed since. */
  readonly placedNumber = computed(() => this.order()?.number ?? '');

  /**
   * Consent to the terms and the privacy policy, and in `agreed` to the conditions of a later payment. Kept when the
   * customer goes back a step.
   */
  readonly consents = signal<readonly boolean[]>([false, false]);
  readonly agreed = signal('');

  /** Whether the customer has completed all steps before the payment page. */
  readonly isHandedOver = signal(false);

  private readonly settings = signal<ShopSettings | null>(null);
  private readonly credit = signal<{ availableCreditLimit: number; userOrderLength: number } | null>(null);
  /** The payment options for this order. */
  readonly options = computed<readonly PaymentOption[]>(() => {
    const customer = {
      ...this.credit(),
      userType: this.customer.user()?.userType,
      amount: this.totals().toPay,
      hasSameAddresses: this.delivery.isSamePlace(),
    };
    const order = {
      isPickup: this.delivery.isPickup(),
      mayOwe: mayOwe(customer),
      isOnPaymentPage: edition.hasPaymentPage,
    };
    return optionsForOrder(this.settings()?.paymentOptions ?? '', order);
  });
  /** The chosen payment option, as long as it is available. Otherwise the first one. */
  readonly option = linkedSignal<readonly PaymentOption[], PaymentOption | undefined>({
    source: this.options,
    computation: (options, before) => options.find((option) => option === before?.value) ?? options[0],
  });

  /** Loads the payment settings. Returns whether the shop answered. */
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

  /**
   * Checks coupons and applies their discounts, unless they don't make the order cheaper. Returns `undefined` if the
   * shop didn't answer or the cart has changed.
   */
  async checkCoupon(codes = codesIn(this.couponTexts())): Promise<'taken' | 'refused' | 'useless' | undefined> {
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
      const coupon = { cart, codes, discounts: cartData.items, isOnListPrices, message: reply.message };
      const [lines, delivery] = [this.cart.lines(), this.delivery.delivery()];
      if (cartTotals(lines, delivery, coupon).toPay >= cartTotals(lines, delivery).toPay) {
        this.couponProblem.set('web.checkout_coupon_useless');
        return 'useless';
      }
      this.accept(coupon);
      this.removedCodes.set('');
      return 'taken';
    } finally {
      this.isCheckingCoupon.set(false);
    }
  }

  /**
   * Checks coupons that the customer doesn't type now. If they are worth nothing any more, the customer sees the codes
   * with the reason, and can still order. If several are checked one after the other, the first reason stays.
   */
  async checkKnownCoupon(codes: string[]): Promise<'taken' | 'refused' | 'useless' | undefined> {
    const firstProblem = this.removedCodes() && this.couponProblem();
    const answer = await this.checkCoupon(codes);
    if (!answer || answer === 'taken') return answer;
    this.accept(null);
    this.couponTexts.set(['']);
    if (firstProblem) this.couponProblem.set(firstProblem);
    else this.removedCodes.set(codes.join(', '));
    return answer;
  }

  /** Uses a coupon for the order, or none. The codes are kept, because the bank's page ends this one. */
  private accept(coupon: Coupon | null): void {
    this.accepted.set(coupon);
    keepValue('acceptedCoupon', coupon && coupon.codes.join(','));
  }

  removeCoupon(): void {
    this.accept(null);
    this.removedCodes.set('');
    this.couponTexts.set(['']);
    this.couponProblem.set('');
  }

  /** Places the order, or updates the one that is already open, and starts the chosen payment. */
  async placeOrder(): Promise<PaymentOutcome | 'changed'> {
    if (!(await this.delivery.ensureSaved())) return 'unpaid';
    if (!(await this.cart.isAsShown(requestTimeout))) return 'changed';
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

  /** Submits the order. Reuses the number of an open order, so that a cart never leads to two. */
  private async submit(paymentType: Submission['paymentType']): Promise<OrderOutcome> {
    const request = this.request();
    const orderNumber = this.placedNumber();
    const reply = await askTwice(() => this.shop.getOrderSubmit({ ...request, paymentType, orderNumber }));
    if (reply.success && reply.data.order) {
      this.order.set({ number: reply.data.order, request: JSON.stringify(request) });
      // Remembers the order, whatever the payment option. If the last reply gets lost, the next visit finds out how the
      // payment ended.
      this.payments.note({ orderNumber: reply.data.order });
      return 'placed';
    }
    const problem = reply.success ? undefined : problems[reply.code ?? 0];
    this.toasts.error(reply.message || problem || problemOf(reply));
    const isRefused = reply.success || reply.reason === 'refused';
    return isRefused && !(await this.hasLostCoupon()) ? 'changed' : 'failed';
  }

  /** Whether the order was refused because its coupon is no longer valid. Removes the coupon in that case. */
  private async hasLostCoupon(): Promise<boolean> {
    const codes = this.coupon()?.codes;
    if (!codes) return false;
    this.accept(null);
    const answer = await this.checkKnownCoupon([...codes]);
    return answer === 'refused' || answer === 'useless';
  }

  /** Records an order that coupons have paid in full. */
  private async recordFree(): Promise<boolean> {
    const free = { paymentMethod: 'None', paymentStatus: 'paid', transID: 'none' } as const;
    const reply = await askTwice(() => this.shop.updatePaymentOrder({ ...free, orderCode: this.placedNumber() }));
    if (!reply.success) this.toasts.error(problemOf(reply));
    return reply.success;
  }
}
