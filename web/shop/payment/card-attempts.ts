import { hasReason } from '#web/api/ask-again';
import type { DataService } from '#web/api/data-service';
import type { OrderListEntry } from '#web/api/records/orders';
import type { SendOptions } from '#web/api/send';
import { type Answer, readAnswer } from './answers';
import { type Bill, inCents } from './bill';

/** The shop's operations for payments. */
export type PaymentDesk = Pick<
  DataService,
  'makePayment' | 'makeDetailsCall' | 'updatePaymentOrder' | 'myOrders' | 'getOemSettings'
>;

/**
 * Limits how long customers wait for an unreachable shop when they order or pay. They can try again, because nothing is
 * ordered or paid twice.
 */
export const requestTimeout = () => ({ signal: AbortSignal.timeout(12_000) });

/** Pays a bill with what the drop-in sends. */
export class CardAttempts {
  /**
   * A key for each attempt. If a request is repeated with the same key, the provider repeats its first reply and
   * doesn't charge again.
   */
  private uniqueKey = crypto.randomUUID();

  constructor(
    private readonly shop: PaymentDesk,
    private readonly bill: Bill,
    private readonly locale: string,
    private readonly returnUrl: string,
  ) {}

  async pay(paymentMethod: Readonly<Record<string, unknown>>): Promise<Answer> {
    const { orderNumber, amount, currency, countryCode } = this.bill;
    const ask = () =>
      this.shop.makePayment({
        paymentMethod,
        reference: orderNumber,
        uniqueKey: this.uniqueKey,
        countryCode,
        shopperLocale: this.locale,
        returnUrl: this.returnUrl,
        amount: { value: inCents(amount), currency },
      });
    let reply = await askTwice(ask);
    // The provider refuses payments with a result. Any other refusal means that the shop has a problem, so the request
    // is repeated once the shop works again.
    const isTrouble = !reply.success && !hasReason(reply);
    if (isTrouble && (await this.shop.getOemSettings(undefined, requestTimeout())).success) reply = await askTwice(ask);
    if (reply.success && reply.redirect?.data.MD) {
      localStorage.setItem('MD', reply.redirect.data.MD);
      localStorage.setItem('paymentData', reply.paymentData ?? '');
    }
    return this.conclude(reply);
  }

  /** Continues after the customer has answered the bank. */
  async addDetails(payload: Readonly<Record<string, unknown>>): Promise<Answer> {
    return this.conclude(await askForResult(this.shop, { payload }, requestTimeout()));
  }

  private async conclude(reply: Parameters<typeof readAnswer>[0] & { pspReference?: string }): Promise<Answer> {
    const answer = readAnswer(reply);
    // Only a definite refusal allows a new attempt.
    if (answer.kind === 'refused' || answer.kind === 'cancelled') this.uniqueKey = crypto.randomUUID();
    if (answer.kind === 'paid') await recordPaid(this.shop, this.bill.orderNumber, 'Adyen', reply.pspReference ?? '');
    return answer;
  }
}

/** Repeats a request once if its reply got lost. The shop then gives the same answer again. */
export async function askTwice<Answered extends { success: boolean; reason?: string }>(
  ask: () => Promise<Answered>,
): Promise<Answered> {
  const reply = await ask();
  return reply.success || reply.reason === 'refused' ? reply : ask();
}

/**
 * Asks for the result of a payment. If the shop refuses the request, the result stays unknown, as without an answer.
 */
export async function askForResult(
  shop: Pick<PaymentDesk, 'makeDetailsCall'>,
  details: Parameters<PaymentDesk['makeDetailsCall']>[0],
  options?: SendOptions,
): ReturnType<PaymentDesk['makeDetailsCall']> {
  const reply = await shop.makeDetailsCall(details, options);
  return reply.success ? reply : { ...reply, reason: 'failed' };
}

/**
 * Reports a payment to the shop that the provider has confirmed. The shop's reply doesn't matter: the customer has
 * paid, and the provider tells the shop as well.
 */
export async function recordPaid(shop: PaymentDesk, orderCode: string, method: string, transID: string): Promise<void> {
  await askTwice(() => shop.updatePaymentOrder({ orderCode, paymentMethod: method, paymentStatus: 'paid', transID }));
}

/**
 * Whether nothing is left to pay, or, for a new order, whether the shop has agreed to a later payment. Orders that were
 * never completed aren't in the shop's list.
 */
export async function isSettled(
  shop: PaymentDesk,
  orderNumber: string,
  isNew: boolean,
  options?: SendOptions,
): Promise<boolean> {
  const reply = await shop.myOrders({ page: 1, limit: 100, orderCount: 'No' }, options);
  if (!reply.success) return false;
  const isDone = ({ paidAmount, PaymentMethod }: OrderListEntry) =>
    paidAmount === 0 || (isNew && /^(invoice|prepayment)/i.test(PaymentMethod));
  const settled = new Set(reply.data.filter(isDone).map((order) => order.OrderNumber));
  return orderNumber.split(',').every((number) => settled.has(number));
}
