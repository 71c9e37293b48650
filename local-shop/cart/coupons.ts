/*
 * Tells the page what coupon codes are worth for the current cart. It matches the lines that the
 * page sent to the stored ones and gives these, with the page's shipping and handling costs, to
 * `discountsFor`. `lines`, `costs` and `discounts` share one order, so an index means the same
 * line in each.
 */
import type { Area } from '../area';
import { Refusal } from '../fields';
import { couponsFor, discountsFor } from '../orders/quote';
import { cents, sum } from '../prices/money';
import { cartOf } from './priced-line';

export const coupons: Area = {
  /**
   * Returns the discount on each line, in the order in which the page sent the lines. Submitting the order calculates
   * the discounts again.
   */
  'cart/checkcoupon': {
    token: 'user',
    handle({ data, user, language }, shop) {
      const codes = data.codes('couponvalue');
      if (!codes.length) throw new Refusal('couponUnknown');
      // With several coupons, the texts are joined and the values added up, but the type and the
      // two `apply` fields come from the first one.
      const found = couponsFor(codes, language, user.oemCode);
      const sent = data.record('cartData').list('items');
      const cart = cartOf(shop, user, language);
      const lines = sent.map((item) => {
        const albumCode = item.text('albumCode');
        const index = cart.findIndex((line) => line.line.albumCode === albumCode);
        if (index < 0) throw new Refusal('cartChanged');
        // Takes the line out of the list, so that two entries with the same `albumCode` match two
        // different lines. If the cart has only two, a third entry is refused.
        return cart.splice(index, 1)[0]!;
      });
      const costs = sent.map((item) => ({
        shipping: cents(item.number('shipping', 0)),
        handling: cents(item.number('handling', 0)),
      }));
      const discounts = discountsFor(codes, lines, costs, language, user.oemCode);
      return {
        message: found.map((coupon) => coupon.text).join(' '),
        data: {
          couponvalue: sum(found.map((coupon) => coupon.value ?? 0)),
          coupontype: found[0]!.kind,
          applypromoproduct: found[0]!.applypromoproduct ?? 'Yes',
          applyon: found[0]!.applyon ?? '',
          cartData: {
            items: discounts.map((discount, index) => ({
              productCode: lines[index]!.productCode,
              couponDiscount: discount.couponDiscount / 100,
              pageDiscount: discount.pageDiscount / 100,
              shippingDiscount: discount.shippingDiscount / 100,
              handlingDiscount: discount.handlingDiscount / 100,
            })),
          },
        },
      };
    },
  },
};
