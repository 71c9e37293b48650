import { roundToCents } from '#web/api/price';
import type { OrderListEntry } from '#web/api/records/orders';

/** The outstanding orders, combined into one payment. */
export interface Outstanding extends Pick<
  OrderListEntry,
  'paymentType' | 'isPickup' | 'isHideInvoiceBtn' | 'currencyCode' | 'BillCountry'
> {
  /** Order numbers joined by ",". */
  readonly orderNumber: string;
  readonly amount: number;
}

/** Adds up the orders that aren't paid yet. They can only be paid later if each of them allows it. */
export function outstandingOf(orders: readonly OrderListEntry[]): Outstanding | null {
  const unpaid = orders.filter(({ paymentType, paidAmount }) => paymentType && paidAmount > 0);
  const [first] = unpaid;
  if (!first) return null;
  const together = unpaid.filter(({ currencyCode }) => currencyCode === first.currencyCode);
  // If one order is paid in the pickup shop and another by invoice, no later payment suits both.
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
