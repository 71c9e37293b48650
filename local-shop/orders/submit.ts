import { editionOf } from '#editions/editions';
import type { Area, Shop, User } from '../area';
import { pickupLocation } from '../cart/pickup-shops';
import { cartOf, type PricedLine } from '../cart/priced-line';
import { papersOf } from '../catalogue/prices';
import { say } from '../catalogue/words';
import { timeText } from '../dates';
import { type Fields, isRecord, Refusal } from '../fields';
import { confirmDue } from '../payment/ledger';
import { copyPhotosTo, photosInProject } from '../photos/project-photos';
import { extraPagesPrice } from '../prices/line-price';
import { writtenPrice } from '../prices/local-price';
import { cents, sum } from '../prices/money';
import { optionCodes } from '../prices/options';
import { message } from '../store/texts';
import { type OrderAddress, readAddress } from './address';
import { checkAmounts } from './check-amounts';
import { quote } from './quote';
import { isPlaced, type Order } from './tables';

/** A refusal that the page recognizes by its code. These replies have no `success`. */
const failure = (code: 6 | 7 | 8 | 9, message: string) => ({ success: undefined, code, message });

export const submitting: Area = {
  /**
   * Creates an order from the cart. A cart has one open order, which is updated when the cart is submitted again. The
   * shop calculates the total itself and refuses an order at a price other than the one the customer saw.
   */
  'cart/submitorder': {
    token: 'user',
    handle({ data, user, language }, shop) {
      // Confirms due payments first, so that paid products aren't ordered again and paid orders aren't reopened.
      confirmDue(shop);
      const { oemCode } = user;
      const lines = cartOf(shop, user, language);
      const named = orderNamed(shop, user, data.text('orderNumber', ''));
      const open = openOrders(shop, user);
      if (!lines.length) {
        // The order is already complete, but the reply that said so got lost.
        const isDone = named && named.stage !== 'CANCELLED' && !open.some(({ id }) => id === named.id);
        if (isDone) return { data: { order: String(named.id), cartId: '' } };
        return failure(7, message(language, 'cartChanged'));
      }
      const gone = lines.find((line) => line.product.gone);
      if (gone) return failure(6, `${say(gone.product.name, language)}: ${message(language, 'productGone')}`);
      if (lines.some(isIncomplete)) return failure(9, message(language, 'cartChanged'));
      const odd = lines.find(hasOddPages);
      if (odd) throw new Refusal(message(language, 'pagesOdd', odd.project!.projectName, odd.project!.pageCount));
      const few = lines.find(hasFewPrints);
      if (few) throw new Refusal(message(language, 'printsFew', few.project!.projectName, few.product.pages[0]!));

      const delivery = deliveryOf(data, language);
      const codes = data.codes('couponCode', '');
      const { toPay, prices } = quote(lines, delivery, codes, language, oemCode);
      const seen = [data.number('grosstotal'), data.number('paidAmount')].map((amount) => cents(amount));
      const items = data.record('cartData', {}).list('items', []);
      const addsUp = lines.every((line, index) => hasParts(items, line, prices[index]!));
      if (!addsUp || seen.some((amount) => amount !== toPay)) {
        throw new Refusal(message(language, 'priceChanged', writtenPrice(toPay / 100, oemCode)));
      }
      checkAmounts(data, sum(prices), toPay);

      const current = open.find((order) => order.id === named?.id) ?? open[0];
      const billing = readAddress(data.record('billingAddress'));
      const id = placeOrder(shop, { user, lines, delivery, billing, codes, language, oemCode }, current?.id);
      // Customers can only order if they accept the terms.
      shop.database.update('users', Number(user.id), { hasAcceptedTerms: 1 });
      // When a guest signs in, the guest's cart brings its open order along. Cancels the other open orders, so that
      // nobody pays twice for the same cart.
      for (const other of open) if (other.id !== id) shop.database.update('orders', other.id, { stage: 'CANCELLED' });
      return { data: { order: String(id), cartId: String(user.id) } };
    },
  },
};

interface Checkout {
  readonly user: User;
  readonly lines: readonly PricedLine[];
  readonly delivery: SentDelivery;
  readonly billing: OrderAddress;
  readonly codes: readonly string[];
  readonly language: string;
  readonly oemCode: string;
}

