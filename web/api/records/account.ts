import { given, maybe, number, oneOf, record, text, usually, yesNo } from '../fields';
import { fileName, timeText } from './texts';

/** "Nonverified": the address isn't confirmed yet. */
export type UserType = 'Guest' | 'Nonverified' | 'Normal';

/** Data of a customer who signs in. */
const signedInFields = {
  FirstName: text,
  LastName: text,
  Email: text,
  Username: text,
  isDesigner: yesNo,
  userLoginKey: text,
  /** "1": subscribed. */
  Newsletter: oneOf('0', '1', '2', '3'),
  langCode: text,
  user_type: given<UserType>(),
  /** Only set after signing in with a password. */
  userNumber: maybe(text),
  /** Only set after signing in with a password. */
  universalID: maybe(text),
  /** "No": the customer signed in with a code and has never set a password. */
  isPassword: maybe(yesNo),
};
export const signedInCustomer = record(signedInFields);
export type SignedInCustomer = typeof signedInCustomer.value;

/** Data of a customer whose session continues in another window. */
export const handedOnCustomer = record({ ...signedInFields, userId: text, usedotp: text });

/** The account of a customer. */
export const userProfile = record({
  ID: text,
  CosUserId: text,
  userNumber: text,
  userEmail: text,
  user_type: given<UserType>(),
  FirstName: text,
  LastName: text,
  /** End of the text key "my_profile_gender_...". */
  Salutation: text,
  gender: text,
  Title: text,
  subtitle: text,
  Dateofbirth: timeText,
  Street: text,
  HouseNumber: text,
  zipCode: text,
  City: text,
  state: text,
  Country: text,
  countryName: text,
  /** "<dialling code>-<number>" or "". */
  Phone: text,
  AboutMe: text,
  ProfileImage: fileName,
  /** "1": subscribed. */
  newsletter: oneOf('0', '1', '2', '3'),
  newsletterUpdateDate: timeText,
  Status: oneOf('Active', 'Emailconfirmlink', 'Resetpasswordlink'),
  isConfirmed: yesNo,
  migrated: usually,
  /** Coupon code or "". */
  applyCoupon: text,
  referalLink: text,
  isReferalRegister: yesNo,
  referalRegisterDate: timeText,
});
export type UserProfile = typeof userProfile.value;

export const oemCountry = record({
  countryCode: text,
  countryName: text,
  ISD: text,
  MinPostalLength: number,
  PostalLength: number,
  isAlphaNumeric: yesNo,
  /** "Yes" for one country. */
  isDefault: yesNo,
});
export type OemCountry = typeof oemCountry.value;

/** A saved address. */
export const address = record({
  ID: text,
  FirstName: text,
  LastName: text,
  gender: oneOf('Neutral', 'Male', 'Female'),
  Company: text,
  /** Street. */
  Address1: text,
  /** House number. */
  Address2: text,
  City: text,
  Zip: text,
  Country: text,
  CountryName: text,
  Email: text,
  /** "<dialling code>-<number>" or "". */
  Phone: text,
  IsDefaultShipping: oneOf(0, 1),
  IsDefaultBilling: oneOf(0, 1),
});
export type Address = typeof address.value;

/** The fields of an address that the customer fills in, with the names under which the shop stores them. */
export const addressFields = {
  firstName: 'FirstName',
  lastName: 'LastName',
  gender: 'gender',
  company: 'Company',
  street: 'Address1',
  houseNumber: 'Address2',
  zip: 'Zip',
  city: 'City',
  selectedCountryCode: 'Country',
  email: 'Email',
} as const satisfies Record<string, keyof Address>;

type Fields = typeof addressFields;
export type FilledIn = { [Field in keyof Fields]: Address[Fields[Field]] };
export type StoredFields = Pick<Address, Fields[keyof Fields]>;

/** An address as it is sent to be saved. */
export interface AddressEntry extends StoredFields {
  /** Missing for a new address. */
  ID?: string;
  State: '';
  Phone: string;
  /** Missing if the default address stays the same. */
  IsDefaultShipping?: '1';
  IsDefaultBilling?: '1';
}

/** An address in an order. */
export interface AddressDetail extends FilledIn {
  /** "" when not saved yet. */
  ID: string;
  /** Country name. */
  selectedCountry: string;
  phoneExtension: string;
  phoneNo: string;
  /** "<dialling code>-<number>" or "". */
  phone: string;
}
