/**
 * The payment provider's records. Only these records decide whether an order is paid. "approved" means that the
 * customer has agreed and the shop may take the money. `due` is the time at which a pending payment completes by
 * itself, or until which the customer is expected to approve it.
 */
export const paymentTables = `
  create table if not exists payments (
    id text primary key,
    uniqueKey text unique,
    reference text not null,
    amount integer not null,
    currency text not null,
    method text not null,
    state text not null check (state in ('waiting', 'approved', 'pending', 'authorised', 'refused', 'cancelled', 'failed')),
    reason text not null default '',
    returnUrl text not null default '',
    isForm integer not null default 0,
    due text not null default '',
    answer text not null default ''
  );
  create index if not exists paymentsByReference on payments (reference);`;

export type PaymentState = 'waiting' | 'approved' | 'pending' | 'authorised' | 'refused' | 'cancelled' | 'failed';

export interface Payment {
  readonly id: string;
  /** Key that the page creates for each attempt, by which a repeated request is recognized. */
  readonly uniqueKey: string | null;
  /** Comma-separated order numbers. */
  readonly reference: string;
  /** In cents. */
  readonly amount: number;
  readonly currency: string;
  readonly method: string;
  readonly state: PaymentState;
  readonly reason: string;
  /** Page to which the customer returns from the provider's page. */
  readonly returnUrl: string;
  /** 1 if the provider's page was opened by a form and has to answer in the older format. */
  readonly isForm: number;
  readonly due: string;
  /** JSON of the provider's first answer. */
  readonly answer: string;
}
