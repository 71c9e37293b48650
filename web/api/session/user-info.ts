import type { SignedInCustomer, UserType } from '../records/account';

/** The user of the shop: a customer, or a guest with a session. Stored as text in local storage. */
export interface UserInfo {
  /** The user's token. */
  auth: string;
  userType: UserType;
  FirstName: string;
  LastName: string;
  langCode: string;
  /** 1 and "1": subscribed. */
  Newsletter: 0 | 1 | '0' | '1' | '2' | '3';
  /** The session's number, which is part of the addresses of editors and previews. */
  SSO_ID: string;
  userId?: string;
  Email?: string;
  /** Whether the customer has asked for a new e-mail address, which a mailed link has to confirm. */
  awaitsNewEmail?: boolean;
  Username?: string;
  isDesigner?: 'Yes' | 'No';
  userLoginKey?: string;
  /** Status code of the successful sign-in. */
  status?: number;
  /** The account's number, which is the same in all shops. */
  UUID?: string;
  /** "No": the account has no password yet. */
  isPassword?: 'Yes' | 'No';
  /** Whether a guest may see the photo library. */
  allowToMyphotos?: boolean;
  Title?: string;
  subTitle?: string;
  HouseNumber?: string;
  Street?: string;
  Phone?: string;
  Zipcode?: string;
  City?: string;
  Dateofbirth?: string;
  Gender?: string;
}

/** Reads the stored user. Returns null if the text can't be read or has no token. */
export function readUserInfo(stored = localStorage.getItem('userInfo')): UserInfo | null {
  try {
    const user = JSON.parse(stored ?? '') as UserInfo | null;
    return user?.auth ? user : null;
  } catch {
    return null;
  }
}

/** The customer data that every kind of sign-in returns. */
export const customerOf = (data: SignedInCustomer, auth: string, SSO_ID: string) => ({
  FirstName: data.FirstName,
  LastName: data.LastName,
  Email: data.Email,
  Username: data.Username,
  isDesigner: data.isDesigner,
  auth,
  userType: data.user_type,
  userLoginKey: data.userLoginKey,
  Newsletter: data.Newsletter,
  langCode: data.langCode,
  isPassword: data.isPassword,
  userId: data.userNumber,
  SSO_ID,
});

interface NewSession {
  userAuth: string;
  userType: UserType;
  userNumber: string;
}

/** A guest, or a customer who has just registered. The shop doesn't know their name yet. */
export const newcomerOf = ({ userAuth, userType, userNumber }: NewSession, langCode: string, SSO_ID: string) => ({
  auth: userAuth,
  langCode,
  userType,
  FirstName: '',
  LastName: '',
  Newsletter: 0 as const,
  SSO_ID,
  userId: userNumber,
});

/** The fields that identify a customer, even in a new session. */
export type Identity = Pick<UserInfo, 'userId' | 'Email' | 'userType'>;

/**
 * Whether both are the same account or the same guest. Compares the users' numbers, because e-mail addresses change.
 * Only some kinds of sign-in don't return the number.
 */
export const isSameUser = (one: Identity, other: Identity): boolean =>
  one.userId && other.userId ? one.userId === other.userId : !!one.Email && one.Email === other.Email;

/** Whether the owner's work may continue under this user. A guest's work goes to the customer who signs in. */
export function isSameCustomer(owner: Identity | null, user: Identity | null): boolean {
  if (!user) return false;
  return !owner || owner.userType === 'Guest' || isSameUser(owner, user);
}

/** The name for greeting a customer. Empty for a guest. */
export const displayName = (user: UserInfo | null): string =>
  `${user?.FirstName ?? ''} ${user?.LastName ?? ''}`.trim() || (user?.Email ?? '');
