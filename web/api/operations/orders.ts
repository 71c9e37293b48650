import { listOf, maybe, number, record, text, yesNo } from '../fields';
import { asPhone, lang, oem, post, read } from '../operation';
import { orderLine, orderListEntry } from '../records/orders';

/** Submitted orders: their details, delivery, invoice and cancellation. */
export const orders = {
  /** An order with a `paymentType` and a `paidAmount` above 0 still has to be paid. Pages count from 1. */
  myOrders: read('account/orders', 'user', {
    page: number,
    limit: number,
    orderCount: yesNo,
    appVersion: '',
    langCode: lang,
    OEM: oem,
  }).answers({ data: listOf(orderListEntry), totalRecord: number }),

  /** Returns all lines of the order, regardless of the limit. */
  getOrderDetails: read('account/orderdetail', 'user', { page: 1, limit: 10, orderid: text, langCode: lang }).answers({
    data: listOf(orderLine),
  }),

  getOrderTrackingDetail: read(
    'order/trackingdetail',
    'user',
    { orderNumber: text, langCode: lang, oemCode: oem },
    asPhone,
  ).answers({
    data: record({
      transactionId: text,
      transactionTotal: number,
      tax: number,
      shipping: number,
      currency: text,
      transactionProducts: listOf(
        record({
          sku: text,
          name: text,
          category: text,
          price: number,
          quantity: number,
          affiliation: text,
        }),
      ),
    }),
  }),

  getInvoiceFile: read(
    'order/printinvoice',
    'user',
    { oemCode: oem, langCode: lang, orderNumber: text },
    asPhone,
  ).answers({ invoicePdfUrl: text }),

  /** `message` is a text key. */
  orderCancel: post(
    'order/cancel',
    'user',
    {
      oemCode: oem,
      langCode: lang,
      orderNumber: text,
      /** The page that the link in the mail opens, for the languages that have one. */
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
  ).answers({}, record({ errorCode: maybe(text) })),

  /** The token is valid for five minutes. */
  generateOrderCaptcha: read('order/captcha', 'default', { oemCode: oem }, asPhone).answers({
    data: record({ image: text, token: text }),
  }),
};
