import type { Area, Reply, Request, Shop } from '../area';
import { Refusal } from '../fields';
import { message } from '../store/texts';
import {
  type Account,
  accountOf,
  accountWith,
  updateAccount,
  readEmail,
  signedInRecord,
  moveGuestData,
} from './account';
import { resetAttempts, recordAttempt, usePasscode } from './codes';
import { isPassword } from './passwords';
import { proveAddress } from './proof';
import { closeSession, handOver, openSession, userOfCode } from './sessions';

/** Signs customers in and out, and passes their session to another window. */
export const signIn: Area = {
  'admin/customer/checkemail': {
    token: 'default',
    handle({ data, language }, shop) {
      const account = accountWith(shop, readEmail(data, 'email', language));
      if (!account) return { success: false, message: 'Invalid', errorCode: 4, termsDate: false };
      const termsDate = !!account.hasAcceptedTerms;
      if (account.status === 'Blocked') {
        const userStatus = message(language, 'blocked');
        return { success: false, message: userStatus, userStatus, errorCode: 1, termsDate };
      }
      return {
        data: { isFirstTime: account.password ? 'No' : 'Yes', termsDate, Newsletter: String(account.newsletter) },
      };
    },
  },
  'auth/login': {
    token: 'either',
    isOnce: true,
    handle: (request, shop) => authenticate(request, shop, readEmail(request.data, 'email', request.language)),
  },
  'auth/potentiallogin': {
    token: 'default',
    isOnce: true,
    handle: (request, shop) => authenticate(request, shop, readEmail(request.data, 'username', request.language)),
  },

  'auth/logout': {
    token: 'user',
    handle({ token }, shop) {
      closeSession(shop, token);
      return {};
    },
  },

  'user/getssodetails': {
    token: 'user',
    handle({ token }, shop) {
      const sessionId = handOver(shop, token);
      return { sessionId, data: { sessionId } };
    },
  },
  'user/getotp': { token: 'user', handle: ({ token }, shop) => ({ otp: handOver(shop, token) }) },
  'user/getuserbyotp': {
    token: 'either',
    handle: (request, shop) => signInWithCode(request, shop, request.data.filled('otp')),
  },
  'user/getuserbyssoid': {
    token: 'lookup',
    handle: (request, shop) => signInWithCode(request, shop, request.data.filled('sessionId')),
  },
};

/**
 * Status codes that the program expects: 0 means signed in, 5 that the email address isn't confirmed yet. The others
 * are refusals.
 */
const codes = { welcome: 0, wrong: 2, unconfirmed: 5, blocked: 8, tooMany: 9 };

/**
 * Signs in with a password or a mailed code. Refusals are returned instead of thrown, because an exception would roll
 * back the recorded attempt.
 */
function authenticate({ data, language, oemCode, user }: Request, shop: Shop, email: string): Reply {
  const refuse = (code: number, text: string) => ({
    success: code === codes.unconfirmed,
    status: { code, message: text },
    message: text,
    error: { detail: text },
  });
  const secret = data.filled('password');
  // Passwords are longer than codes.
  const kind = /^\d{6}$/.test(secret.trim()) ? 'code' : 'password';
  if (!recordAttempt(shop, kind, email)) return refuse(codes.tooMany, message(language, 'tooManyTries'));
  const found = accountWith(shop, email);
  const hasCode = !!found && usePasscode(shop, String(found.id), secret);
  if (!found || !(hasCode || isPassword(secret, found.password)))
    return refuse(codes.wrong, message(language, 'wrongPassword'));
  if (found.status === 'Blocked') return refuse(codes.blocked, message(language, 'blocked'));
  // A customer who has the mailed code has proved that the address is theirs.
  if (found.status === 'Unconfirmed' && !hasCode) return refuse(codes.unconfirmed, message(language, 'unconfirmed'));

  resetAttempts(shop, email);
  if (hasCode) proveAddress(shop, found, { user });
  updateAccount(shop, found.id, {
    // Demo customers switch to the edition in which they sign in, so that they buy in its currency.
    oemCode,
    ...(data.flag('termsDate', false) && { hasAcceptedTerms: 1 }),
    ...((data.flag('newsletter', false) || data.flag('subscribe_newsletter', false)) && { newsletter: 1 }),
  });
  if (user) moveGuestData(shop, user, found.id);
  return {
    status: { code: codes.welcome, message: '' },
    message: '',
    ...session(shop, accountOf(shop, found.id), language),
  };
}

/** Opens a session and returns the fields that all ways of signing in have in common. */
function session(shop: Shop, account: Account, language: string) {
  const auth = openSession(shop, String(account.id));
  return { auth, sessionId: handOver(shop, auth), data: signedInRecord(account, language) };
}

/** Signs in with a code from another window. A guest's cart and projects move to the customer's account. */
function signInWithCode({ language, user }: Request, shop: Shop, code: string): Reply {
  const userId = userOfCode(shop, code);
  const account = userId && accountOf(shop, userId);
  if (!account || account.status === 'Blocked') throw new Refusal(message(language, 'codeExpired'));
  if (user) moveGuestData(shop, user, account.id);
  const { auth, data } = session(shop, account, language);
  return { auth, data: { ...data, usedotp: code } };
}
