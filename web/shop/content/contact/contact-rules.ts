import { hasEmailForm } from '#web/core/controls/email';

/** The contents of the contact form. */
export interface ContactWords {
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: string;
  /** Text key of the subject. */
  readonly subject: string;
  readonly order: string;
  readonly message: string;
  readonly code: string;
}

export type ContactProblems = { readonly [Field in keyof ContactWords]?: string };

/** Returns the problems of a message by field. `code` is the one that the customer has to copy. */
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
