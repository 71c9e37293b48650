import type { UserType } from '../records/account';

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
  UUID?: string;
  /** "No": the account has no password yet. */
  isPassword?: 'Yes' | 'No';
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

/** The stored user. A text that holds no token is nobody, as if there were none. */
export function readUserInfo(stored = localStorage.getItem('userInfo')): UserInfo | null {
  try {
    const user = JSON.parse(stored ?? '') as UserInfo | null;
    return user?.auth ? user : null;
  } catch {
    return null;
  }
}
