import { code, given, listOf, maybe, number, record, text, usually } from '../fields';
import { application, asPhone, lang, oem, post, read } from '../operation';
import { address, oemCountry, userProfile } from '../records/account';
import type { AddressEntry } from '../records/account';

/** The customer's profile, addresses and newsletter, and messages to the shop. */
export const account = {
  getprofileDetails: read('user/getprofiledetails', 'user', { oemCode: oem, langCode: lang }).answers({
    data: userProfile,
    oemCountries: listOf(oemCountry),
    businessInfo: maybe(record({ resellerStatus: text })),
  }),

  /** Fields that aren't given keep their values. */
  updateProfileData: post(
    'user/updateprofile',
    'user',
    {
      displayEmail: maybe<string>(),
      application,
      firstName: maybe<string>(),
      lastName: maybe<string>(),
      houseNumber: maybe<string>(),
      street: maybe<string>(),
      city: maybe<string>(),
      country: maybe<string>(),
      /** "<dialling code>-<number>". */
      phone: maybe<string>(),
      zipCode: maybe<string>(),
      state: maybe<string>(),
      /** "YYYY-MM-DD". */
      dateofbirth: maybe<string>(),
      gender: maybe<string>(),
      aboutMe: maybe<string>(),
      title: maybe<string>(),
      subtitle: maybe<string>(),
      newsletter: maybe<'true' | 'false'>(),
      email_occassion_reminder: maybe<string>(),
      email_pb_creation_update: maybe<string>(),
      email_alerts: maybe<string>(),
      buisinessName: maybe<string>(),
      vatNumber: maybe<string>(),
      companyWebsiteUrl: maybe<string>(),
      expectedAmount: maybe<string>(),
      licenseImage: maybe<string>(),
      type: maybe<string>(),
      aboutBusiness: maybe<string>(),
      from: maybe<'profile'>(),
    },
    { body: 'form' },
  ).answers(),

  /** `code` 1: a mail is on its way, 2: the address is taken. The old address is valid until the link is opened. */
  updateUserEmail: post('admin/customer/updateemail', 'user', {
    langCode: lang,
    oemCode: oem,
    newemail: text,
    oldemail: text,
  }).answers({ code }, record({ code: maybe(code) })),

  /**
   * Confirms a new address. Codes of a refusal: "2" unknown user, "3" expired, "4" taken, "5" account deleted, "6" if
   * the customer has to enter the password, which is sent with `key`.
   */
  setUpdateUserEmail: post('admin/customer/setupdatedemail', 'default', { code: text, status: text }).answers(
    {},
    record({ code: maybe(text), key: maybe(text) }),
  ),

  deleteUserProfile: post('user/deleteprofile', 'user', { oemCode: oem, email: text, reason: text }).answers(),

  getShippingAndBillingAddress: read('user/getaddress', 'user', { langCode: lang, oemCode: oem }).answers({
    data: listOf(address),
    billingAddressEditable: usually,
  }),

  /** The shipping address comes first, then the billing address. With an ID, the saved address is changed. */
  setShippingAndBillingAddress: post('user/setaddress', 'user', {
    address: given<AddressEntry[]>(),
    from: maybe<'cart' | 'profile' | ''>('cart'),
  }).answers(),

  deleteAddress: post('user/deleteaddress', 'user', { oemCode: oem, ID: text }).answers(),

  newsletterSubscribe: post('user/newsletter', 'default', {
    OEM: oem,
    langCode: lang,
    email: text,
    type: 'subscribe',
  }).answers(),

  newsletterUnsubscribe: post('user/newsletter', 'user-or-default', {
    langCode: lang,
    OEM: oem,
    email: text,
    type: 'unsubscribe',
    reason: text,
    /** "loggedIn", or the code of the mailed link. */
    oemEmailCode: text,
    pfCode: maybe(''),
    code: maybe(''),
  }).answers(),

  /** Passes on the fields of the link in the mail unchanged. */
  edmUnsubscribe: post(
    'user/unsubscribeedmemail',
    'default',
    (fields: Readonly<Record<string, string>>) => fields,
  ).answers(),

  userReferralRegister: post('user/referralregister', 'user', { oemCode: oem, isReferalRegister: 'Yes' }).answers(),

  /** `status` 208: the account was moved before. */
  acceptNewMigration: post('user/acceptmigration', 'user', { oemCode: oem, langCode: lang }).answers(
    { status: code },
    record({ status: maybe(code) }),
  ),

  getCounts: read('account/counts', 'user', { userId: text, langCode: lang }).answers({
    projectCount: number,
    shareProjectCount: number,
    orderCount: number,
  }),

  getUserCreditLimit: read('user/creditlimit', 'user', { oemCode: oem }).answers({
    data: record({ availableCreditLimit: number, userOrderLength: number }),
  }),

  addToContactUsRegisteredCustomer: post(
    'admin/contact/case',
    'default',
    {
      application,
      email: text,
      subject: text,
      emailMessage: text,
      orderno: maybe(''),
      type: 'Manual',
      action: 'contact',
      CosUserName: maybe(''),
      oemCode: oem,
      nature: maybe(''),
      source: maybe(''),
      webBrowser: maybe(''),
      operatingSystem: maybe(''),
      version: maybe(''),
      ccToMe: 'No',
      firstName: text,
      lastName: text,
      langCode: lang,
      phoneNo: maybe<string>(),
      'attachement[]': maybe<readonly Blob[]>(),
    },
    { body: 'form' },
  ).answers(),

  getStarRating: post(
    'device/appratings',
    'user-or-default',
    {
      OEM: oem,
      langCode: lang,
      /** 1 to 5. */
      starsCount: number,
      comment: text,
      phoneNo: '',
      appVersion: application,
      deviceModel: text,
      /** The route where the customer gave the rating. */
      pageSlug: text,
      firstName: text,
      lastName: text,
      email: maybe<string>(),
      orderNo: text,
    },
    asPhone,
  ).answers(),

  gettingLastRatingTime: read(
    'device/getlastratingdate',
    'user',
    { OEM: oem, langCode: lang, appVersion: application },
    asPhone,
  ).answers({ lastRatingDate: text }),
};
