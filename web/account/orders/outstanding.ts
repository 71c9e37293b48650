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

/** The orders that aren't paid yet and can be paid together. */
export function unpaidOf(orders: readonly OrderListEntry[]): readonly OrderListEntry[] {
  const unpaid = orders.filter(({ paymentType, paidAmount }) => paymentType && paidAmount > 0);
  return unpaid.filter(({ currencyCode }) => currencyCode === unpaid[0]!.currencyCode);
}

/** Adds up unpaid orders. They can only be paid later if each of them allows it. */
export function outstandingOf(together: readonly OrderListEntry[]): Outstanding | null {
  const [first] = together;
  if (!first) return null;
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
