import type { LineDiscount } from './coupons';
import { sum } from './money';
import { type ShippingCost, totalShipping } from './shipping';

export interface OrderTotal {
  readonly products: number;
  readonly shipping: number;
  readonly handling: number;
  readonly couponDiscount: number;
  readonly pickupDiscount: number;
  readonly toPay: number;
}

/**
 * Total of an order in cents. `pickupPercent` is the percentage of the postage that the customer gets back from a
 * pickup shop. It can be combined with a coupon for products, but a coupon for postage or pages replaces it.
 */
export function orderTotal(
  prices: readonly number[],
  costs: readonly ShippingCost[],
  discounts: readonly LineDiscount[] = [],
  pickupPercent = 0,
): OrderTotal {
  const of = (name: keyof LineDiscount) => sum(discounts.map((discount) => discount[name]));
  const [product, page, postage] = [of('couponDiscount'), of('pageDiscount'), of('shippingDiscount')];
  const couponDiscount = !page ? product + postage + of('handlingDiscount') : product ? page + product + postage : page;
  const products = sum(prices);
  const { shipping, handling } = totalShipping(costs);
  const pickupDiscount = page || postage ? 0 : Math.round((shipping * pickupPercent) / 100);
  const toPay = Math.max(0, products + shipping + handling - couponDiscount - pickupDiscount);
  return { products, shipping, handling, couponDiscount, pickupDiscount, toPay };
}
