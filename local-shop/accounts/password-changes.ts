/*
 * Sends reset links and sets new passwords. A change is authorised either by the key of a mailed
 * link, through byLink, or by a session and the current password, through bySession; both return
 * the account to change. Saving the new hash then clears the counted attempts and ends the
 * account's mailed keys.
 */
import type { Area, Request, Shop } from '../area';
import { Refusal } from '../fields';
import { message } from '../store/texts';
import { type Account, accountOf, accountWith, updateAccount, readEmail } from './account';
import { endKeys, findKey, recordAttempt, resetAttempts, useKey } from './codes';
import { mailLink } from './letters';
import { checkPassword, hashPassword, isPassword } from './passwords';
import { proveAddress } from './proof';
import { endSessions } from './sessions';

export const passwordChanges: Area = {
  'auth/forgotpassword': {
    token: 'default',
    handle(request, shop) {
      const { data, language } = request;
      const email = readEmail(data, 'name', language);
      const account = accountWith(shop, email);
      if (!account) throw new Refusal(message(language, 'accountUnknown'));
      // The limit is three mails in ten minutes, so a fourth request gets this message and no
      // mail.
      if (!recordAttempt(shop, 'mail', email)) return { success: false, message: message(language, 'tooManyTries') };
      mailLink(shop, 'password', account, request);
      return { message: message(language, 'resetSent'), user_type: account.kind };
    },
  },
  'auth/changepassword': {
    token: 'either',
    isOnce: true,
    handle(request, shop) {
      const { data, language, token } = request;
      const password = data.text('password');
      // The program clears the password fields when it receives this detail.
      const refusal = (text: string) => new Refusal(text, { error: { detail: 'api_res_val_msg7' } });
      if (password !== data.text('repassword')) throw refusal('passwordsDiffer');
      checkPassword(password, language);
      const key = data.text('key', '');
      // findKey doesn't mark the key as used, so byLink can still redeem it. It also finds expired
      // and used keys, which byLink then refuses.
      const isConfirming = !!findKey(shop, 'verify', key);
      const account = key ? byLink(request, shop, isConfirming ? 'verify' : 'password', key) : bySession(request, shop);
      if (!account) return { success: false, message: message(language, 'currentPasswordWrong') };
      // Customers who confirm their registration on another device enter the password that they have chosen.
      if (isConfirming && isPassword(password, account.password)) {
        proveAddress(shop, account, { knowsPassword: true });
        return { message: message(language, 'emailConfirmed') };
      }
      // Opening the mailed link proves that the email address belongs to the customer.
      if (key) proveAddress(shop, account);
      // Has to follow proveAddress, which empties the password of an account that wasn't confirmed
      // yet and would erase the new one.
      updateAccount(shop, account.id, { password: hashPassword(password) });
      resetAttempts(shop, account.email);
      endKeys(shop, String(account.id));
      endSessions(shop, String(account.id), token);
      return { message: message(language, 'passwordSaved') };
    },
  },
};

/**
 * The key is marked as used even if the request is refused here, so each link gets one try.
 */
function byLink({ language }: Request, shop: Shop, purpose: 'password' | 'verify', key: string): Account {
  const code = useKey(shop, purpose, key);
  const account = code?.state === 'open' ? accountOf(shop, code.userId) : undefined;
  if (!account || account.status === 'Blocked') throw new Refusal(message(language, 'passwordLinkOld'));
  return account;
}

/** The signed-in customer's account. If it has a password, the customer has to enter it; undefined if it is wrong. */
function bySession({ data, user }: Request, shop: Shop): Account | undefined {
  if (!user || user.kind === 'Guest') throw new Refusal('signIn');
  const account = accountOf(shop, user.id);
  // Customers who have signed in only by mailed code may have no password yet, and can set their
  // first one without an old one.
  if (!account.password) return account;
  // Counted before the check, so a correct password counts too, until resetAttempts clears the
  // count.
  if (!recordAttempt(shop, 'password', account.email)) throw new Refusal('tooManyTries');
  return isPassword(data.text('oldpassword', ''), account.password) ? account : undefined;
}
