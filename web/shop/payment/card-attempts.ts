import { namesReason } from '#web/api/ask-again';
import type { DataService } from '#web/api/data-service';
import type { OrderListEntry } from '#web/api/records/orders';
import type { SendOptions } from '#web/api/send';
import { type Answer, readAnswer } from './answers';
import { type Bill, inCents } from './bill';

/** The operations that paying needs. */
export type PaymentDesk = Pick<
  DataService,
  'makePayment' | 'makeDetailsCall' | 'updatePaymentOrder' | 'myOrders' | 'getOemSettings'
>;

/** Who orders or pays hears soon that the shop can't be reached: the same can be tried again, and is ordered and paid once. */
export const patience = () => ({ signal: AbortSignal.timeout(12_000) });

/** Pays a bill with what the drop-in sends. */
export class CardAttempts {
  /** A key for each attempt: asked again with it, the provider repeats its first answer and takes nothing more. */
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
    // The provider says its no in a result. A shop that turned the question down is in trouble: once that is over, it's asked again.
    const isTrouble = !reply.success && !namesReason(reply);
    if (isTrouble && (await this.shop.getOemSettings(undefined, patience())).success) reply = await askTwice(ask);
    if (reply.success && reply.redirect?.data.MD) {
      localStorage.setItem('MD', reply.redirect.data.MD);
      localStorage.setItem('paymentData', reply.paymentData ?? '');
    }
    return this.conclude(reply);
  }

  /** Goes on after the bank has asked the customer something. */
  async addDetails(payload: Readonly<Record<string, unknown>>): Promise<Answer> {
    return this.conclude(await askForResult(this.shop, { payload }, patience()));
  }

  private async conclude(reply: Parameters<typeof readAnswer>[0] & { pspReference?: string }): Promise<Answer> {
    const answer = readAnswer(reply);
    // Only a clear no makes room for another attempt.
    if (answer.kind === 'refused' || answer.kind === 'cancelled') this.uniqueKey = crypto.randomUUID();
    if (answer.kind === 'paid') await recordPaid(this.shop, this.bill.orderNumber, 'Adyen', reply.pspReference ?? '');
    return answer;
  }
}

/** A reply that got lost is asked for once more: the shop knows what it has answered. */
export async function askTwice<Answered extends { success: boolean; reason?: string }>(
  ask: () => Promise<Answered>,
): Promise<Answered> {
  const reply = await ask();
  return reply.success || reply.reason === 'refused' ? reply : ask();
}

/**
 * Asks how a payment ended. A shop that turns the question down says nothing of the money: it is as if no answer came.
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
 * Tells the shop of a payment that the provider has confirmed. Whatever the shop answers, the customer has paid; it
 * hears the same from the provider.
 */
export async function recordPaid(shop: PaymentDesk, orderCode: string, method: string, transID: string): Promise<void> {
  await askTwice(() => shop.updatePaymentOrder({ orderCode, paymentMethod: method, paymentStatus: 'paid', transID }));
}

/**
 * Whether nothing is left to pay, or, for a new order, whether the shop has agreed to wait for the money. Orders that were
 * only begun are in no list.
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
