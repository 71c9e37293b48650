import { given, maybe, number, oneOf, record, text, yesNo } from '../fields';
import { fileName, wholeText } from './texts';

/** Sales settings of this edition's shop. */
export const shopSettings = record({
  /** "Yes" and "Double" show the newsletter checkbox. With "Double", the customer also has to confirm by mail. */
  newsLetterOptIn: oneOf('Yes', 'Double', 'No'),
  isMigrationRedirect: yesNo,
  isMigrationActive: yesNo,
  /** In the order shown, joined by ",": Adyen, Stripe, Paygate, PayPal, Invoice, Prepayment, In-Shop. */
  paymentOptions: text,
  /** The shop's client ID at PayPal. */
  clientId: text,
  paypalAction: given<'clientSide' | 'serverSide'>(),
  payPalIntentType: given<'authorize' | 'capture'>(),
  stripeClientKey: text,
  stripePaymentType: given<'charge' | 'intent'>(),
  /** Bank account for payments in advance. Some shops don't provide it here. */
  bankAccount: maybe(record({ owner: text, iban: text, bic: text })),
});
export type ShopSettings = typeof shopSettings.value;

/** Addresses that replace those of the edition. */
export interface EditionAddresses {
  oem_code?: string;
  settings?: {
    cdn?: { cdn_resource_url?: string; cdn_lambda_url?: string };
    site_url?: string;
    default_language?: string;
    /** The path of each page in each language, by page key. */
    url?: Record<string, Record<string, string>[]>;
  };
}

export const shippingChoice = record({
  shippingType: text,
  firstPrice: number,
  deliveryDays: number,
  shippingDaysOffset: number,
});
export type ShippingChoice = typeof shippingChoice.value;

/** A promotion on the content pages. */
export const webPromotion = record({
  displayInWeb: yesNo,
  sequence: wholeText,
  oemCode: text,
  productPromoImage: fileName,
  promoBadgeImage: fileName,
  Title: text,
  promoProductUrl: text,
  promoProductTitle: text,
  featureShortText: text,
  basePrice: number,
  promoPrice: number,
  price_range: yesNo,
});
export type WebPromotion = typeof webPromotion.value;
