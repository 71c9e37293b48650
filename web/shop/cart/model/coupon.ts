import { byOption, optionCodes } from '#web/api/options';
import { roundToCents } from '#web/api/price';
import type { CouponDiscount, CouponLine } from '#web/api/records/cart';
import type { CartLine } from './cart-line';
import { linePrice } from './line-price';
import { orderedItem } from './ordered-item';
import type { LineCosts } from './shipping';

/** The discounts of coupons and of pickup, summed over all lines. */
export interface Discounts {
  readonly coupon: number;
  /** The part of `coupon` that reduces the postage. */
  readonly postage: number;
  readonly pickup: number;
}

const sum = (items: readonly CouponDiscount[], field: Exclude<keyof CouponDiscount, 'productCode'>): number =>
  roundToCents(items.reduce((total, item) => total + Number(item[field] || 0), 0));

/**
 * Combines the discounts of coupons and of pickup. A coupon for products keeps the pickup discount, one for pages or
 * postage replaces it. A coupon that only pays for pages reduces nothing else.
 */
export function discountsOf(items: readonly CouponDiscount[], pickupDiscount: number): Discounts {
  const [product, page, shipping] = [
    sum(items, 'couponDiscount'),
    sum(items, 'pageDiscount'),
    sum(items, 'shippingDiscount'),
  ];
  const coupon = !page
    ? product + shipping + sum(items, 'handlingDiscount')
    : product
      ? page + product + shipping
      : page;
  return {
    coupon: roundToCents(coupon),
    postage: page && !product ? 0 : shipping,
    pickup: page || shipping ? 0 : pickupDiscount,
  };
}

/** Converts a line for checking coupons, with the prices at which it is ordered. */
export function couponLine(line: CartLine, costs: LineCosts): CouponLine {
  const { item, prices } = line;
  const { toPay, regular, envelope } = linePrice(line);
  const { projectPrice, projectAdditionalPagePrice } = orderedItem(line);
  return {
    albumCode: item.albumCode,
    quantity: item.quantity,
    productCode: item.productCode,
    projectPrice,
    projectAdditionalPagePrice,
    ...optionCodes(item),
    caseCode: item.caseCode,
    // The price of the project contains all options except the envelope.
    ...byOption('cartPrice', () => 0),
    envelopesPrice: envelope,
    casePrice: 0,
    total: toPay,
    totalPrints: item.totalPrints,
    ...costs,
    listPriceDate: prices.listPriceDate,
    // A lower price for many copies isn't a promotion.
    ...(!Array.isArray(prices.promoInfo) && toPay < regular && { promoPrice: regular }),
  };
}

/** Splits the customer's input at commas into codes. Removes whitespace and duplicates. */
export function codesIn(texts: readonly string[]): string[] {
  const codes = texts.join(',').replace(/\s/g, '').split(',').filter(Boolean);
  const capitals = codes.map((code) => code.toUpperCase());
  return codes.filter((code, index) => capitals.indexOf(code.toUpperCase()) === index);
}
