import { flag, given, listOf, number, oneOf, record, text, usually, yesNo } from '../fields';
import { byOption, type OptionCode, type OptionPrice } from '../options';
import { fileName } from './texts';

export const orderListEntry = record({
  ID: text,
  OrderNumber: text,
  appVersion: text,
  /** Shown as it is. */
  date: text,
  consumerOrderStatusCode: text,
  /** Status in the list. */
  consumerOrderStatusKeyValue: text,
  /** Status in the detail. */
  consumerOrderStatus: text,
  /** "SH": shipped. */
  orderStatus: text,
  showInvoiceLink: flag,
  /** "": no invoice. */
  orderInvoiceAvailableDate: text,
  totalAmount: number,
  albumData: listOf(
    record({
      online_text: text,
      imageUrl: text,
      previewURL: text,
      isIPL: flag,
      appVersion: text,
      isRenderable: usually,
      productCode: text,
      Preview: text,
      albumcode: text,
      thumbName: fileName,
    }),
  ),
  paymentType: oneOf('', 'instant', 'repayment'),
  /** Still to pay. */
  paidAmount: number,
  currencyCode: text,
  PaymentMethod: text,
  BillCountry: text,
  isPickup: yesNo,
  isHideInvoiceBtn: flag,
});
export type OrderListEntry = typeof orderListEntry.value;

/** A line of an order; the first one also carries the addresses. */
export const orderLine = record({
  OrderNumber: text,
  albumCode: text,
  productCode: text,
  online_text: text,
  preview: text,
  preview_type: text,
  appVersion: text,
  quantity: number,
  unitPrice: number,
  totalPrice: number,
  /** Page count. */
  page: text,
  totalImages: number,
  totalPrints: number,
  ...byOption('code', () => text),
  paperName: text,
  /** List of the papers offered. */
  availablePaper: listOf(given<unknown>()),
  caseCode: text,
  /** Whether the photos were enhanced automatically. */
  isOptimize: oneOf('Yes', 'No', ''),
  /** Project name. */
  productName: text,
  isRenderable: usually,
  thumbName: fileName,
  /** "YYYY-MM-DD HH:mm". */
  addDate: text,
  finalUploadDate: text,
  /** A link when it has "https". */
  trackingNumber: text,
  productStatus: text,
  productionChanged: oneOf('', 'true'),
  isPickup: yesNo,
  ShipGender: text,
  ShipFirstName: text,
  ShipLastName: text,
  ShipCompany: text,
  ShipAddress1: text,
  ShipAddress2: text,
  ShipZip: text,
  ShipCity: text,
  ShipCountryName: text,
  ShipPhone: text,
  ShipEmail: text,
  BillGender: text,
  BillFirstName: text,
  BillLastName: text,
  BillCompany: text,
  BillAddress1: text,
  BillAddress2: text,
  BillZip: text,
  BillCity: text,
  BillCountryName: text,
  BillPhone: text,
  BillEmail: text,
});
export type OrderLine = typeof orderLine.value;

/** A line of a former order to add to the cart again. The shop sets the prices of the options itself. */
export interface ReorderCartItem extends Record<OptionCode, string>, Record<OptionPrice, '0.00'> {
  albumCode: string;
  quantity: number;
  productCode: string;
  projectPrice: number;
  caseCode: string;
  casePrice: '0.00';
  totalImages: number;
  totalPrints: number;
  /** Number of the former order. */
  reorderId: string;
}
