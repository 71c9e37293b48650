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
  if (!isPayable(orders, bill)) throw new Refusal('orderChanged');
  return { payment: recordPayment(shop, bill, more), isNew: true };
}

export function recordPayment(shop: Shop, bill: Bill, more: Partial<Payment> = {}): Payment {
  const id = crypto.randomUUID();
  shop.database.insert('payments', { ...bill, state: 'waiting', ...more, id });
  return paymentOf(shop, id)!;
}

const isPayable = (orders: readonly Order[], bill: Pick<Bill, 'amount' | 'currency'>): boolean =>
  orders.length > 0 &&
  orders.every(
    ({ status, stage, currency }) =>
      status !== 'paid' && stage !== 'CANCELLED' && currency === bill.currency.toUpperCase(),
  ) &&
  sum(orders.map((order) => order.toPay)) === bill.amount;

const hasEnded = ({ state }: Payment): boolean => ['authorised', 'refused', 'cancelled', 'failed'].includes(state);

/**
 * Records how a payment ended. A payment only succeeds if its orders are still unpaid and cost the same, and it marks
 * them as paid at the same moment. A payment that has ended doesn't change any more.
 */
export function concludePayment(shop: Shop, payment: Payment, state: PaymentState, reason = ''): Payment {
  if (hasEnded(payment)) return payment;
  const orders = ordersOf(shop, payment.reference);
  const isTaken = state === 'authorised' || state === 'pending';
  const ended = isTaken && payment.reference && !isPayable(orders, payment) ? 'refused' : state;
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
  const due = payment.method === 'Stripe' ? shop.now().toISOString() : '';
  shop.database.run(
    "update payments set state = 'approved', due = ? where id = ? and state = 'waiting'",
    due,
    payment.id,
  );
  return paymentOf(shop, payment.id)!;
}

/** Completes all due payments, even if no page requests it. */
export function confirmDue(shop: Shop): void {
  const due = "select * from payments where state in ('pending', 'approved') and due != '' and due <= ?";
  for (const payment of shop.database.all<Payment>(due, shop.now().toISOString()))
    concludePayment(shop, payment, 'authorised');
}
