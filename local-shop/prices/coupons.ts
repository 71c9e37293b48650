import { sum } from './money';

/** Definition of a coupon. */
export interface Coupon {
  readonly kind: 'amount' | 'percent' | 'pages' | 'shipping' | 'refused';
  readonly value?: number;
  /** Minimum value of the goods, in euros, for a coupon with a fixed amount. */
  readonly from?: number;
  /** Only for products of this category. */
  readonly category?: string;
  /** "No": the coupon doesn't apply to products that are already reduced. */
  readonly applypromoproduct?: 'Yes' | 'No';
  /** "List": the discount is on the list price, so it can't be combined with a promotion. */
  readonly applyon?: 'List';
}

/** The data of a cart line that coupons need. Prices are in cents. */
export interface CouponLine {
  readonly category: string;
  readonly isReduced: boolean;
  readonly price: number;
  /** Price of the line's extra pages, for at most `pages` of them. */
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

/** Discounts of the coupons on each line, in cents. Undefined if one of the coupons doesn't apply to this cart. */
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
      // A percentage of the whole order includes postage and handling, a percentage of some products doesn't.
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

/** Deducts a fixed amount from the lines in their order, up to the price of each line. */
function spread(coupon: Coupon, lines: readonly CouponLine[], given: LineDiscount[]): void {
  if (sum(lines.map((line) => line.price)) < (coupon.from ?? 0) * 100) return;
  let left = (coupon.value ?? 0) * 100;
  lines.forEach((line, index) => {
    given[index]!.couponDiscount = Math.min(left, line.price);
    left -= given[index]!.couponDiscount;
  });
}
