import type { AddressDetail } from '#web/api/records/account';

/**
 * What has to be paid, and by whom. The orders already exist, so that nobody pays for something that the shop doesn't
 * know.
 */
export interface Bill {
  /** Order numbers joined by ",". */
  readonly orderNumber: string;
  /** In the main unit of the currency, such as 38.4. */
  readonly amount: number;
  readonly currency: string;
  /** Country of the billing address. */
  readonly countryCode: string;
  /** The route to which a bank's page sends the customer back. */
  readonly returnTo: string;
  /** Set for orders that were placed before: their payment ends on the orders page. */
  readonly paymentType?: 'instant' | 'repayment';
  /** Prefills the form for a direct debit. */
  readonly payer?: AddressDetail;
}

/**
 * `paid`: the provider has the money. `pending`: it has the payment, and the money follows. `agreed`: the customer pays
 * later, and the shop knows. `unpaid`: the customer gave up, and has been told of every refusal.
 */
export type PaymentOutcome = 'paid' | 'pending' | 'agreed' | 'unpaid';

/** Payment providers expect amounts in the smallest unit. */
export const inCents = (amount: number): number => Math.round(Math.round(amount * 1000) / 10);
