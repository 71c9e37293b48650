import { setTimeout } from 'node:timers/promises';
import type { Area, Shop } from '../area';
import { type Fields, isRecord, type Json } from '../fields';
import { paymentText } from '../store/texts';
import { concludePayment, openPayment, paymentOf } from './ledger';
import type { Payment } from './tables';

/** How long a late answer takes: longer than customers wait without a doubt. */
export const lateMs = 5000;

/** The ways to pay, and the keys of their names; a trade name is none. */
const methods = { scheme: 'creditCard', paypal: 'PayPal', klarna_paynow: 'bankTransfer' };

/** The provider behind the drop-in. Its answers have no `success`: they are the provider's own. */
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
        // The same attempt gets the same answer, and only its own customer may ask for it.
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

  /** The end of a payment that led to another page or asked something more. What happened there stands in its record. */
  'adyen/paymentdetails': {
    token: 'default',
    handle({ data }, shop) {
      const payment = paymentOf(shop, paymentIdIn(data));
      if (!payment) return { resultCode: 'Refused', refusalReasonCode: '0', merchantReference: '' };
      // Nobody decided anything on the provider's page: the customer came back from it.
      return outcome(payment.state === 'waiting' ? concludePayment(shop, payment, 'cancelled') : payment);
    },
  },
};

/** What the customer chose to see in the drop-in, as the provider would answer it. */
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

/** The payment is named by whatever the way back has kept: the address, the drop-in's details or the older form. */
function paymentIdIn(data: Fields): string {
  const { payload } = data.raw;
  const details = isRecord(payload) ? Object.values(isRecord(payload.details) ? payload.details : payload) : [payload];
  const named = [data.text('redirectResult', ''), data.text('md', ''), data.text('pares', ''), ...details];
  return named.find((each): each is string => typeof each === 'string' && each !== '') ?? '';
}

/** The address to go back to, which can only be a page's. */
function returnAddress(data: Fields): string {
  const address = data.text('returnUrl', '');
  return /^https?:\/\//.test(address) ? address : '';
}
