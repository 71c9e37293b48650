import type { Shop, User } from '../area';

/** What a customer may owe, in cents. */
const creditLimit = 50_000;

/** How much more may be bought on account: the limit without invoices that are still to be paid. */
export function availableCredit({ database }: Shop, user: User): number {
  const { owed } = database.get<{ owed: number | null }>(
    `select sum(toPay) owed from orders
     where userId = ? and status = 'postpayment' and paymentMethod = 'Invoice' and stage != 'CANCELLED'`,
    user.id,
  )!;
  return Math.max(0, creditLimit - (owed ?? 0));
}

/** Orders that the customer has finished. */
export const orderCount = ({ database }: Shop, user: User): number =>
  database.get<{ count: number }>("select count(*) count from orders where userId = ? and status != 'open'", user.id)!
    .count;
