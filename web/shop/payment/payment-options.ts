import type { OrderListEntry } from '#web/api/records/orders';

const known = ['Adyen', 'Stripe', 'Paygate', 'PayPal', 'In-Shop', 'Invoice', 'Prepayment'] as const;

/** Under these names the shop's settings list the ways to pay. "Adyen" is the drop-in: cards, wallets and more. */
export type PaymentOption = (typeof known)[number];
export type LaterOption = Extract<PaymentOption, 'In-Shop' | 'Invoice' | 'Prepayment'>;

export const isLater = (option: PaymentOption): option is LaterOption =>
  option === 'In-Shop' || option === 'Invoice' || option === 'Prepayment';

/** What each is called on its button, with its icon. */
export const optionLooks: Readonly<Record<PaymentOption, { text: string; icon: string }>> = {
  Adyen: { text: 'web.checkout_payment_others_options_btn', icon: 'credit-card' },
  Stripe: { text: 'web.checkout_stripe_payment_cta', icon: 'credit-card' },
  Paygate: { text: 'web.checkout_payment_sepa_btn', icon: 'building-bank' },
  PayPal: { text: 'web.checkout_payment_paypal_btn', icon: 'brand-paypal' },
  'In-Shop': { text: 'web.checkout_payment_inshop_btn', icon: 'building-store' },
  Invoice: { text: 'web.checkout_payment_invoice_btn', icon: 'file-invoice' },
  Prepayment: { text: 'web.checkout_payment_prepayment_btn', icon: 'cash' },
};

const listedIn = (settings: string) => [...new Set(settings.split(',').map((name) => name.trim()))];

/** The ways to pay a new order, in the shop's order. Where it is collected, it can be paid; what is sent can be paid before or after. */
export function optionsForOrder(
  settings: string,
  order: { isPickup: boolean; mayOwe: boolean; isOnPaymentPage?: boolean },
): PaymentOption[] {
  const names = listedIn(settings);
  const isOffered: Partial<Record<PaymentOption, boolean>> = {
    'In-Shop': order.isPickup,
    Invoice: !order.isPickup && order.mayOwe,
    Prepayment: !order.isPickup,
    // The drop-in brings PayPal along.
    PayPal: !names.includes('Adyen') || order.isOnPaymentPage === true,
    // The payment page leaves cards and accounts to the drop-in.
    ...(order.isOnPaymentPage && { Stripe: false, Paygate: false, Prepayment: false }),
  };
  return names.flatMap((name) => known.find((option) => option === name && (isOffered[option] ?? true)) ?? []);
}

/** The ways to pay what an earlier order still owes. */
export function optionsForOutstanding(
  settings: string,
  order: Pick<OrderListEntry, 'paymentType' | 'isPickup' | 'isHideInvoiceBtn'>,
): PaymentOption[] {
  const names = listedIn(settings);
  const canWait = order.paymentType === 'repayment' && names.some((name) => name !== 'PayPal' && name !== 'Adyen');
  const isPickup = order.isPickup === 'Yes';
  return [
    ...(['Adyen', 'PayPal'] as const).filter((option) => names.includes(option)),
    ...(canWait && isPickup ? (['In-Shop'] as const) : []),
    ...(canWait && !isPickup && !order.isHideInvoiceBtn ? (['Invoice'] as const) : []),
  ];
}

/** Whether the customer may pay by invoice. Without an answer of the shop nobody may. */
export function mayOwe(customer: {
  userType: string | undefined;
  /** Orders before this one. */
  userOrderLength?: number;
  availableCreditLimit?: number;
  amount: number;
  hasSameAddresses: boolean;
}): boolean {
  const { userOrderLength, availableCreditLimit } = customer;
  if (customer.userType !== 'Normal' || userOrderLength === undefined || availableCreditLimit === undefined)
    return false;
  return (userOrderLength > 0 || customer.hasSameAddresses) && customer.amount <= availableCreditLimit;
}
