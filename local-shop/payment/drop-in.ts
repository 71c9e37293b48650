import { setTimeout } from 'node:timers/promises';
import type { Area, Shop } from '../area';
import { type Fields, isRecord, type Json } from '../fields';
import { paymentText } from '../store/texts';
import { concludePayment, openPayment, paymentOf } from './ledger';
import type { Payment } from './tables';

/** Delay of a late answer. It is long enough for customers to doubt whether they have paid. */
export const lateMs = 5000;

/**
 * Payment methods and the text keys of their names. Brand names such as "PayPal" have no key and are shown as they are.
 */
const methods = { scheme: 'creditCard', paypal: 'PayPal', klarna_paynow: 'bankTransfer' };

/** Simulates the payment provider of the drop-in, whose answers have their own format. */
export const dropIn: Area = {
  'adyen/originkeys': { token: 'user', handle: (_, shop) => ({ originKeys: { [shop.url]: 'local' } }) },

  'adyen/paymentmethods': {
    token: 'user',
    handle: ({ data }) => ({
      paymentMethods: Object.entries(methods).map(([type, name]) => ({
        type,
        name: paymentText(data.text('localeName', '').slice(0, 2), name),
      })),
    }),
  },

  'adyen/payments': {
    token: 'user',
    async handle({ data, user }, shop) {
      const amount = data.record('amount');
      const paymentMethod = data.record('paymentMethod');
      const uniqueKey = data.filled('uniqueKey');
      const wish = paymentMethod.text('standin', 'authorised');
      const answer = shop.database.transaction(() => {
        const known = shop.database.get<Payment>('select * from payments where uniqueKey = ?', uniqueKey);
        // A repeated attempt gets the same answer, but only for the customer who made it.
        const { payment, isNew } = openPayment(
          shop,
          user,
          {
            reference: data.filled('reference'),
            amount: amount.count('value'),
            currency: amount.text('currency'),
            method: paymentMethod.text('type', 'scheme'),
          },
          { uniqueKey: known ? null : uniqueKey, returnUrl: returnAddress(data) },
        );
        if (known?.answer && known.reference === payment.reference) return JSON.parse(known.answer) as Json;
        if (!isNew) return outcome(payment);
        const reply = firstAnswer(shop, payment, wish);
        shop.database.run('update payments set answer = ? where id = ?', JSON.stringify(reply), payment.id);
        return reply;
      });
      if (wish === 'late') await setTimeout(lateMs);
      return answer;
    },
  },

  /**
   * Completes a payment that needed another page or a further step. The payment's record has the result of that step.
   */
  'adyen/paymentdetails': {
    token: 'default',
    handle({ data }, shop) {
      const payment = paymentOf(shop, paymentIdIn(data));
      if (!payment) return { resultCode: 'Refused', refusalReasonCode: '0', merchantReference: '' };
      // The customer came back from the provider's page without a decision, which cancels the payment.
      return outcome(payment.state === 'waiting' ? concludePayment(shop, payment, 'cancelled') : payment);
    },
  },
};

/** The provider's first answer, which depends on the result that the customer chose in the drop-in. */
function firstAnswer(shop: Shop, payment: Payment, wish: string): Json {
  if (payment.method !== 'scheme' || wish === 'redirect' || wish === 'form') return redirect(shop, payment, wish);
  if (wish === 'challenge')
    return { resultCode: 'ChallengeShopper', action: { type: 'threeDS2', paymentData: payment.id, token: payment.id } };
  const refused: Record<string, Json> = {
    'wrong-code': { status: 422, errorCode: '14_029', message: 'The security code is wrong.' },
    'invalid-card': { status: 422, errorCode: '101', message: 'The card number is not valid.' },
  };
  if (refused[wish]) {
    concludePayment(shop, payment, 'refused');
    return refused[wish];
  }
  const reasons: Record<string, string> = { refused: '24', 'refused-unknown': '99' };
  if (reasons[wish]) return outcome(concludePayment(shop, payment, 'refused', reasons[wish]));
  const state = { pending: 'pending', error: 'failed' } as const;
  return outcome(concludePayment(shop, payment, state[wish as keyof typeof state] ?? 'authorised'));
}

function redirect(shop: Shop, payment: Payment, wish: string): Json {
  const url = `${shop.url}/payment/pay/${payment.id}`;
  if (wish !== 'form') return { resultCode: 'RedirectShopper', action: { type: 'redirect', method: 'GET', url } };
  shop.database.run('update payments set isForm = 1 where id = ?', payment.id);
  const data = { MD: payment.id, PaReq: payment.id, TermUrl: payment.returnUrl };
  return {
    resultCode: 'RedirectShopper',
    action: { type: 'redirect', method: 'POST', url, data },
    paymentData: payment.id,
    redirect: { method: 'POST', url, data },
  };
}

const resultCodes = {
  waiting: 'RedirectShopper',
  approved: 'Pending',
  pending: 'Pending',
  authorised: 'Authorised',
  refused: 'Refused',
  cancelled: 'Cancelled',
  failed: 'Error',
} as const;

const outcome = (payment: Payment): Json => ({
  resultCode: resultCodes[payment.state],
  pspReference: payment.id,
  merchantReference: payment.reference,
  refusalReasonCode: payment.reason,
});

/**
 * Finds the payment's id in the address, in the drop-in's details or in the older form, depending on how the customer
 * returned.
 */
function paymentIdIn(data: Fields): string {
  const { payload } = data.raw;
  const details = isRecord(payload) ? Object.values(isRecord(payload.details) ? payload.details : payload) : [payload];
  const named = [data.text('redirectResult', ''), data.text('md', ''), data.text('pares', ''), ...details];
  return named.find((each): each is string => typeof each === 'string' && each !== '') ?? '';
}

/** The address to which the customer returns. Only addresses of web pages are accepted. */
function returnAddress(data: Fields): string {
  const address = data.text('returnUrl', '');
  return /^https?:\/\//.test(address) ? address : '';
}
