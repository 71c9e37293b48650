import { roundToCents } from '#web/api/price';
import type { CouponDiscount } from '#web/api/records/cart';
import { type CartLine, isAvailable } from './cart-line';
import { discountsOf } from './coupon';
import { linePrice } from './line-price';
import { type LineCosts, shippingCosts, zoneOf } from './shipping';

/** Where the cart goes, and what the customer has for it. */
export interface Delivery {
  readonly country: string;
  readonly shippingType: string;
  /** Percent of the postage that a collection shop gives back. */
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
  readonly couponDiscount: number;
  readonly pickupDiscount: number;
  readonly toPay: number;
  /** Contained in the prices, by rate. */
  readonly taxes: readonly Tax[];
  /** Of each line. */
  readonly costs: readonly LineCosts[];
}

const sum = (amounts: readonly number[]): number => roundToCents(amounts.reduce((total, amount) => total + amount, 0));

/** What the cart costs. `coupon` has an entry for each line. */
export function cartTotals(
  lines: readonly CartLine[],
  { country, shippingType, pickupPercent }: Delivery,
  coupon: readonly CouponDiscount[] = [],
): Totals {
  const prices = lines.map((line) => (isAvailable(line) ? linePrice(line).toPay : 0));
  // An amount that the shop itself has put on a line.
  const extras = lines.map((line) => (isAvailable(line) ? Number(line.item.envelopesPrice) * line.item.quantity : 0));
  const costs = shippingCosts(lines, country, shippingType);
  const [products, shipping, handling] = [
    sum([...prices, ...extras]),
    sum(costs.map((cost) => cost.shipping)),
    sum(costs.map((cost) => cost.handling)),
  ];
  const discounts = discountsOf(coupon, roundToCents((shipping * pickupPercent) / 100));
  const toPay = Math.max(0, roundToCents(products + shipping + handling - discounts.coupon - discounts.pickup));

  const rates = lines.map((line) => Number(zoneOf(line, country, shippingType)?.productVat ?? 0));
  const taxOf = (rate: number) =>
    sum(
      prices.map((price, index) => {
        const discount = Number(coupon[index]?.couponDiscount || 0) + Number(coupon[index]?.pageDiscount || 0);
        return rates[index] === rate ? containedTax(price - discount, rate) : 0;
      }),
    );
  const lowest = Math.min(...rates);
  const postage = shipping - sum(coupon.map((each) => Number(each.shippingDiscount || 0)));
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
    couponDiscount: discounts.coupon,
    pickupDiscount: discounts.pickup,
  };
}

const containedTax = (gross: number, percent: number): number => roundToCents(gross - gross / (1 + percent / 100));
