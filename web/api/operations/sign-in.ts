import { code, flag, given, maybe, oneOf, record, text, yesNo } from '../fields';
import { asPhone, lang, oem, post, read } from '../operation';
import { handedOnCustomer, signedInCustomer } from '../records/account';
import type { UserType } from '../records/account';

/** The result of a sign-in. `status.code` tells whether it worked, not `success`. */
const session = record({
  status: maybe(record({ code: maybe(code), message: maybe(text) })),
  /** The user's token. */
  auth: text,
  sessionId: maybe(text),
  data: maybe(signedInCustomer),
});

const newSession = {
  userAuth: text,
  userType: given<UserType>(),
  /** Becomes `userId`. */
  userNumber: text,
};

/** Signing in, registering, and continuing a session in another window. Screens use `session/` instead. */
export const signIn = {
  /** With a guest's token, the guest's cart and projects move to the account. `password` may be a mailed code. */
  login: post('auth/login', 'user-or-default', {
    password: text,
    email: text,
    OEM: oem,
    langCode: lang,
    device: text,
    termsDate: maybe<boolean | ''>(''),
    newsletter: maybe<boolean | ''>(''),
  }).answers(session, session),

  /** Ends the session of the token in the request. */
  logout: post('auth/logout', 'user', {}).answers(),

  loginWithOtp: post(
    'auth/potentiallogin',
    'default',
    { username: text, password: text, otp: text },
    { top: { application: 'ng-apis' } },
  ).answers(session, session),

  register: post('auth/register', 'default', {
    OEM: oem,
    langCode: lang,
    name: text,
    password: text,
    salutation: given<'male' | 'female' | 'other' | ''>(),
    firstname: text,
    lastname: text,
    buisinessName: maybe(''),
    vatNumber: maybe(''),
    companyWebsiteUrl: maybe(''),
    expectedAmount: maybe(''),
    licenseImage: maybe(''),
    type: maybe(''),
    newletterAllowed: given<'true' | 'false' | ''>(),
  }).answers(),

  /** Registers a customer. With `generateOtp`, mails a sign-in code instead, unless too many were requested. */
  guestCustomerRegister: post('user/guest', 'user-or-default', {
    oemCode: oem,
    langCode: lang,
    email: text,
    password: text,
    newsletter: given<'true' | 'false' | ''>(),
    confirmationUri: 'register-confirmation',
    fromReferal: given<string | null>(),
    referalType: given<string | null>(),
    generateOtp: given<boolean>(),
  }).answers(newSession),

  getGuestSession: read('user/getguestsession', 'default', {
    oemCode: oem,
    langCode: lang,
    fromReferal: given<string | null>(),
    referalType: given<string | null>(),
  }).answers({ ...newSession, sessionId: text }),

  /** What the shop knows about an email address. A refusal with `errorCode` 4 means that it has no account yet. */
  checkValidEmailOnly: read('admin/customer/checkemail', 'default', {
    oemCode: oem,
    email: text,
    langCode: lang,
  }).answers(
    { data: maybe(record({ isFirstTime: yesNo, termsDate: flag, Newsletter: oneOf('0', '1') })) },
    record({
      /** 1, 2, 3 and 5: the address is blocked, and `userStatus` says why. */
      errorCode: maybe(code),
      userStatus: maybe(text),
      termsDate: maybe(flag),
    }),
  ),

  forgetPassword: post('auth/forgotpassword', 'default', {
    OEM: oem,
    langCode: lang,
    name: text,
    loginUrl: maybe('reset-password'),
  }).answers({ user_type: given<UserType>() }),

  /** Sets a password, using the key from the link in a mail. */
  resetPassword: post('auth/changepassword', 'default', {
    langCode: lang,
    OEM: oem,
    key: text,
    password: text,
    repassword: text,
    loginUrl: '',
    userName: text,
  }).answers(),

  /** Changes the password of the signed-in customer. The old password is required unless the account has none yet. */
  resetOTPPassword: post('auth/changepassword', 'user', {
    langCode: lang,
    OEM: oem,
    key: '',
    password: text,
    repassword: text,
    loginUrl: '',
    userName: text,
    oldpassword: maybe<string>(),
  }).answers(),

  /** Confirms an address with the key of the mailed link. If refused with code "5", offer to send the mail again. */
  emailConfirmation: post('auth/emailverify', 'default', { oemCode: oem, langCode: lang, key: text }).answers(
    {},
    record({ code: maybe(text) }),
  ),

  resendVerificationMail: post('auth/resendverification', 'user-or-default', {
    email: text,
    oemCode: oem,
    langCode: lang,
  }).answers(),

  /** The session's number, which is part of the addresses of editors and previews. */
  getSsoId: read(
    'user/getssodetails',
    'user',
    { oemCode: oem, password: maybe(''), clientVersion: 'v1.2' },
    asPhone,
  ).answers({ sessionId: text }),

  /** A code that opens this session in another window. */
  getOtp: read('user/getotp', 'user-or-default', { oemCode: oem }, asPhone).answers({ otp: text }),

  /** Returns the session for a code from `getOtp`. The code is valid as long as its session and can be used again. */
  getSessionOtp: read(
    'user/getuserbyotp',
    'user-or-default',
    { otp: text, oemCode: oem },
    { ...asPhone, mayBeNo: true },
  ).answers({ auth: text, data: handedOnCustomer }),

  getUserDetailBySessionId: read(
    'user/getuserbyssoid',
    'lookup',
    { sessionId: text, oemCode: oem },
    { mayBeNo: true },
  ).answers({ auth: text, data: signedInCustomer }),
};