/** Saves an open order at the current price. With `orderId`, overwrites that order. */
export function placeOrder(shop: Shop, checkout: Checkout, orderId?: number): number {
  const { user, lines, delivery, billing, codes, language, oemCode } = checkout;
  const total = quote(lines, delivery, codes, language, oemCode);
  const order = {
    userId: user.id,
    oemCode,
    language,
    currency: editionOf(oemCode).currency,
    status: 'open',
    toPay: total.toPay,
    products: total.products,
    shipping: total.shipping,
    handling: total.handling,
    discount: total.couponDiscount + total.pickupDiscount,
    tax: total.tax,
    couponCode: codes.join(','),
    shippingType: delivery.pickupShop ? '' : delivery.shippingType,
    country: delivery.country,
    shippingAddress: JSON.stringify(delivery.address),
    billingAddress: JSON.stringify(billing),
    pickupShop: delivery.pickupShop,
    placed: timeText(shop.now()),
  };
  const id = orderId ?? shop.database.insert('orders', order);
  if (orderId) shop.database.update('orders', id, order);
  keepLines(shop, id, lines, total.prices);
  for (const { project } of lines) if (project) copyPhotosTo(shop, user.id, photosInProject(shop, project));
  return id;
}

function orderNamed({ database }: Shop, user: User, orderNumber: string): Order | undefined {
  if (!orderNumber) return undefined;
  return database.get<Order>('select * from orders where id = ? and userId = ?', Number(orderNumber), user.id);
}

/** Orders that are neither placed nor cancelled, newest first. */
const openOrders = ({ database }: Shop, user: User): Order[] =>
  database.all<Order>(
    `select * from orders where userId = ? and not ${isPlaced} and stage != 'CANCELLED' order by id desc`,
    user.id,
  );

/** Whether the parts of a line's price were sent correctly: the price of extra pages, of envelopes, and the rest. */
function hasParts(items: readonly Fields[], { line, record, choice }: PricedLine, price: number): boolean {
  const item = items.find((each) => each.number('cartId', 0) === line.id);
  if (!item) return true;
  const [rest, pages, envelope] = ['projectPrice', 'projectAdditionalPagePrice', 'envelopesPrice'].map((part) =>
    cents(item.number(part, 0)),
  ) as [number, number, number];
  return rest + pages + envelope * line.quantity === price && pages === extraPagesPrice(record, choice);
}

const isIncomplete = ({ line, product }: PricedLine) => papersOf(product).length > 0 && !line.paperCode;

/**
 * Whether a book's pages don't fill whole sheets. Only finished books need the right page count, unfinished ones can be
 * saved with any.
 */
const hasOddPages = ({ product, project }: PricedLine) =>
  !!project && product.category === 'PHOTOBOOK' && !product.pages.includes(project.pageCount);

/** Whether a project has too few prints. The customer may have removed some since adding the project to the cart. */
const hasFewPrints = ({ product, project, choice }: PricedLine) =>
  !!project && product.category === 'PRINT' && choice.totalPrints < product.pages[0]!;

export interface SentDelivery {
  readonly country: string;
  readonly shippingType: string;
  readonly pickupPercent: number;
  readonly pickupShop: string;
  readonly address: OrderAddress;
}

/** Reads the destination of an order: an address or a pickup shop. */
function deliveryOf(data: Fields, language: string): SentDelivery {
  const shippingType = data.word('shippingType', ['MAIL', 'MAIL-EXPRESS', ''], '') || 'MAIL';
  if (isRecord(data.raw.pickupAddress)) {
    const shop = pickupLocation(data.record('pickupAddress').text('id', ''), language);
    if (!shop) throw new Refusal('There is no such shop to collect the order from.');
    const { zipcode, shippingDiscount, id, countryCode, countryName, ...address } = shop;
    return {
      country: countryCode,
      shippingType,
      pickupPercent: shippingDiscount,
      pickupShop: id,
      address: { ...address, zip: zipcode, countryCode, countryName },
    };
  }
  const address = readAddress(data.record('shippingAddress'));
  return { country: address.countryCode, shippingType, pickupPercent: 0, pickupShop: '', address };
}

/**
 * Copies the lines of the cart to the order, with the prices that are charged, so that later changes to a project's
 * name or to the catalogue don't affect it.
 */
function keepLines({ database }: Shop, orderId: number, lines: readonly PricedLine[], prices: readonly number[]): void {
  database.run('delete from orderLines where orderId = ?', orderId);
  for (const [index, { line, project, choice }] of lines.entries()) {
    database.insert('orderLines', {
      orderId,
      cartId: line.id,
      productCode: line.productCode,
      albumCode: line.albumCode,
      projectName: project?.projectName ?? '',
      appVersion: project?.appVersion ?? 'ONL v 1.0.0',
      quantity: line.quantity,
      price: prices[index]!,
      pageCount: choice.pageCount,
      document: project?.document ?? '',
      totalImages: project?.totalImages ?? 0,
      totalPrints: choice.totalPrints,
      ...optionCodes((_, name) => line[name]),
      isOptimize: line.isOptimize,
    });
  }
}
