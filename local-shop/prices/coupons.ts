import { sum } from './money';

/** A coupon as the catalogue has it. */
export interface Coupon {
  readonly kind: 'amount' | 'percent' | 'pages' | 'shipping' | 'refused';
  readonly value?: number;
  /** Value of goods from which an amount is taken off. */
  readonly from?: number;
  /** Only for products of this category. */
  readonly category?: string;
  /** "No": not for products that are reduced already. */
  readonly applypromoproduct?: 'Yes' | 'No';
  /** "List": it takes something off the list price, so the promotion doesn't count beside it. */
  readonly applyon?: 'List';
}

/** A cart line as coupons see it, in cents. */
export interface CouponLine {
  readonly category: string;
  readonly isReduced: boolean;
  readonly price: number;
  /** What up to so many extra pages cost. */
  readonly extraPages: (pages: number) => number;
  readonly shipping: number;
  readonly handling: number;
}

export interface LineDiscount {
  couponDiscount: number;
  pageDiscount: number;
  shippingDiscount: number;
  handlingDiscount: number;
}

const nothing = (): LineDiscount => ({ couponDiscount: 0, pageDiscount: 0, shippingDiscount: 0, handlingDiscount: 0 });

/** What the coupons take off each line, in cents, or nothing when one of them doesn't fit this cart. */
export function couponDiscounts(
  coupons: readonly Coupon[],
  lines: readonly CouponLine[],
): readonly LineDiscount[] | undefined {
  const discounts = lines.map(nothing);
  for (const coupon of coupons) {
    const given = lines.map((line) => discountOf(coupon, line));
    if (coupon.kind === 'amount') spread(coupon, lines, given);
    if (coupon.kind === 'refused' || !given.some((each) => sum(Object.values(each)) > 0)) return undefined;
    given.forEach((each, index) => {
      const [total, line] = [discounts[index]!, lines[index]!];
      total.couponDiscount = Math.min(line.price - total.pageDiscount, total.couponDiscount + each.couponDiscount);
      total.pageDiscount = Math.min(line.price - total.couponDiscount, total.pageDiscount + each.pageDiscount);
      total.shippingDiscount = Math.min(line.shipping, total.shippingDiscount + each.shippingDiscount);
      total.handlingDiscount = Math.min(line.handling, total.handlingDiscount + each.handlingDiscount);
    });
  }
  return discounts;
}

function discountOf(coupon: Coupon, line: CouponLine): LineDiscount {
  if (coupon.category && coupon.category !== line.category) return nothing();
  if (coupon.applypromoproduct === 'No' && line.isReduced) return nothing();
  const value = coupon.value ?? 0;
  const share = (amount: number) => Math.round((amount * value) / 100);
  switch (coupon.kind) {
    case 'pages':
      return { ...nothing(), pageDiscount: line.extraPages(value) };
    case 'shipping':
      return { ...nothing(), shippingDiscount: share(line.shipping) };
    case 'percent':
      // A share of the whole order includes its way to the customer, a share of some products doesn't.
      return coupon.category
        ? { ...nothing(), couponDiscount: share(line.price) }
        : {
            couponDiscount: share(line.price),
            pageDiscount: 0,
            shippingDiscount: share(line.shipping),
            handlingDiscount: share(line.handling),
          };
    default:
      return nothing();
  }
}

/** Takes a fixed amount off the lines in their order, as far as each one reaches. */
function spread(coupon: Coupon, lines: readonly CouponLine[], given: LineDiscount[]): void {
  if (sum(lines.map((line) => line.price)) < (coupon.from ?? 0) * 100) return;
  let left = (coupon.value ?? 0) * 100;
  lines.forEach((line, index) => {
    given[index]!.couponDiscount = Math.min(left, line.price);
    left -= given[index]!.couponDiscount;
  });
}
