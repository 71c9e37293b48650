import { byName, code, given, listOf, maybe, number, oneOf, record, text, yesNo } from '../fields';
import { application, asPhone, lang, oem, post, read } from '../operation';
import { byOption, type OptionCode, type OptionKind, productOptions } from '../options';
import type { AddressDetail } from '../records/account';
import { cartItem, couponDiscount, pickupLocation } from '../records/cart';
import type { CouponLine, EditorCartItem, OrderedItem, PickupLocation } from '../records/cart';
import type { ReorderCartItem } from '../records/orders';

/** Next to the change of a line, requests repeat the codes of its options under different names. */
const cartLine = {
  top: {
    oemCode: oem,
    productCode: maybe(''),
    ...byOption('changed', () => maybe('')),
    caseCode: maybe(''),
    langCode: lang,
  },
} as const;

/** Delivery dates of a line after a change. */
const newDates = record({
  productionTimeDays: number,
  normalDeliveryDays: number,
  xmas_order_deadline: text,
  shippingDaysOffset: number,
});
export type NewDates = typeof newDates.value;

export const cart = {
  getCartCount: read('cart/itemcount', 'user', {}).answers({ data: record({ items: number }) }),

  /** A refusal is a failure, not an empty cart. */
  loadCart: read('cart/load', 'user', { langCode: lang, oemCode: oem }).answers({
    data: record({
      couponDisabled: yesNo,
      displayTaxinfo: yesNo,
      /** "Yes": several coupons at once. */
      multyCoupon: yesNo,
      cartData: record({ items: listOf(cartItem) }),
    }),
  }),

  /** The shop prices the lines itself; an empty option code takes the product's default. */
  addToCart: post(
    'cart/add',
    'user-or-default',
    { cartData: given<{ readonly items: readonly (EditorCartItem | ReorderCartItem)[] }>() },
    asPhone,
  ).answers(),

  /** Changes the quantity of a line, or whether its photos are enhanced. */
  updateCartItems: post(
    'cart/updateitems',
    'user',
    ({ cartId, isOptimize, Quantity }: LineChange) => [isOptimize ? { cartId, isOptimize } : { cartId, Quantity }],
    cartLine,
  ).answers({ data: maybe(newDates) }),

  /** Changes the options of a line. */
  updateProductItems: post(
    'cart/updateitems',
    'user',
    ({ cartId, caseCode, ...codes }: LineOptions) => [
      { cartId, caseCode, ...byOption('code', (kind) => codes[productOptions[kind].changed]) },
    ],
    cartLine,
  ).answers({ data: maybe(newDates) }),

  deleteMycart: post('cart/deleteitem', 'user', { cartId: number }).answers(),

  /** Lists by shipping type, with one entry per line. */
  getdeliveryDates: read('cart/deliverydates', 'user', {
    cartItem: given<readonly Record<'productCode' | 'caseCode' | OptionCode, string>[]>(),
    oemCode: oem,
    langCode: lang,
    countryCode: text,
  }).answers({
    data: byName(listOf(record({ xmas_order_deadline: text, productionTimeDays: number, deliveryDays: number }))),
  }),

  checkCouponValidity: post(
    'cart/checkcoupon',
    'user',
    {
      /** Coupon codes joined by ",". */
      couponvalue: text,
      langCode: lang,
      appVersion: application,
      cartData: given<{ readonly items: readonly CouponLine[] }>(),
    },
    asPhone,
  ).answers({
    data: record({
      couponvalue: number,
      coupontype: text,
      /** "Yes" with `applyon` "List": the discount is taken off the list prices. */
      applypromoproduct: yesNo,
      applyon: oneOf('', 'List'),
      /** In the order of the lines sent. */
      cartData: record({ items: listOf(couponDiscount) }),
    }),
  }),

  /**
   * Creates an order from the cart, or changes the open one with the given number. The lines stay in the cart until the
   * order is paid. Codes of a refusal: 6 product discontinued, 7 cart empty, 8 reload the page, 9 cart incomplete.
   */
  getOrderSubmit: post(
    'cart/submitorder',
    'user',
    {
      paymentType: given<
        'notselected' | 'PayPal' | 'Adyen' | 'Stripe' | 'Paygate' | 'Invoice' | 'Prepayment' | 'Shop' | 'NONE'
      >(),
      grosstotal: number,
      /** Same as `grosstotal`. */
      paidAmount: number,
      couponAmount: number,
      shippingDiscount: number,
      shippingFee: number,
      handlingFee: number,
      orderNumber: text,
      cartData: given<{ readonly items: readonly OrderedItem[] }>(),
      /** Either this or `pickupAddress` is "". */
      shippingAddress: given<AddressDetail | ''>(),
      billingAddress: given<AddressDetail>(),
      pickupAddress: given<PickupLocation | ''>(),
      /** "" when the order is picked up. */
      shippingType: text,
      shippingCountryCode: text,
      couponCode: text,
      currency: text,
      langCode: lang,
      oemCode: oem,
      appVersion: application,
    },
    asPhone,
  ).answers({ data: record({ order: text, cartId: text }) }, record({ code: maybe(code) })),

  getPickupLocations: read(
    'partner/getpickuplocations',
    'user',
    { oemCode: oem, langCode: lang, countryCode: text },
    asPhone,
  ).answers({
    data: record({ allPickupLocations: listOf(pickupLocation), usedPickupLocations: listOf(pickupLocation) }),
  }),
};

interface LineChange {
  cartId: number;
  /** Sent alone, because the shop would ignore a `Quantity` next to it. */
  isOptimize?: 'Yes' | 'No';
  Quantity?: number;
}

interface LineOptions extends Record<(typeof productOptions)[OptionKind]['changed'], string> {
  cartId: number;
  caseCode: string;
}
