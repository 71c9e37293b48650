import type { FileName, TimeText, YesNo } from './texts';

/** "Nonverified": the address isn't confirmed yet. */
export type UserType = 'Guest' | 'Nonverified' | 'Normal';

/** What the shop tells of a customer who signs in. */
export interface SignedInCustomer {
  FirstName: string;
  LastName: string;
  Email: string;
  Username: string;
  isDesigner: YesNo;
  userLoginKey: string;
  /** "1": subscribed. */
  Newsletter: '0' | '1' | '2' | '3';
  langCode: string;
  user_type: UserType;
  /** Only with a password. */
  userNumber?: string;
  /** Only with a password. */
  universalID?: string;
  /** "No": signed in by a code, and never set one. */
  isPassword?: YesNo;
}

/** The account of a customer. */
export interface UserProfile {
  ID: string;
  CosUserId: string;
  userNumber: string;
  userEmail: string;
  user_type: UserType;
  FirstName: string;
  LastName: string;
  /** End of the text key "my_profile_gender_...". */
  Salutation: string;
  gender: string;
  Title: string;
  subtitle: string;
  Dateofbirth: TimeText;
  Street: string;
  HouseNumber: string;
  zipCode: string;
  City: string;
  state: string;
  Country: string;
  countryName: string;
  /** "<dialling code>-<number>" or "". */
  Phone: string;
  AboutMe: string;
  ProfileImage: FileName;
  /** "1": subscribed. */
  newsletter: '0' | '1' | '2' | '3';
  newsletterUpdateDate: TimeText;
  Status: 'Active' | 'Emailconfirmlink' | 'Resetpasswordlink';
  isConfirmed: YesNo;
  migrated: YesNo;
  /** Coupon code or "". */
  applyCoupon: string;
  referalLink: string;
  isReferalRegister: YesNo;
  referalRegisterDate: TimeText;
}

export interface OemCountry {
  countryCode: string;
  countryName: string;
  ISD: string;
  MinPostalLength: number;
  PostalLength: number;
  isAlphaNumeric: YesNo;
  /** "Yes" for one country. */
  isDefault: YesNo;
}

/** A saved address. */
export interface Address {
  ID: string;
  FirstName: string;
  LastName: string;
  gender: 'Male' | 'Female' | 'Neutral';
  Company: string;
  /** Street. */
  Address1: string;
  /** House number. */
  Address2: string;
  City: string;
  Zip: string;
  Country: string;
  CountryName: string;
  Email: string;
  /** "<dialling code>-<number>" or "". */
  Phone: string;
  IsDefaultShipping: 1 | 0;
  IsDefaultBilling: 1 | 0;
}

/** An address as it is sent to be saved. */
export interface AddressEntry {
  /** Missing for a new one. */
  ID?: string;
  FirstName: string;
  LastName: string;
  gender: Address['gender'];
  Company: string;
  Address1: string;
  Address2: string;
  City: string;
  Country: string;
  State: '';
  Zip: string;
  Email: string;
  Phone: string;
  IsDefaultShipping?: '1';
  IsDefaultBilling?: '1';
}

/** An address as the cart orders with it. */
export interface AddressDetail {
  /** "" when not saved yet. */
  ID: string;
  gender: 'Male' | 'Female' | 'Neutral';
  firstName: string;
  lastName: string;
  company: string;
  street: string;
  houseNumber: string;
  zip: string;
  city: string;
  /** Country name. */
  selectedCountry: string;
  selectedCountryCode: string;
  email: string;
  phoneExtension: string;
  phoneNo: string;
  /** "<dialling code>-<number>" or "". */
  phone: string;
}
