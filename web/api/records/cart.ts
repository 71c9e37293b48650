import { listOf, number, oneOf, record, text, usually } from '../fields';
import { byOption, type OptionCode, type OptionPrice } from '../options';
import { dateText, fileName } from './texts';

/** A line of the cart. */
export const cartItem = record({
  /** Sent back as `cartId`. */
  id: number,
  productCode: text,
  /** The product code for a product without design. */
  albumCode: text,
  thumbName: fileName,
  appVersion: text,
  previewURL: text,
  quantity: number,
  pageCount: number,
  totalPrints: number,
  totalImages: number,
  ...byOption('code', () => text),
  caseCode: text,
  paper: listOf(
    record({
      /** "": not chosen. */
      DisplayCoverName: text,
    }),
  ),
  cover: listOf(
    record({
      /** "": not chosen. */
      DisplayCoverName: text,
    }),
  ),
  ...byOption('mayChange', () => usually),
  allowChangeCase: usually,
  productionTimeDays: number,
  deliveryDays: number,
  xmas_order_deadline: dateText,
  /** Number of days by which the delivery may be later than usual. Only set in the answer to a change. */
  shippingDaysOffset: number,
  isOptimize: oneOf('Yes', 'No', ''),
  productStatus: oneOf('Active', 'Inactive', 'Notavailable'),
  /** 0 for lines made by the editors. */
  envelopesPrice: number,
  projectName: text,
  productionChanged: oneOf('', 'true'),
  /** Product code or "". */
  conversionProduct: text,
});
export type CartItem = typeof cartItem.value;

/** A line to add to the cart. The shop sets the prices itself, so the prices sent are 0. */
export interface EditorCartItem extends Record<OptionCode, string>, Record<OptionPrice, number> {
  productCode: string;
  /** The product code for a product without design. */
  albumCode: string;
  quantity: number;
  projectPrice: number;
  total: number;
  caseCode: string;
  casePrice: number;
  /** Only from the simple editor. */
  pageCount?: number;
  totalImages: number;
  totalPrints: number;
  /** Order number, only when ordering again. */
  reorderId?: string;
}

export const pickupLocation = record({
  id: text,
  firstName: text,
  lastName: text,
  gender: text,
  company: text,
  street: text,
  houseNumber: text,
  zipcode: text,
  city: text,
  countryName: text,
  phone: text,
  email: text,
  emailText: text,
  description: text,
  /** Percent. */
  shippingDiscount: number,
});
export type PickupLocation = typeof pickupLocation.value;

/** A line of the cart in the check of a coupon. */
export interface CouponLine extends Record<OptionCode, string>, Record<OptionPrice, number> {
  albumCode: string;
  quantity: number;
  productCode: string;
  projectPrice: number;
  total: number;
  caseCode: string;
  casePrice: number;
  totalPrints: number;
  shipping: number;
  handling: number;
  listPriceDate: string;
  projectAdditionalPagePrice: number;
  /** Only with a promotion. */
  promoPrice?: number;
}

/** The discounts that a coupon gives on a line. */
export const couponDiscount = record({
  productCode: text,
  couponDiscount: number,
  pageDiscount: number,
  shippingDiscount: number,
  handlingDiscount: number,
});
export type CouponDiscount = typeof couponDiscount.value;

/** A line to order. Prices are for the whole line, except for `envelopesPrice`, which is for one copy. */
export interface OrderedItem {
  cartId: number;
  albumCode: string;
  productCode: string;
  quantity: number;
  /** Without extra pages and envelopes. */
  projectPrice: number;
  projectAdditionalPagePrice: number;
  envelopesPrice: number;
  preview: string;
  totalPrints: number;
  couponDiscount: number;
  pageDiscount: number;
}
