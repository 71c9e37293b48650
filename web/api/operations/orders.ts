import { asPhone, lang, maybe, number, oem, post, text, yesNo } from '../operation';
import type { OrderLine, OrderListEntry } from '../records/orders';

/** What becomes of an order once it is submitted. */
export const orders = {
  /** An order with a `paymentType` and a `paidAmount` above 0 still has to be paid. Pages count from 1. */
  myOrders: post('account/orders', 'user', {
    page: number,
    limit: number,
    orderCount: yesNo,
    appVersion: '',
    langCode: lang,
    OEM: oem,
  }).answers<{ data: OrderListEntry[]; totalRecord: number }>(),

  /** Every line of the order, whatever the limit says. */
  getOrderDetails: post('account/orderdetail', 'user', { page: 1, limit: 10, orderid: text, langCode: lang }).answers<{
    data: OrderLine[];
  }>(),

  getOrderTrackingDetail: post(
    'order/trackingdetail',
    'user',
    { orderNumber: text, langCode: lang, oemCode: oem },
    asPhone,
  ).answers<{
    data: {
      transactionId: string;
      transactionTotal: number;
      tax: number;
      shipping: number;
      currency: string;
      transactionProducts: {
        sku: string;
        name: string;
        category: string;
        price: number;
        quantity: number;
        affiliation: string;
      }[];
    };
  }>(),

  getInvoiceFile: post(
    'order/printinvoice',
    'user',
    { oemCode: oem, langCode: lang, orderNumber: text },
    asPhone,
  ).answers<{ invoicePdfUrl: string }>(),

  /** `message` is a text key. */
  orderCancel: post(
    'order/cancel',
    'user',
    {
      oemCode: oem,
      langCode: lang,
      orderNumber: text,
      /** The page behind the mailed link, in the languages that have one. */
      orderCancelUri: (sender) => ({ en: 'cancel-order', de: 'bestellung-stornieren' })[sender.lang],
    },
    asPhone,
  ).answers(),

  orderCancelVerification: post(
    'order/cancelverify',
    'user',
    { oemCode: oem, langCode: lang, code: text },
    asPhone,
  ).answers(),

  orderCancelRequest: post(
    'order/cancelrequest',
    'default',
    {
      oemCode: oem,
      langCode: lang,
      orderNumber: text,
      firstName: text,
      lastName: text,
      email: text,
      couponCode: maybe(''),
      message: text,
      /** "YYYY-MM-DD HH:mm". */
      orderDate: text,
      captchaToken: text,
      captchaInput: text,
    },
    asPhone,
  ).answers<object, { errorCode?: string }>(),

  /** The token holds for five minutes. */
  generateOrderCaptcha: post('order/captcha', 'default', { oemCode: oem }, asPhone).answers<{
    data: { image: string; token: string };
  }>(),
};
