import type { AddressDetail } from '#web/api/records/account';

/** What is to be paid, and by whom. The orders exist already: nobody pays for something that the shop doesn't know. */
export interface Bill {
  /** Order numbers joined by ",". */
  readonly orderNumber: string;
  /** 38.4 */
  readonly amount: number;
  readonly currency: string;
  /** Of the billing address. */
  readonly countryCode: string;
  /** The route to which a bank's page sends the customer back. */
  readonly returnTo: string;
  /** Set for orders that were placed before: their payment ends on the orders page. */
  readonly paymentType?: 'instant' | 'repayment';
  /** Fills the form of a direct debit. */
  readonly payer?: AddressDetail;
}

/**
 * `paid`: the provider has the money. `pending`: it has the payment, and the money follows. `agreed`: the customer pays
 * later, and the shop knows. `unpaid`: the customer gave up, and has been told of every refusal.
 */
export type PaymentOutcome = 'paid' | 'pending' | 'agreed' | 'unpaid';

/** Providers count in the smallest unit. */
export const inCents = (amount: number): number => Math.round(Math.round(amount * 1000) / 10);
