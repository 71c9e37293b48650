/*
 * Answers a customer's requests about saved orders: a page of the order list, the lines of one
 * order, its tracking figures and the remaining credit. Handlers find orders by their customer,
 * fetch the lines with `linesOf`, and let `listEntry` or `detail` shape the first two replies.
 * Amounts are read in cents from the saved rows and divided by 100 for the reply. Names, kinds and
 * papers come from the current catalogue instead, so these lookups allow for a product that has
 * disappeared. The printed invoice shares `linesOf`, `nameOf` and `hasInvoice`.
 */
import { DateFormat, localeOf } from '#editions/dates';
import type { Area, Shop } from '../area';
import { thumbnailOf } from '../cart/cart';
import { countryName } from '../catalogue/postage';
import { priceRecord } from '../catalogue/prices';
import { productNamed } from '../catalogue/products/products';
import { say } from '../catalogue/words';
import { yes } from '../fields';
import { confirmDue } from '../payment/ledger';
import { optionCodes } from '../prices/options';
import { customerFolders } from '../projects/folders';
import { message } from '../store/texts';
import type { OrderAddress } from './address';
import { arrival, awaitsMoney } from './arrival';
import { availableCredit, orderCount } from './credit';
import { isPlaced, type Order, type OrderLine } from './tables';

export const orders: Area = {
  'account/orders': {
    token: 'user',
    handle({ data, user, language }, shop) {
      // Has to run before the queries, so that payments which have become due already count in the
      // list and in the total.
      confirmDue(shop);
      const limit = data.count('limit', 10);
      // Page 3 with a limit of 10 skips 20 orders. `Math.max` keeps the offset from becoming
      // negative for a page below 1.
      const list = shop.database.all<Order>(
        `select * from orders where userId = ? and ${isPlaced} order by id desc limit ? offset ?`,
        ...[user.id, limit, Math.max(0, data.count('page', 1) - 1) * limit],
      );
      // `orderCount` uses the same `isPlaced` condition as the list. If the two differed, the
      // number of pages wouldn't fit the entries.
      return { data: list.map((order) => listEntry(shop, order, language)), totalRecord: orderCount(shop, user) };
    },
  },

  'account/orderdetail': {
    token: 'user',
    handle({ data, user, language }, shop) {
      // `owned` searches on behalf of this user. For another customer's order number the request
      // fails, which the spec checks.
      const order = shop.database.owned<Order>(user, 'orders', { id: data.count('orderid') });
      return { data: linesOf(shop, order).map((line) => detail(order, line, language)) };
    },
  },

  'order/trackingdetail': {
    token: 'user',
    handle({ data, user, language }, shop) {
      const order = shop.database.owned<Order>(user, 'orders', { id: data.count('orderNumber') });
      return {
        data: {
          transactionId: String(order.id),
          transactionTotal: order.toPay / 100,
          tax: order.tax / 100,
          // Includes handling, so that the remaining difference to the total is the voucher's discount.
          shipping: (order.shipping + order.handling) / 100,
          currency: order.currency,
          transactionProducts: linesOf(shop, order).map((line) => ({
            sku: line.productCode,
            name: nameOf(line, language),
            category: productNamed(line.productCode)?.category ?? '',
            price: line.price / 100,
            quantity: line.quantity,
            affiliation: order.oemCode,
          })),
        },
      };
    },
  },

  'user/creditlimit': {
    token: 'user',
    // Only accounts of the kind `Normal` get credit, others see 0. The number of orders is
    // reported for every kind.
    handle: ({ user }, shop) => ({
      data: {
        availableCreditLimit: user.kind === 'Normal' ? availableCredit(shop, user) / 100 : 0,
        userOrderLength: orderCount(shop, user),
      },
    }),
  },
};

/**
 * Sorting by `id` keeps the lines in the order in which they were copied from the cart.
 */
export const linesOf = ({ database }: Shop, order: Order): OrderLine[] =>
  database.all<OrderLine>('select * from orderLines where orderId = ? order by id', order.id);

export const nameOf = ({ productCode }: OrderLine, language: string): string => {
  const product = productNamed(productCode);
  // The product may no longer be in the catalogue.
  return product ? say(product.name, language) : productCode;
};

