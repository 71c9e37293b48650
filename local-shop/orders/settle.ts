import type { Shop } from '../area';
import { sendMail } from '../mail/mails';
import { writtenPrice } from '../prices/local-price';
import { bankAccountOf } from '../service/settings';
import { message } from '../store/texts';
import type { OrderAddress } from './address';
import type { Order, OrderStatus } from './tables';

/** The orders behind numbers joined by ",". Nothing when one of them doesn't exist. */
export function ordersOf({ database }: Shop, reference: string): Order[] {
  const numbers = reference.split(',').map(Number);
  const orders = numbers.map((number) => database.get<Order>('select * from orders where id = ?', number));
  return orders.every((order) => order !== undefined) ? orders : [];
}

/** The customer has paid or chosen to pay later: what was ordered leaves the cart, and a mail confirms it. */
export function settle(
  shop: Shop,
  order: Order,
  status: Exclude<OrderStatus, 'open'>,
  paymentMethod: string,
  transactionId: string,
): void {
  shop.database.update('orders', order.id, { status, paymentMethod, transactionId });
  shop.database.run(
    'delete from cartLines where userId = ? and id in (select cartId from orderLines where orderId = ?)',
    order.userId,
    order.id,
  );
  const { language } = order;
  const account = shop.database.get<{ email: string }>('select email from users where id = ?', order.userId);
  const recipient = (JSON.parse(order.billingAddress) as OrderAddress).email || account?.email;
  // An order that is paid later was confirmed before.
  if (order.status !== 'open' || !recipient) return;
  const subject = message(language, 'orderSubject', order.id);
  const { owner, iban, bic } = bankAccountOf(order.oemCode);
  const text =
    paymentMethod === 'Prepayment'
      ? message(language, 'transferText', writtenPrice(order.toPay / 100, order.oemCode), owner, iban, bic, order.id)
      : message(language, 'orderText');
  sendMail(shop, { recipient, subject, text, link: '', language });
}
