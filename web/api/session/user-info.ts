import type { SignedInCustomer, UserType } from '../records/account';

/** Who uses the shop: a customer, or a guest with a session of the shop. Kept as text in local storage. */
export interface UserInfo {
  /** The user's token. */
  auth: string;
  userType: UserType;
  FirstName: string;
  LastName: string;
  langCode: string;
  /** 1 and "1": subscribed. */
  Newsletter: 0 | 1 | '0' | '1' | '2' | '3';
  /** Number of the session, which editors and previews carry in their address. */
  SSO_ID: string;
  userId?: string;
  Email?: string;
  Username?: string;
  isDesigner?: 'Yes' | 'No';
  userLoginKey?: string;
  /** Code of the reply that let the customer in. */
  status?: number;
  /** The account's number in all shops. */
  UUID?: string;
  /** "No": the account has no password yet. */
  isPassword?: 'Yes' | 'No';
  /** A guest who may see the photo library. */
  allowToMyphotos?: boolean;
  /** The customer has read what the editor's assistant does. */
  knowsAssistant?: boolean;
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

/** The stored user. Without a token it is nobody, and so is a text that can't be read. */
export function readUserInfo(stored = localStorage.getItem('userInfo')): UserInfo | null {
  try {
    const user = JSON.parse(stored ?? '') as UserInfo | null;
    return user?.auth ? user : null;
  } catch {
    return null;
  }
}

/** What each way into the shop tells of a customer. */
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
  SSO_ID,
});

interface NewSession {
  userAuth: string;
  userType: UserType;
  userNumber: string;
}

/** A guest, or a customer who has just registered: the shop knows no name yet. */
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

/** Tells customers apart, also in a new session. */
export type Identity = Pick<UserInfo, 'userId' | 'Email' | 'userType'>;

/** Whether what somebody began goes on under that user. A guest's things go with whoever signs in. */
export function isSameCustomer(owner: Identity | null, user: Identity | null): boolean {
  if (!user) return false;
  if (!owner || owner.userType === 'Guest') return true;
  // Not every way into the shop tells the number.
  return owner.userId && user.userId ? owner.userId === user.userId : owner.Email === user.Email;
}

/** How a customer is greeted; empty for a guest. */
export const displayName = (user: UserInfo | null): string =>
  `${user?.FirstName ?? ''} ${user?.LastName ?? ''}`.trim() || (user?.Email ?? '');
