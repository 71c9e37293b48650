import type { Shop, User } from '../area';
import { isPlaced } from './tables';

/** Maximum that a customer may owe, in cents. */
const creditLimit = 50_000;

/** Remaining credit for purchases on account: the limit minus unpaid invoices. */
export function availableCredit({ database }: Shop, user: User): number {
  const { owed } = database.get<{ owed: number | null }>(
    `select sum(toPay) owed from orders
     where userId = ? and status = 'postpayment' and paymentMethod = 'Invoice' and stage != 'CANCELLED'`,
    user.id,
  )!;
  return Math.max(0, creditLimit - (owed ?? 0));
}

/** Number of orders that the customer has completed. */
export const orderCount = ({ database }: Shop, user: User): number =>
  database.get<{ count: number }>(`select count(*) count from orders where userId = ? and ${isPlaced}`, user.id)!.count;
