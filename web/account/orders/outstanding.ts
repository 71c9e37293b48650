import { roundToCents } from '#web/api/price';
import type { OrderListEntry } from '#web/api/records/orders';

/** What is still owed, as one sum to pay. */
export interface Outstanding extends Pick<
  OrderListEntry,
  'paymentType' | 'isPickup' | 'isHideInvoiceBtn' | 'currencyCode' | 'BillCountry'
> {
  /** Joined by ",". */
  readonly orderNumber: string;
  readonly amount: number;
}

/** Sums up the orders that wait for their money. Paying later has to be possible for each of them to be possible for all. */
export function outstandingOf(orders: readonly OrderListEntry[]): Outstanding | null {
  const unpaid = orders.filter(({ paymentType, paidAmount }) => paymentType && paidAmount > 0);
  const [first] = unpaid;
  if (!first) return null;
  const together = unpaid.filter(({ currencyCode }) => currencyCode === first.currencyCode);
  // One order is paid in a shop, another by a bill: no way to pay later is right for both.
  const canWait = together.every(
    ({ paymentType, isPickup }) => paymentType === 'repayment' && isPickup === first.isPickup,
  );
  return {
    orderNumber: together.map((order) => order.OrderNumber).join(','),
    amount: roundToCents(together.reduce((sum, order) => sum + order.paidAmount, 0)),
    currencyCode: first.currencyCode,
    BillCountry: first.BillCountry,
    isPickup: first.isPickup,
    paymentType: canWait ? 'repayment' : 'instant',
    isHideInvoiceBtn: together.some((order) => order.isHideInvoiceBtn),
  };
}
