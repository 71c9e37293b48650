import { hasEmailForm } from '#web/core/controls/email';

/** What a customer writes to the shop. */
export interface ContactWords {
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: string;
  /** Key of a text. */
  readonly subject: string;
  readonly order: string;
  readonly message: string;
  readonly code: string;
}

export type ContactProblems = { readonly [Field in keyof ContactWords]?: string };

/** What keeps a message from being sent, by field. `code` is the one to be copied. */
export function contactProblems(words: ContactWords, code: string): ContactProblems {
  const needed = (text: string) => (text.trim() ? undefined : 'web.contact_form_missing');
  const { email, phone } = words;
  return {
    firstName: needed(words.firstName),
    lastName: needed(words.lastName),
    email: needed(email) ?? (hasEmailForm(email) ? undefined : 'web.register_val_invalid_email'),
    phone: !phone || /^\+?[\d ()/-]{6,20}$/.test(phone) ? undefined : 'web.contact_form_invalid_phone_no_error_msg',
    subject: needed(words.subject),
    message: needed(words.message),
    code: needed(words.code) ?? (words.code === code ? undefined : 'web.contact_form_wrong_code'),
  };
}
