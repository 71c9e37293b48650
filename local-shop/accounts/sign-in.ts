import type { Area, Reply, Request, Shop } from '../area';
import { Refusal } from '../fields';
import { message } from '../store/texts';
import { type Account, accountOf, accountWith, change, readEmail, signedInRecord, takeOver } from './account';
import { forgetTries, mayTry, usePasscode } from './codes';
import { isPassword } from './passwords';
import { proveAddress } from './proof';
import { closeSession, handOver, openSession, userOfCode } from './sessions';

/** Signing in, and taking a session along to another window. */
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
    handle: (request, shop) => enter(request, shop, readEmail(request.data, 'email', request.language)),
  },
  'auth/potentiallogin': {
    token: 'default',
    isOnce: true,
    handle: (request, shop) => enter(request, shop, readEmail(request.data, 'username', request.language)),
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
    handle: (request, shop) => follow(request, shop, request.data.filled('otp')),
  },
  'user/getuserbyssoid': {
    token: 'lookup',
    handle: (request, shop) => follow(request, shop, request.data.filled('sessionId')),
  },
};

/** Numbers that the program knows: 0 lets in, 5 waits for the mailed link, the others refuse. */
const codes = { welcome: 0, wrong: 2, unconfirmed: 5, blocked: 8, tooMany: 9 };

/** Signs in with a password or a mailed code. A refusal is a reply here, so that the try stays noted. */
function enter({ data, language, oemCode, user }: Request, shop: Shop, email: string): Reply {
  const refuse = (code: number, text: string) => ({
    success: code === codes.unconfirmed,
    status: { code, message: text },
    message: text,
    error: { detail: text },
  });
  const secret = data.filled('password');
  if (!mayTry(shop, 'password', email)) return refuse(codes.tooMany, message(language, 'tooManyTries'));
  const found = accountWith(shop, email);
  const hasCode = !!found && usePasscode(shop, String(found.id), secret);
  if (!found || !(hasCode || isPassword(secret, found.password)))
    return refuse(codes.wrong, message(language, 'wrongPassword'));
  if (found.status === 'Blocked') return refuse(codes.blocked, message(language, 'blocked'));
  // Who has the code reads the mails of that address.
  if (found.status === 'Unconfirmed' && !hasCode) return refuse(codes.unconfirmed, message(language, 'unconfirmed'));

  forgetTries(shop, email);
  if (hasCode) proveAddress(shop, found, user);
  change(shop, found.id, {
    // The demo's customers buy in whichever edition they sign in, in its currency.
    oemCode,
    ...(data.flag('termsDate', false) && { hasAcceptedTerms: 1 }),
    ...((data.flag('newsletter', false) || data.flag('subscribe_newsletter', false)) && { newsletter: 1 }),
  });
  if (user) takeOver(shop, user, found.id);
  return {
    status: { code: codes.welcome, message: '' },
    message: '',
    ...session(shop, accountOf(shop, found.id), language),
  };
}

/** A new session for the customer, as every way of signing in answers it. */
function session(shop: Shop, account: Account, language: string) {
  const auth = openSession(shop, String(account.id));
  return { auth, sessionId: handOver(shop, auth), data: signedInRecord(account, language) };
}

/** Opens the session that another window handed over. */
function follow({ language }: Request, shop: Shop, code: string): Reply {
  const userId = userOfCode(shop, code);
  const account = userId && accountOf(shop, userId);
  if (!account || account.status === 'Blocked') throw new Refusal(message(language, 'codeExpired'));
  const { auth, data } = session(shop, account, language);
  return { auth, data: { ...data, usedotp: code } };
}
