import type { PricedLine } from '../cart/priced-line';
import { say } from '../catalogue/words';
import { Refusal } from '../fields';
import { couponCodes } from '../prices/coupon-codes';
import { type Coupon, couponDiscounts, type LineDiscount } from '../prices/coupons';
import { localPrice, writtenPrice } from '../prices/local-price';
import { containedTax, sum } from '../prices/money';
import { type OrderTotal, orderTotal } from '../prices/order-total';
import { type ShippingCost, shippingCosts, zoneFor } from '../prices/shipping';
import { message } from '../store/texts';

export interface Delivery {
  readonly country: string;
  readonly shippingType: string;
  /** Percentage of the postage that the customer gets back from the pickup shop. */
  readonly pickupPercent: number;
}

/** Calculates the price of the cart with this delivery and these coupons, in cents and including tax. */
export function quote(
  lines: readonly PricedLine[],
  delivery: Delivery,
  codes: readonly string[],
  language: string,
  oemCode: string,
): OrderTotal & { readonly tax: number; readonly prices: readonly number[] } {
  const { country, shippingType, pickupPercent } = delivery;
  const costs = shippingCosts(lines, country, shippingType);
  if (!costs) throw new Refusal('notSentThere');
  const discounts = codes.length ? discountsFor(codes, lines, costs, language, oemCode) : [];
  const isOnListPrices = couponsFor(codes, language, oemCode).some((coupon) => coupon.applyon === 'List');
  const prices = lines.map(({ price, listPrice }, index) => {
    const hasCoupon = discounts.length > 0 && discounts[index]!.couponDiscount + discounts[index]!.pageDiscount > 0;
    return isOnListPrices && hasCoupon ? listPrice : price;
  });
  const total = orderTotal(prices, costs, discounts, pickupPercent);
  const rates = lines.map((line) => Number(zoneFor(line.record, country, shippingType)?.productVat ?? 0));
  const packing = total.handling - sum(discounts.map((each) => each.handlingDiscount));
  // Packing is taxed like the most expensive line, which it protects.
  const dearest = prices.indexOf(Math.max(...prices));
  const paid = prices.map((price, index) => {
    const { couponDiscount = 0, pageDiscount = 0 } = discounts[index] ?? {};
    return price - couponDiscount - pageDiscount + (index === dearest ? packing : 0);
  });
  // Rounded once per tax rate, because the rounded taxes of single lines could add up to a cent more or less.
  const goods = [...new Set(rates)].map((rate) =>
    containedTax(sum(paid.filter((_, index) => rates[index] === rate)), rate),
  );
  const postage = total.shipping - total.pickupDiscount - sum(discounts.map((each) => each.shippingDiscount));
  return { ...total, prices, tax: sum(goods) + containedTax(postage, Math.min(...rates)) };
}

/** Discounts of the coupons on each line. Throws a refusal with the reason if a coupon doesn't apply. */
export function discountsFor(
  codes: readonly string[],
  lines: readonly PricedLine[],
  costs: readonly ShippingCost[],
  language: string,
  oemCode: string,
): readonly LineDiscount[] {
  const coupons = couponsFor(codes, language, oemCode);
  const discounts = couponDiscounts(
    coupons,
    lines.map((line, index) => ({
      category: line.product.category,
      isReduced: line.isReduced,
      price: line.price,
      extraPages: line.extraPages,
      ...costs[index]!,
    })),
  );
  if (!discounts) throw new Refusal(reasonAgainst(coupons[0]!, lines, language, oemCode));
  return discounts;
}

/** Message about a coupon that doesn't apply, which tells the customer what to do about it. */
function reasonAgainst(coupon: Coupon, lines: readonly PricedLine[], language: string, oemCode: string): string {
  const goods = sum(lines.map((line) => line.price));
  if (coupon.from && goods < coupon.from * 100)
    return message(language, 'couponFrom', writtenPrice(coupon.from, oemCode));
  const fits = lines.filter((line) => !coupon.category || line.product.category === coupon.category);
  const isOnlyReduced = coupon.applypromoproduct === 'No' && fits.length > 0 && fits.every((line) => line.isReduced);
  return isOnlyReduced ? 'couponReduced' : 'couponUnfit';
}

/**
 * Finds the coupons for the codes. Each order accepts one coupon, which counts once even if it is entered repeatedly.
 */
export function couponsFor(
  codes: readonly string[],
  language: string,
  oemCode: string,
): ReturnType<typeof couponFor>[] {
  const known = new Set(codes.map((code) => code.toUpperCase()));
  if (known.size > 1) throw new Refusal('couponOnly');
  return [...known].map((code) => couponFor(code, language, oemCode));
}

function couponFor(code: string, language: string, oemCode: string): Coupon & { readonly text: string } {
  const known = code.toUpperCase();
  if (!Object.hasOwn(couponCodes, known)) throw new Refusal('couponUnknown');
  const coupon = couponCodes[known]!;
  const words = say(coupon.message, language);
  if (coupon.kind === 'refused') throw new Refusal(words);
  if (coupon.kind !== 'amount') return { ...coupon, text: words };
  const value = localPrice(coupon.value ?? 0, oemCode);
  const text = words.replace('{value}', writtenPrice(value, oemCode));
  return { ...coupon, value, from: localPrice(coupon.from ?? 0, oemCode), text };
}
