/*
 * Creates accounts and confirms their email addresses. Visitors start as Guest, registration makes
 * them Nonverified, and proveAddress makes them Normal once a mailed key is accepted. The
 * user/guest request signs the customer in right away, while auth/register leaves the account
 * Unconfirmed and opens no session. Mails that can be requested repeatedly pass recordAttempt
 * first, and share its limit with password resets.
 */
import type { Area, Shop } from '../area';
import { Refusal } from '../fields';
import { message } from '../store/texts';
import { type Account, accountOf, accountWith, updateAccount, profileOf, readEmail, signedInRecord } from './account';
import { findKey, recordAttempt } from './codes';
import { mailLink, mailPasscode } from './letters';
import { checkPassword, hashPassword } from './passwords';
import { proveAddress } from './proof';
import { handOver, openSession } from './sessions';

/** Guest sessions, registration, and the links that confirm an email address. */
export const registration: Area = {
  'user/getguestsession': {
    token: 'default',
    handle({ oemCode }, shop) {
      const id = create(shop, { oemCode, kind: 'Guest' });
      const userAuth = openSession(shop, id);
      return { userAuth, userType: 'Guest', userNumber: id, sessionId: handOver(shop, userAuth) };
    },
  },
  'user/guest': {
    token: 'either',
    isOnce: true,
    handle(request, shop) {
      const { data, language, user, oemCode } = request;
      const email = readEmail(data, 'email', language);
      const known = accountWith(shop, email);
      // This branch needs no password and accepts known addresses as well, so it has to come
      // before the check that refuses them.
      if (data.flag('generateOtp', false)) {
        // Tested before an account is created, so a refused request leaves no new row behind.
        if (!recordAttempt(shop, 'mail', email)) return { success: false, message: message(language, 'tooManyCodes') };
        // A customer without an account can also sign in by code. This creates the account.
        const id = known?.id ?? create(shop, { oemCode, kind: 'Nonverified', email });
        mailPasscode(shop, accountOf(shop, id), request);
        return { message: message(language, 'codeSent') };
      }

      if (known) throw new Refusal(message(language, 'emailTaken'));
      const password = data.text('password');
      checkPassword(password, language);
      // A guest who registers keeps cart, photos and projects.
      const id = user?.kind === 'Guest' ? user.id : create(shop, { oemCode, kind: 'Nonverified' });
      // Sets kind and email here rather than in create, because a guest's existing row needs them
      // too. The profile is written only for invited customers.
      updateAccount(shop, id, {
        kind: 'Nonverified',
        email,
        password: hashPassword(password),
        hasAcceptedTerms: 1,
        newsletter: Number(data.flag('newsletter', false) || data.flag('subscribe_newsletter', false)),
        ...(isInvited(shop, data.text('fromReferal', '')) && { profile: JSON.stringify({ applyCoupon: 'DANKE5' }) }),
      });
      // Read again after the update, so that the mail, the returned record and userType show the
      // new address and kind.
      const account = accountOf(shop, id);
      mailLink(shop, 'verify', account, request);
      return {
        user: signedInRecord(account, language),
        userAuth: openSession(shop, id),
        userType: account.kind,
        userNumber: id,
        message: message(language, 'registered'),
      };
    },
  },
  /** Registers a customer who can sign in only after confirming the email address. */
  'auth/register': {
    token: 'default',
    isOnce: true,
    handle(request, shop) {
      const { data, language, oemCode } = request;
      const email = readEmail(data, 'name', language);
      if (accountWith(shop, email)) throw new Refusal(message(language, 'emailTaken'));
      const password = data.text('password');
      checkPassword(password, language);
      const profile = {
        FirstName: data.text('firstname', ''),
        LastName: data.text('lastname', ''),
        gender: data.text('salutation', ''),
      };
      const id = create(shop, { oemCode, kind: 'Nonverified', email });
      // Unlike user/guest, this sets the status to Unconfirmed, which proveAddress later turns
      // into Active.
      updateAccount(shop, id, {
        password: hashPassword(password),
        status: 'Unconfirmed',
        hasAcceptedTerms: 1,
        newsletter: Number(data.flag('newletterAllowed', false)),
        profile: JSON.stringify(profile),
      });
      mailLink(shop, 'verify', accountOf(shop, id), request);
      return {};
    },
  },

  'auth/emailverify': {
    token: 'default',
    isOnce: true,
    handle({ data, language, user }, shop) {
      // The key is only looked up, not used. If the password is still needed, the same key has to
      // stay open for auth/changepassword; otherwise proveAddress ends it with the account's other
      // keys when it confirms the address.
      const code = findKey(shop, 'verify', data.filled('key'));
      if (code?.state !== 'open') return { success: false, code: '5', message: message(language, 'mailedLinkOld') };
      const account = accountOf(shop, code.userId);
      if (account.status === 'Blocked') throw new Refusal('blocked');
      // Anyone could have registered with this address. Customers who aren't signed in have to send the password with
      // the key, as for a new password.
      if (account.password && user?.id !== String(account.id))
        return { success: false, code: '6', message: message(language, 'passwordNeeded') };
      // Passing the user lets a signed-in customer keep password and sessions. An account without
      // a password can also get here without its session, and then its old sessions end.
      proveAddress(shop, account, { user });
      return { message: message(language, 'emailConfirmed') };
    },
  },
  'auth/resendverification': {
    token: 'either',
    handle(request, shop) {
      const { data, language } = request;
      // The field contains either an email address or the key of an expired link.
      const sent = data.filled('email');
      // The state is ignored on purpose of the lookup: an expired or used key still tells whose
      // account it is. Text that matches no key is treated as an email address.
      const key = findKey(shop, 'verify', sent);
      const account = key ? accountOf(shop, key.userId) : accountWith(shop, sent.toLowerCase());
      if (!account) throw new Refusal(message(language, 'accountUnknown'));
      if (account.status === 'Blocked') throw new Refusal('blocked');
      // Counted by the account's address, so sending a key instead of the address doesn't get
      // round the limit.
      if (!recordAttempt(shop, 'mail', account.email))
        return { success: false, message: message(language, 'tooManyCodes') };
      mailLink(shop, 'verify', account, request);
      return { message: message(language, 'registered') };
    },
  },

  'user/referralregister': {
    token: 'user',
    handle({ data, user }, shop) {
      const profile = profileOf(accountOf(shop, user.id));
      const isReferalRegister = data.word('isReferalRegister', ['Yes', 'No']);
      const referalRegisterDate = shop.now().toISOString();
      // Spreading the stored profile first keeps its other entries. isInvited later reads
      // isReferalRegister from here to decide whether a friend's registration earns the coupon.
      updateAccount(shop, user.id, { profile: JSON.stringify({ ...profile, isReferalRegister, referalRegisterDate }) });
      return {};
    },
  },
  'user/partnerpage': {
    token: 'default',
    handle({ data }) {
      // Refuses whatever code is sent, as no partners are kept here.
      throw new Refusal(`There is no partner "${data.filled('referalCode')}".`);
    },
  },
};

/** Whether the customer registered by the referral link of somebody who takes part in referrals. */
const isInvited = (shop: Shop, code: string): boolean => {
  // The code is the user id that ends the referalLink of the profile record. Text that isn't a
  // number, such as "abc", gives NaN and is looked up as 0.
  const friend = shop.database.get<Account>('select * from users where id = ?', Number(code) || 0);
  return !!friend && profileOf(friend).isReferalRegister === 'Yes';
};

/**
 * Adds a user and returns its id as text, the form in which sessions, keys and user.id carry it.
 * Without an email address the column is stored empty.
 */
function create(
  { database, now }: Shop,
  { oemCode, kind, email = '' }: Pick<Account, 'oemCode' | 'kind'> & Partial<Pick<Account, 'email'>>,
): string {
  return String(database.insert('users', { oemCode, kind, email, created: now().toISOString() }));
}
