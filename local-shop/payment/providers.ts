/*
 * Answers the payment requests of the shop's pages for cards, direct debit and PayPal. A request
 * that starts a payment is turned into a bill with the order's number, the amount in cents and the
 * currency, for which the ledger finds or opens a payment. Cards and PayPal need a second request
 * after the customer's approval, which checks the payment against the order before concluding it,
 * while direct debit ends within its one request. Failed checks throw a refusal.
 */
import type { Area } from '../area';
import { Refusal } from '../fields';
import { ordersOf } from '../orders/settle';
import { cents } from '../prices/money';
import { message } from '../store/texts';
import { concludePayment, openPayment, paymentOf } from './ledger';

/** Payments by card, direct debit and PayPal, each with its own requests. */
export const providers: Area = {
  'payment/stripe': {
    token: 'user',
    handle({ data, user, language }, shop) {
      // The first request opens the payment, and the one with "fullProcess" follows the bank's
      // check. A missing type counts as the first.
      const isSecondCall = data.text('type', '') === 'fullProcess';
      const bill = {
        reference: data.filled('orderNumber'),
        amount: data.count('amount'),
        currency: data.text('currency'),
        method: 'Stripe',
      };
      if (isSecondCall) {
        const payment = paymentOf(shop, data.record('intentResponce').text('id'));
        const isOurs =
          payment?.reference === bill.reference &&
          ordersOf(shop, bill.reference).every((order) => String(order.userId) === user.id);
        // An authorised payment is fine too: another request may have concluded it since the
        // bank's check, as happens when the order list is read.
        const isAgreed = payment?.state === 'approved' || payment?.state === 'authorised';
        // The order of the checks matters. Concluding comes last, so a payment for another order
        // or without approval is left untouched, and its result counts because it may differ from
        // the requested state.
        if (!payment || !isOurs || !isAgreed || concludePayment(shop, payment, 'authorised').state !== 'authorised')
          throw declined(message(language, 'paymentMissing'));
        return {};
      }
      const { payment, isNew } = openPayment(shop, user, bill);
      // Without an intent in the reply, the page gets nothing to confirm for a payment that
      // already existed.
      if (!isNew) return {};
      // Customers always have to confirm a card payment with the bank, whatever the request says.
      return { intent: payment.id, intentResponce: { id: payment.id } };
    },
  },

  'payment/sepa': {
    token: 'user',
    handle({ data, user }, shop) {
      // Checked before the payment is opened, so a mistyped number leaves no payment behind.
      if (!isAccountNumber(data.text('iBan'))) throw new Refusal('ibanWrong');
      const { payment, isNew } = openPayment(shop, user, {
        reference: data.filled('orderNumber'),
        amount: cents(data.number('amount')),
        currency: data.text('currency'),
        method: 'Paygate',
      });
      // A repeated request finds the existing payment and doesn't conclude it again.
      if (isNew) concludePayment(shop, payment, 'authorised');
      return {};
    },
  },

  'paypal/createorder': {
    token: 'either',
    handle({ data, user }, shop) {
      // Only the first unit counts; any others are ignored.
      const [unit] = data.list('purchase_units');
      if (!unit) throw new Refusal('The order has no amount.');
      const amount = unit.record('amount');
      const { payment } = openPayment(shop, user, {
        reference: data.filled('orderNumber'),
        amount: cents(amount.number('value')),
        currency: amount.text('currency_code'),
        method: 'PayPal',
      });
      return { data: { id: payment.id } };
    },
  },

  /** Takes the money that the customer has approved at PayPal. */
  'paypal/payments': {
    token: 'either',
    handle({ data }, shop) {
      const payment = paymentOf(shop, data.text('orderID', ''));
      const isOurs = payment?.reference === data.filled('orderNo');
      if (payment?.state === 'approved' && isOurs) concludePayment(shop, payment, 'authorised');
      // Reads the payment again, because the object from above still has the state from before it
      // was concluded. A repeated request passes here too, since its payment is already
      // authorised.
      if (!payment || !isOurs || paymentOf(shop, payment.id)!.state !== 'authorised')
        throw new Refusal('paymentMissing');
      return {};
    },
  },
};

/** The card dialog shows the error's `detail`. */
const declined = (detail: string) => new Refusal(detail, { error: { detail } });

/** Checks an IBAN, including the check digits that reveal typing errors. */
function isAccountNumber(text: string): boolean {
  const iban = text.replace(/\s/g, '').toUpperCase();
  if (!/^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(iban)) return false;
  // The country code and check digits move to the end, and letters become numbers from A = 10 to Z
  // = 35. "DE89" at the start thus becomes "131489" at the end.
  const digits = (iban.slice(4) + iban.slice(0, 4)).replace(/[A-Z]/g, (letter) => String(letter.charCodeAt(0) - 55));
  // Up to 34 characters give more digits than a number can hold exactly, hence BigInt. A valid
  // IBAN leaves the remainder 1.
  return BigInt(digits) % 97n === 1n;
}
