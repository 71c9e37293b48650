import type { OrderListEntry } from '#web/api/records/orders';

const known = ['Adyen', 'Stripe', 'Paygate', 'PayPal', 'In-Shop', 'Invoice', 'Prepayment'] as const;

/** The payment options, by their names in the shop's settings. "Adyen" is the drop-in with cards, wallets and more. */
export type PaymentOption = (typeof known)[number];
export type LaterOption = Extract<PaymentOption, 'In-Shop' | 'Invoice' | 'Prepayment'>;

export const isLater = (option: PaymentOption): option is LaterOption =>
  option === 'In-Shop' || option === 'Invoice' || option === 'Prepayment';

/** Text and icon of the button for each payment option. */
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

/**
 * Returns the payment options for a new order, in the order of the shop's settings. Orders for pickup can be paid in
 * the pickup shop, others by prepayment or invoice.
 */
export function optionsForOrder(
  settings: string,
  order: { isPickup: boolean; mayOwe: boolean; isOnPaymentPage?: boolean },
): PaymentOption[] {
  const names = listedIn(settings);
  const isOffered: Partial<Record<PaymentOption, boolean>> = {
    'In-Shop': order.isPickup,
    Invoice: !order.isPickup && order.mayOwe,
    Prepayment: !order.isPickup,
    // The drop-in already contains PayPal.
    PayPal: !names.includes('Adyen') || order.isOnPaymentPage === true,
    // On the payment page, the drop-in handles cards and bank accounts.
    ...(order.isOnPaymentPage && { Stripe: false, Paygate: false, Prepayment: false }),
  };
  return names.flatMap((name) => known.find((option) => option === name && (isOffered[option] ?? true)) ?? []);
}

/** Returns the payment options for the outstanding amount of earlier orders. */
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
  /** Number of previous orders. */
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
