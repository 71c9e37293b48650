import { roundToCents } from '#web/api/price';
import type { CouponDiscount } from '#web/api/records/cart';
import { type CartLine, isAvailable, isUndecided } from './cart-line';
import { discountsOf } from './coupon';
import { linePrice } from './line-price';
import { type LineCosts, shippingCosts, zoneOf } from './shipping';

/** The delivery settings that affect the total. */
export interface CartDelivery {
  readonly country: string;
  readonly shippingType: string;
  /** Discount on the postage for pickup, in percent. */
  readonly pickupPercent: number;
}

export interface Tax {
  readonly kind: 'product' | 'shipping';
  /** Percent. */
  readonly rate: number;
  readonly amount: number;
}

export interface Totals {
  readonly products: number;
  readonly shipping: number;
  readonly handling: number;
  /** Promotion discounts that are lost because the coupon applies to the list prices. */
  readonly lostPromotion: number;
  readonly couponDiscount: number;
  /** The part of `couponDiscount` that reduces the postage. */
  readonly postageDiscount: number;
  readonly pickupDiscount: number;
  readonly toPay: number;
  /** Taxes included in the prices, by rate. */
  readonly taxes: readonly Tax[];
  /** Shipping and handling costs of each line. */
  readonly costs: readonly LineCosts[];
  /** The price charged for each line. It is the regular one if a coupon replaces the promotion. */
  readonly prices: readonly number[];
}

const sum = (amounts: readonly number[]): number => roundToCents(amounts.reduce((total, amount) => total + amount, 0));

/** The discounts of a coupon for each line. */
export interface AppliedCoupon {
  readonly discounts: readonly CouponDiscount[];
  /** Whether the coupon replaces the promotions of the lines that it reduces. */
  readonly isOnListPrices?: boolean;
}

/** Calculates the totals of the cart. Lines that can't be ordered as they are don't have a price yet. */
export function cartTotals(
  lines: readonly CartLine[],
  { country, shippingType, pickupPercent }: CartDelivery,
  { discounts: coupon, isOnListPrices = false }: AppliedCoupon = { discounts: [] },
): Totals {
  const isCounted = (line: CartLine) => isAvailable(line) && !isUndecided(line);
  const shown = lines.map((line) => (isCounted(line) ? linePrice(line).toPay : 0));
  const saved = lines.map(
    (_, index) => Number(coupon[index]?.couponDiscount || 0) + Number(coupon[index]?.pageDiscount || 0),
  );
  const prices = lines.map((line, index) => {
    const isReduced = !Array.isArray(line.prices.promoInfo);
    return isOnListPrices && isReduced && saved[index]! > 0 && shown[index] ? linePrice(line).regular : shown[index]!;
  });
  const costs = shippingCosts(lines, country, shippingType);
  const [products, shipping, handling] = [
    sum(shown),
    sum(costs.map((cost) => cost.shipping)),
    sum(costs.map((cost) => cost.handling)),
  ];
  const discounts = discountsOf(coupon, roundToCents((shipping * pickupPercent) / 100));
  const lostPromotion = roundToCents(sum(prices) - sum(shown));
  const full = products + lostPromotion + shipping + handling;
  const toPay = Math.max(0, roundToCents(full - discounts.coupon - discounts.pickup));

  const rates = lines.map((line) => Number(zoneOf(line, country, shippingType)?.productVat ?? 0));
  const packing = handling - sum(coupon.map((each) => Number(each.handlingDiscount || 0)));
  // Packaging is taxed like the most expensive line, which it protects.
  const dearest = prices.indexOf(Math.max(...prices));
  const taxed = prices.map((price, index) => price - saved[index]! + (index === dearest ? packing : 0));
  const taxOf = (rate: number) => containedTax(sum(taxed.filter((_, index) => rates[index] === rate)), rate);
  const lowest = Math.min(...rates);
  const postage = shipping - discounts.pickup - sum(coupon.map((each) => Number(each.shippingDiscount || 0)));
  const taxes: Tax[] = [...new Set(rates)]
    .toSorted((one, other) => one - other)
    .map((rate) => ({ kind: 'product', rate, amount: taxOf(rate) }));
  if (lines.length) taxes.push({ kind: 'shipping', rate: lowest, amount: containedTax(postage, lowest) });
  return {
    products,
    shipping,
    handling,
    toPay,
    taxes,
    costs,
    prices,
    lostPromotion,
    couponDiscount: discounts.coupon,
    postageDiscount: discounts.postage,
    pickupDiscount: discounts.pickup,
  };
}

/**
 * Returns the tax included in a gross amount. Rounds only once, because rounding to tenths first is sometimes a cent
 * too high.
 */
function containedTax(gross: number, percent: number): number {
  const cents = Math.round(gross * 100);
  return Math.round(cents - cents / (1 + percent / 100)) / 100;
}