function listEntry(shop: Shop, order: Order, language: string) {
  // Missing money takes precedence over the stage in the code and text shown to the customer,
  // while `orderStatus` below still carries the stage itself. Each possible step needs a text
  // named `stage` plus its code.
  const step = awaitsMoney(order) ? 'UNPAID' : order.stage;
  const status = message(language, `stage${step}`);
  const lines = linesOf(shop, order);
  // Decides both payment fields below. A prepayment order of 3585 cents that is still owed gets
  // `instant` and 35.85. Once it is paid or cancelled, it gets an empty type and 0.
  const isOwed = order.status === 'postpayment' && order.stage !== 'CANCELLED';
  return {
    ID: String(order.id),
    OrderNumber: String(order.id),
    appVersion: 'ONL v 1.0.0',
    date: new DateFormat(localeOf(language, order.oemCode), { dateStyle: 'medium' }).format(new Date(order.placed)),
    consumerOrderStatusCode: step,
    consumerOrderStatusKeyValue: status,
    consumerOrderStatus: [status, arrival(order, lines, language)].filter(Boolean).join(' · '),
    orderStatus: order.stage,
    showInvoiceLink: hasInvoice(order),
    totalAmount: order.toPay / 100,
    orderInvoiceAvailableDate: hasInvoice(order) ? order.placed : '',
    albumData: lines.map((line) => {
      const kind = productNamed(line.productCode)?.kind ?? '';
      return {
        online_text: nameOf(line, language),
        imageUrl: pictureOf(shop, order, line),
        previewURL: '',
        isIPL: false,
        appVersion: line.appVersion,
        isRenderable: isPlain(line) ? 'No' : 'Yes',
        productCode: line.productCode,
        Preview: kind,
        albumcode: line.albumCode,
        thumbName: thumbnailOf(kind),
      };
    }),
    // Prepaid orders are printed only after the payment, orders with an invoice before it.
    paymentType: !isOwed ? '' : order.paymentMethod === 'Prepayment' ? 'instant' : 'repayment',
    paidAmount: isOwed ? order.toPay / 100 : 0,
    currencyCode: order.currency,
    PaymentMethod: order.paymentMethod,
    BillCountry: (JSON.parse(order.billingAddress) as OrderAddress).countryCode,
    isPickup: yes(order.pickupShop),
    isHideInvoiceBtn: order.paymentMethod === 'Invoice',
  };
}

/** An invoice exists once the order is paid or shipped. */
export const hasInvoice = (order: Order): boolean =>
  order.stage !== 'CANCELLED' && order.toPay > 0 && (order.status === 'paid' || order.stage === 'SH');

/**
 * Such a line has no project of its own, as with the spec's cart item, which is sent with just a
 * product code and a quantity.
 */
const isPlain = (line: OrderLine) => line.albumCode === line.productCode;

/**
 * The order of the checks matters: a plain line shows the product's picture even if its kind is a
 * print. Prints with a project share one picture per product, and other projects use the thumbnail
 * stored under their album code. A product missing from the catalogue has an empty kind and also
 * ends there, unless the line is plain.
 */
function pictureOf(shop: Shop, order: Order, line: OrderLine): string {
  const kind = productNamed(line.productCode)?.kind ?? '';
  if (isPlain(line)) return `${shop.url}/store/products/${order.oemCode}/${line.productCode}product_preview.png`;
  if (kind === 'PRINT' || kind === 'RETRO')
    return `${shop.url}/store/${order.oemCode}/web-assets/${line.productCode}-cart-thumb.png`;
  return `${shop.url}/store/${customerFolders.thumbnails}/${line.albumCode}/Thumb/${thumbnailOf(kind)}`;
}

/**
 * A product missing from the catalogue and one marked as gone are both `discontinued`, but only
 * the marked one sets `productionChanged`.
 */
function detail(order: Order, line: OrderLine, language: string) {
  const product = productNamed(line.productCode);
  const papers = product ? priceRecord(product, language, order.oemCode).paper : [];
  // Keeps one entry per paper code. For the codes A, B, A the result is A, B, with the data of the
  // last A.
  const offered = [...new Map(papers.map((paper) => [paper.paperCode, paper])).values()];
  // The prefix keeps the two addresses apart when both are spread into the same reply: `FirstName`
  // becomes `ShipFirstName` or `BillFirstName`. Without it, the second would overwrite the first.
  const address = (prefix: 'Ship' | 'Bill', text: string) => {
    const known = JSON.parse(text) as OrderAddress;
    const fields = {
      Gender: known.gender,
      FirstName: known.firstName,
      LastName: known.lastName,
      Company: known.company,
      Address1: known.street,
      Address2: known.houseNumber,
      Zip: known.zip,
      City: known.city,
      CountryName: countryName(known.countryCode, language),
      Phone: known.phone,
      Email: known.email,
    };
    return Object.fromEntries(Object.entries(fields).map(([name, value]) => [prefix + name, value]));
  };
  // The unit price is derived from the line's price and rounded to a cent: 2990 for 2 pieces gives
  // 14.95. For 1000 and 3 pieces it gives 3.33, so multiplying it by the quantity may miss
  // `totalPrice` by a little.
  return {
    OrderNumber: String(order.id),
    albumCode: line.albumCode,
    productCode: line.productCode,
    online_text: nameOf(line, language),
    preview: product?.kind ?? '',
    preview_type: product?.type ?? 'FIX',
    appVersion: line.appVersion,
    quantity: line.quantity,
    unitPrice: Math.round(line.price / line.quantity) / 100,
    totalPrice: line.price / 100,
    page: String(line.pageCount),
    totalImages: line.totalImages,
    totalPrints: line.totalPrints,
    ...optionCodes((_, name) => line[name]),
    isOptimize: line.isOptimize,
    paperName: offered.find((paper) => paper.paperCode === line.paperCode)?.paperName ?? '',
    availablePaper: offered,
    caseCode: '',
    productName: line.projectName,
    isRenderable: isPlain(line) ? 'No' : 'Yes',
    thumbName: thumbnailOf(product?.kind ?? ''),
    addDate: order.placed.slice(0, 16),
    finalUploadDate: '',
    trackingNumber: order.trackingNumber,
    productStatus: !product || product.gone ? 'discontinued' : 'Yes',
    productionChanged: product?.gone ? 'true' : '',
    isPickup: yes(order.pickupShop),
    ...address('Ship', order.shippingAddress),
    ...address('Bill', order.billingAddress),
  };
}
