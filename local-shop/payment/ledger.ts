import type { Shop, User } from '../area';
import { Refusal } from '../fields';
import { ordersOf, settle } from '../orders/settle';
import type { Order } from '../orders/tables';
import { sum } from '../prices/money';
import type { Payment, PaymentState } from './tables';

export const paymentOf = ({ database }: Shop, id: string): Payment | undefined =>
  database.get<Payment>('select * from payments where id = ?', id);

interface Bill {
  readonly reference: string;
  readonly amount: number;
  readonly currency: string;
  readonly method: string;
}

/**
 * Opens a payment for the customer's own orders at their current price. If the orders are already paid or another
 * payment is in progress, returns that payment instead, so that nobody pays twice.
 */
export function openPayment(
  shop: Shop,
  user: User | undefined,
  bill: Bill,
  more: Partial<Payment> = {},
): { readonly payment: Payment; readonly isNew: boolean } {
  confirmDue(shop);
  const orders = ordersOf(shop, bill.reference);
  // A visitor without an account may pay for any order whose number they know.
  if (!orders.length || (user && orders.some((order) => String(order.userId) !== user.id)))
    throw new Refusal('goneFromAccount');
  const counts = shop.database.get<Payment>(
    "select * from payments where reference = ? and state in ('authorised', 'pending')",
    bill.reference,
  );
  if (counts) return { payment: counts, isNew: false };
  if (!isPayable(shop, orders, bill)) throw new Refusal('orderChanged');
  return { payment: recordPayment(shop, bill, more), isNew: true };
}

/** How long an ordered project can't be changed while its customer may be approving the payment. */
const approvalMs = 15 * 60_000;

export function recordPayment(shop: Shop, bill: Bill, more: Partial<Payment> = {}): Payment {
  const id = crypto.randomUUID();
  const due = new Date(shop.now().getTime() + approvalMs).toISOString();
  shop.database.insert('payments', { ...bill, state: 'waiting', due, ...more, id });
  return paymentOf(shop, id)!;
}

const isPayable = (shop: Shop, orders: readonly Order[], bill: Pick<Bill, 'amount' | 'currency'>): boolean =>
  orders.length > 0 &&
  orders.every(
    (order) =>
      order.status !== 'paid' &&
      order.stage !== 'CANCELLED' &&
      order.currency === bill.currency.toUpperCase() &&
      !isOutdated(shop, order),
  ) &&
  sum(orders.map((order) => order.toPay)) === bill.amount;

/** Whether a project was saved after it was ordered, but before its payment began. The order has its former pages. */
const isOutdated = ({ database }: Shop, { id, status }: Order): boolean =>
  status === 'open' &&
  database.get(
    `select 1 from orderLines join projects using (albumCode)
     where orderId = ? and orderLines.document != projects.document`,
    id,
  ) !== undefined;

const hasEnded = ({ state }: Payment): boolean => ['authorised', 'refused', 'cancelled', 'failed'].includes(state);

/**
 * Records how a payment ended. A payment only succeeds if its orders are still unpaid and cost the same, and it marks
 * them as paid at the same moment. A payment that has ended doesn't change any more.
 */
export function concludePayment(shop: Shop, payment: Payment, state: PaymentState, reason = ''): Payment {
  if (hasEnded(payment)) return payment;
  const orders = ordersOf(shop, payment.reference);
  const isTaken = state === 'authorised' || state === 'pending';
  const ended = isTaken && payment.reference && !isPayable(shop, orders, payment) ? 'refused' : state;
  const due = ended === 'pending' ? new Date(shop.now().getTime() + 10_000).toISOString() : '';
  shop.database.run(
    'update payments set state = ?, reason = ?, due = ? where id = ?',
    ...[ended, ended === state ? reason : '', due, payment.id],
  );
  if (ended === 'authorised') for (const order of orders) settle(shop, order, 'paid', payment.method, payment.id);
  return paymentOf(shop, payment.id)!;
}

/**
 * Records whether the customer approved the payment. The shop then requests the money. A card payment that the bank has
 * confirmed is due immediately, in case the page that should request the money was closed.
 */
export function recordApproval(shop: Shop, payment: Payment, isConfirmed: boolean): Payment {
  if (!isConfirmed) return concludePayment(shop, payment, 'refused');
  const due = payment.method === 'Stripe' ? shop.now().toISOString() : payment.due;
  shop.database.run(
    "update payments set state = 'approved', due = ? where id = ? and state = 'waiting'",
    due,
    payment.id,
  );
  return paymentOf(shop, payment.id)!;
}

/** Completes all due payments, even if no page requests it. */
export function confirmDue(shop: Shop): void {
  const due = `select * from payments
    where (state = 'pending' or (state = 'approved' and method = 'Stripe')) and due <= ?`;
  for (const payment of shop.database.all<Payment>(due, shop.now().toISOString()))
    concludePayment(shop, payment, 'authorised');
}

/**
 * Numbers of the orders that customers are paying at the moment. Their projects can't be changed, because the customers
 * pay for them as they are.
 */
export function ordersBeingPaid(shop: Shop): readonly number[] {
  confirmDue(shop);
  const underWay = "select reference from payments where state in ('waiting', 'approved') and due > ?";
  const payments = shop.database.all<Pick<Payment, 'reference'>>(underWay, shop.now().toISOString());
  return payments.flatMap(({ reference }) => reference.split(',').map(Number));
}

/**
 * Lets the customer change ordered projects again, after returning to the cart without a payment. An approval in
 * another window still counts if the projects haven't changed.
 */
export const releaseProjects = ({ database }: Shop, user: User): unknown =>
  database.run(
    `update payments set due = '' where state in ('waiting', 'approved')
     and reference in (select cast(id as text) from orders where userId = ?)`,
    user.id,
  );
