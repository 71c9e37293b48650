/*
 * Mails sign-in codes and links that carry a key. Both functions let the codes module create and
 * store the secret, of which the database keeps a digest, and put the secret itself into the mail.
 */
import { editionOf, languagePrefix } from '#editions/editions';
import type { Request, Shop } from '../area';
import { sendMail } from '../mail/mails';
import { message } from '../store/texts';
import type { Account } from './account';
import { newKey, newPasscode } from './codes';

type Language = Pick<Request, 'language' | 'oemCode'>;

export function mailPasscode(shop: Shop, { id, email }: Account, { language }: Language): void {
  // Creating the code deletes the customer's older ones, so of several mails only the latest holds
  // a working code.
  const subject = message(language, 'codeSubject', newPasscode(shop, String(id)));
  sendMail(shop, { recipient: email, subject, text: message(language, 'codeText'), link: '', language });
}

const letters = {
  password: { texts: 'reset', link: '/app/reset-password?key=' },
  verify: { texts: 'verify', link: '/app/register-confirmation?key=' },
  email: { texts: 'email', link: '/app/confirm-email?status=change&code=' },
} as const;

/** Mails a link with a new key. A link that confirms a new email address is sent to that address. */
export function mailLink(
  shop: Shop,
  purpose: keyof typeof letters,
  { id, email }: Account,
  { language, oemCode }: Language,
  newEmail = '',
): void {
  // A new email address is also stored as the key's detail, from which it is read when the link is
  // opened.
  const { texts, link } = letters[purpose];
  sendMail(shop, {
    recipient: newEmail || email,
    subject: message(language, `${texts}Subject`),
    text: message(language, `${texts}Text`),
    link: languagePrefix(editionOf(oemCode), language) + link + newKey(shop, purpose, String(id), newEmail),
    language,
  });
}
