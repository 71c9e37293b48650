import { byName, given, listOf, maybe, number, record, text } from '../fields';
import { application, lang, oem, post, read, upperLang } from '../operation';

type Loose = Readonly<Record<string, unknown>>;

/** Replies of the card payment provider have no `success`, and are passed on unchanged. */
const bare = { reply: 'bare' } as const;

const paypal = { oemCode: oem, payPalIntentType: given<'authorize' | 'capture'>() };

/** Payments, by provider. */
export const payment = {
  /** Records how an order is paid. "paid" is only accepted if the provider confirms it or there is nothing to pay. */
  updatePaymentOrder: post('cart/paymentstatus', 'user', {
    /** Order numbers joined by ",". */
    orderCode: text,
    paymentStatus: given<'paid' | 'postpayment' | 'Unpaid'>(),
    paymentMethod: text,
    /** "none" when there was nothing to pay. */
    transID: text,
  }).answers(),

  /** Keys by page origin. The first one is used. */
  getOriginKeyData: read('adyen/originkeys', 'user', { oemCode: oem }, bare).answers({
    originKeys: byName(text),
  }),

  /** The whole reply is passed to the drop-in, the provider's payment form. */
  getPaymentMethods: read(
    'adyen/paymentmethods',
    'user',
    { oemCode: oem, localeName: text, countryCode: text },
    bare,
  ).answers({ paymentMethods: listOf(record({ type: text, name: text })) }),

  /** A repeated payment with the same `uniqueKey` gets the first answer again, so that nobody pays twice. */
  makePayment: post(
    'adyen/payments',
    'user',
    {
      oemCode: oem,
      paymentMethod: given<Loose>(),
      /** Order numbers joined by ",". */
      reference: text,
      uniqueKey: text,
      appVersion: application,
      countryCode: text,
      shopperLocale: text,
      returnUrl: text,
      /** In the smallest unit: cents. */
      amount: given<{ readonly value: number; readonly currency: string }>(),
    },
    { reply: 'bare', top: { application: 'IPHONE_APP' } },
  ).answers(given<CardPayment & { paymentData?: string; redirect?: { data: { MD: string } } }>()),

  /** Completes a payment that needed another step. On "Authorised", the order is marked as paid. Can be repeated. */
  makeDetailsCall: read(
    'adyen/paymentdetails',
    'default',
    {
      oemCode: oem,
      payload: maybe<string | Loose>(''),
      md: maybe(''),
      pares: maybe(''),
      paymentMethod: maybe(''),
      redirectResult: maybe(''),
    },
    bare,
  ).answers(given<CardPayment & { merchantReference: string }>()),

  makeSepaPayment: post('payment/sepa', 'user', {
    email: text,
    firstName: text,
    lastName: text,
    address: text,
    houseNumber: text,
    zipCode: text,
    city: text,
    countryCode: text,
    accountNumber: '',
    bankNumber: '',
    iBan: text,
    bic: text,
    currency: text,
    amount: number,
    orderNumber: text,
    oemCode: oem,
    langCode: upperLang,
  }).answers(),

  /** "intent" takes two calls, "intentonly" and "fullProcess". "charge" takes one, without the last three fields. */
  makeStripePayment: post('payment/stripe', 'user', {
    token: text,
    currency: text,
    id: text,
    oemCode: oem,
    /** In the smallest unit: cents. */
    amount: number,
    orderNumber: text,
    locale: lang,
    stripePaymentType: given<'charge' | 'intent'>(),
    pm: maybe<Loose>(),
    type: maybe<'intentonly' | 'fullProcess'>(),
    intentResponce: maybe<Loose>(),
  }).answers({ intent: maybe(text), intentResponce: maybe(given<Loose>()) }),

  createPaypalOrder: post(
    'paypal/createorder',
    'user-or-default',
    {
      payPalIntentType: given<'authorize' | 'capture'>(),
      intent: given<'AUTHORIZE' | 'CAPTURE'>(),
      locale: 'en_GB',
      orderNumber: text,
      purchase_units: given<readonly PurchaseUnit[]>(),
    },
    { reply: 'bare', top: paypal },
  ).answers({ data: record({ id: text }) }),

  /** Passes on PayPal's approval unchanged. Success means that the shop has recorded the payment. */
  capturePaypalOrder: post(
    'paypal/payments',
    'user-or-default',
    (approval: Loose & { readonly orderNo: string; readonly payPalIntentType: 'authorize' | 'capture' }) => approval,
    { top: { ...paypal, orderNo: text } },
  ).answers(),
};

interface CardPayment {
  resultCode?: 'Authorised' | 'Refused' | 'Cancelled' | 'RedirectShopper';
  /** The next step for the drop-in. */
  action?: Loose & { type?: string; method?: 'GET' | 'POST'; url?: string };
  pspReference?: string;
  refusalReasonCode?: string;
  /** With 422, `errorCode` names the wrong field: "14_029" the security code, "101" the card. */
  status?: number;
  errorCode?: string;
}

interface PurchaseUnit {
  reference_id: string;
  invoice_id: string;
  amount: Money & { breakdown: { item_total: Money } };
  items: { name: string; quantity: '1'; category: 'DIGITAL_GOODS'; unit_amount: Money }[];
}

interface Money {
  currency_code: string;
  value: string;
}
