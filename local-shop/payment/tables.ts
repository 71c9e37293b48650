/**
 * What the payment provider knows. An order is paid only by what stands here. "approved": the customer has agreed and the
 * shop may take the money; `due`: when a pending payment goes through by itself.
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
  /** The page makes one for each attempt, so that a repeated request is known. */
  readonly uniqueKey: string | null;
  /** Order numbers joined by ",". */
  readonly reference: string;
  /** In cents. */
  readonly amount: number;
  readonly currency: string;
  readonly method: string;
  readonly state: PaymentState;
  readonly reason: string;
  /** Where the customer goes on after the provider's own page. */
  readonly returnUrl: string;
  /** The provider's page was asked for by a form, and answers in that older way. */
  readonly isForm: number;
  readonly due: string;
  /** JSON of the first answer. */
  readonly answer: string;
}
