import type { Shop } from '../area';
import { sendMail } from '../mail/mails';
import { writtenPrice } from '../prices/local-price';
import { bankAccountOf } from '../service/settings';
import { message } from '../store/texts';
import type { OrderAddress } from './address';
import type { Order, OrderStatus } from './tables';

/** Finds orders by comma-separated numbers. Empty if one of the orders doesn't exist. */
export function ordersOf({ database }: Shop, reference: string): Order[] {
  const numbers = reference.split(',').map(Number);
  const orders = numbers.map((number) => database.get<Order>('select * from orders where id = ?', number));
  return orders.every((order) => order !== undefined) ? orders : [];
}

/**
 * Completes an order after the customer has paid or chosen to pay later. Removes the ordered lines from the cart and
 * mails a confirmation.
 */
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
  // An order with later payment was already confirmed when it was placed.
  if (order.status !== 'open' || !recipient) return;
  const subject = message(language, 'orderSubject', order.id);
  const { owner, iban, bic } = bankAccountOf(order.oemCode);
  const text =
    paymentMethod === 'Prepayment'
      ? message(language, 'transferText', writtenPrice(order.toPay / 100, order.oemCode), owner, iban, bic, order.id)
      : message(language, 'orderText');
  sendMail(shop, { recipient, subject, text, link: '', language });
}
