/** What the card provider answers to an attempt, in the fields that its replies have. */
interface Reply {
  readonly success: boolean;
  readonly message?: string;
  readonly reason?: string;
  readonly resultCode?: string;
  readonly action?: Action;
  readonly refusalReasonCode?: string;
  readonly errorCode?: string;
}

/** What the provider's library does next; `redirect` leads to the bank's page. */
export interface Action {
  readonly type?: string;
  readonly url?: string;
  readonly method?: string;
  readonly data?: Readonly<Record<string, string>>;
}

/**
 * `silent`: nobody knows whether the provider has the money, so the same attempt has to be asked about again. `text` is
 * a key of the translations or the shop's own words.
 */
export type Answer =
  | { readonly kind: 'paid' | 'pending' | 'cancelled' | 'silent' }
  | { readonly kind: 'action'; readonly action: Action }
  | { readonly kind: 'refused'; readonly text: string };

const definedPaymentErrors = ['24', '20', '2', '0', '8', '4', '5', '6'];

const errorTexts: Readonly<Record<string, string>> = {
  '14_029': 'web.refusal_cvv_error_code_msg',
  '101': 'web.refusal_invalidcard_error_code_msg',
};

const kinds: Readonly<Record<string, 'paid' | 'pending' | 'cancelled'>> = {
  Authorised: 'paid',
  Pending: 'pending',
  Received: 'pending',
  Cancelled: 'cancelled',
};

/** An action comes first: a confirmation may be asked for under any result. */
export function readAnswer(reply: Reply): Answer {
  const { resultCode = '', refusalReasonCode = '', errorCode = '' } = reply;
  if (errorTexts[errorCode]) return { kind: 'refused', text: errorTexts[errorCode] };
  if (!reply.success && reply.reason !== 'refused') return { kind: 'silent' };
  if (reply.action) return { kind: 'action', action: reply.action };
  const kind = kinds[resultCode];
  if (kind) return { kind };
  if (!reply.success && reply.message) return { kind: 'refused', text: reply.message };
  const code = definedPaymentErrors.includes(refusalReasonCode) ? refusalReasonCode : '0';
  return { kind: 'refused', text: `web.refusal_reason_code_${code}` };
}
