import type { Shop } from '../area';
import type { Order, OrderStatus } from './tables';

/** The orders behind numbers joined by ",". Nothing when one of them doesn't exist. */
export function ordersOf({ database }: Shop, reference: string): Order[] {
  const numbers = reference.split(',').map(Number);
  const orders = numbers.map((number) => database.get<Order>('select * from orders where id = ?', number));
  return orders.every((order) => order !== undefined) ? orders : [];
}

export const isSettled = (order: Order): boolean => order.status === 'paid';

/** The customer has paid or chosen to pay later: what was ordered leaves the cart. */
export function settle(
  { database }: Shop,
  order: Order,
  status: Exclude<OrderStatus, 'open'>,
  paymentMethod: string,
  transactionId: string,
): void {
  database.update('orders', order.id, { status, paymentMethod, transactionId });
  database.run(
    'delete from cartLines where userId = ? and id in (select cartId from orderLines where orderId = ?)',
    order.userId,
    order.id,
  );
}
