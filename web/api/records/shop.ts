import type { FileName, WholeText, YesNo } from './texts';

/** How the shop of this edition sells. */
export interface ShopSettings {
  /** "Yes" and "Double" show the newsletter box; "Double" asks again by mail. */
  newsLetterOptIn: 'Yes' | 'Double' | 'No';
  isMigrationRedirect: YesNo;
  isMigrationActive: YesNo;
  /** In the order shown, joined by ",": Adyen, Stripe, Paygate, PayPal, Invoice, Prepayment, In-Shop. */
  paymentOptions: string;
  /** The shop's number at PayPal. */
  clientId: string;
  paypalAction: 'clientSide' | 'serverSide';
  payPalIntentType: 'authorize' | 'capture';
  stripeClientKey: string;
  stripePaymentType: 'charge' | 'intent';
  /** Where money is sent that is paid in advance. Not every shop says so here. */
  bankAccount?: { owner: string; iban: string; bic: string };
}

/** Addresses that replace those of the edition. */
export interface EditionAddresses {
  oem_code?: string;
  settings?: {
    cdn?: { cdn_resource_url?: string; cdn_lambda_url?: string };
    site_url?: string;
    default_language?: string;
    /** Page key, then the page's path in each language. */
    url?: Record<string, Record<string, string>[]>;
  };
}

export interface ShippingChoice {
  shippingType: string;
  firstPrice: number;
  deliveryDays: number;
  shippingDaysOffset: number;
}

/** A promotion as the content pages show it. */
export interface WebPromotion {
  displayInWeb: YesNo;
  sequence: WholeText;
  oemCode: string;
  productPromoImage: FileName;
  promoBadgeImage: FileName;
  Title: string;
  promoProductUrl: string;
  promoProductTitle: string;
  featureShortText: string;
  basePrice: number;
  promoPrice: number;
  price_range: YesNo;
}
