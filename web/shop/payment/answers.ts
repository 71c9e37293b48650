/** The card provider's reply to a payment attempt. */
interface Reply {
  readonly success: boolean;
  readonly message?: string;
  readonly reason?: string;
  readonly resultCode?: string;
  readonly action?: Action;
  readonly refusalReasonCode?: string;
  readonly errorCode?: string;
}

/** The next step for the provider's library. `redirect` leads to the bank's page. */
export interface Action {
  readonly type?: string;
  readonly url?: string;
  readonly method?: string;
  readonly data?: Readonly<Record<string, string>>;
}

/**
 * `silent`: it is unknown whether the provider has the money, so the result of the same attempt has to be requested
 * again. `text` is a text key or the shop's own text.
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

/** Interprets a reply. Actions come before results, because any result may ask for a confirmation. */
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
