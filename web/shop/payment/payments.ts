import { inject, Injectable, type Type } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf, type Reply } from '#web/api/reply';
import type { SendOptions } from '#web/api/send';
import { ASK, type Question } from '#web/core/ask';
import { keptValue } from '#web/core/kept-values';
import { Toasts } from '#web/core/toasts';
import { readAnswer } from './answers';
import type { Bill, PaymentOutcome } from './bill';
import { askForResult, askTwice, isSettled, requestTimeout, recordPaid } from './card-attempts';
import type { DialogOutcome, PaymentDialog } from './dialogs/payment-dialog';
import { isLater, type LaterOption, type PaymentOption } from './payment-options';
import { cleanAddress, forgetPayment, keepForReturn, orderUnderWay, type PaymentReturn } from './payment-return';

const dialogs: Readonly<Record<Exclude<PaymentOption, LaterOption>, () => Promise<Type<PaymentDialog>>>> = {
  Adyen: async () => (await import('./dialogs/drop-in-dialog')).DropInDialog,
  Stripe: async () => (await import('./dialogs/card-dialog')).CardDialog,
  PayPal: async () => (await import('./dialogs/paypal-dialog')).PaypalDialog,
  Paygate: async () => (await import('./dialogs/direct-debit-dialog')).DirectDebitDialog,
};

const later = {
  Invoice: { text: 'web.mycart_invoice_popup', method: 'Invoice', status: 'postpayment' },
  Prepayment: { text: 'web.mycart_prepayment_popup', method: 'Prepayment', status: 'postpayment' },
  'In-Shop': { text: 'web.checkout_inshop_popup', method: 'Shop', status: 'Unpaid' },
} as const;

/** Text key of the conditions to which customers agree when they pay later. */
export const agreementTo = (option: LaterOption): string => `${later[option].text}_msg`;

/** The result of a payment that led the customer to a bank's page. */
export interface FinishedReturn {
  readonly outcome: PaymentOutcome;
  readonly orderNumber: string;
  /** Whether the order was placed earlier, so that its payment ends on the orders page. */
  readonly isOutstanding: boolean;
}

/** Handles payments for new and for outstanding orders, one at a time. */
@Injectable({ providedIn: 'root' })
export class Payments {
  private readonly shop = inject(DataService);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private underWay?: Promise<PaymentOutcome>;

  /** Loads the shop's payment settings. `payment-options.ts` decides which options an order has. */
  settings(): Promise<Reply<{ data: ShopSettings }>> {
    return this.shop.getOemSettings();
  }

  /** Lets the customer pay a bill. During a payment, further calls return the outcome of that payment. */
  pay(option: PaymentOption, bill: Bill): Promise<PaymentOutcome> {
    return (this.underWay ??= this.start(option, bill).finally(() => (this.underWay = undefined)));
  }

  /** Tells the shop that the customer pays later. Shows the reason if the shop refuses. */
  async payLater(option: LaterOption, orderCode: string): Promise<boolean> {
    const { method: paymentMethod, status: paymentStatus } = later[option];
    const reply = await askTwice(() =>
      this.shop.updatePaymentOrder({ orderCode, paymentMethod, paymentStatus, transID: '' }),
    );
    if (!reply.success) this.toasts.error(problemOf(reply));
    return reply.success;
  }

  /** Remembers the order that is being paid, in case the page or the program is closed in the meantime. */
  note(bill: Pick<Bill, 'orderNumber' | 'paymentType'>): void {
    keepForReturn(bill);
  }

  /** Forgets the payment once the customer knows how it ended. */
  forget(): void {
    forgetPayment();
  }

  /** Whether the customer has nothing left to do for the order, for example after a payment whose reply got lost. */
  isSettled(orderNumber: string, options?: SendOptions): Promise<boolean> {
    return isSettled(this.shop, orderNumber, keptValue('paymentType') === null, options);
  }

  /**
   * Completes a payment after the customer has returned from a bank's page. Reloading the page in the meantime repeats
   * it.
   */
  async finishReturn(back: PaymentReturn): Promise<FinishedReturn> {
    const reply = await askForResult(this.shop, back);
    const answer = readAnswer(reply);
    const orderNumber = (reply.success && reply.merchantReference) || orderUnderWay();
    const isOutstanding = keptValue('paymentType') !== null;
    const finished = (outcome: PaymentOutcome): FinishedReturn => ({ outcome, orderNumber, isOutstanding });
    cleanAddress();
    if (answer.kind === 'silent') return finished(await this.findOut(orderNumber));
    if (answer.kind === 'paid' && back.pares)
      await recordPaid(this.shop, orderNumber, 'Adyen', (reply.success && reply.pspReference) || '');
    if (answer.kind === 'paid' || answer.kind === 'pending') return finished(answer.kind);
    // Another window may have completed the payment already.
    if (orderNumber && (await this.isSettled(orderNumber))) return finished('paid');
    this.forget();
    if (answer.kind === 'cancelled') this.toasts.info('web.payment_cancelled');
    // Not awaited, so that the page behind the message shows the unpaid order instead of a running payment.
    if (answer.kind === 'refused') void this.tellRefusal(answer.text);
    return finished('unpaid');
  }

  private async start(option: PaymentOption, bill: Bill): Promise<PaymentOutcome> {
    // Removes messages about the previous attempt.
    this.toasts.clear();
    if (isLater(option)) {
      const isAgreed = (await this.agreeToPayLater(option)) && (await this.payLater(option, bill.orderNumber));
      return isAgreed ? 'agreed' : 'unpaid';
    }
    const [reply, dialog] = await Promise.all([
      this.shop.getOemSettings(undefined, requestTimeout()),
      dialogs[option](),
    ]);
    if (!reply.success) {
      this.toasts.error(problemOf(reply));
      return 'unpaid';
    }
    this.note(bill);
    const modal = this.modals.open(dialog, { centered: true, backdrop: 'static', keyboard: false });
    const payment = modal.componentInstance as PaymentDialog;
    payment.request.set({ bill, settings: reply.data });
    const outcome = (await modal.result.catch(() => payment.outcomeSoFar())) as DialogOutcome;
    if (outcome === 'unpaid') this.forget();
    return outcome === 'unknown' ? this.findOut(bill.orderNumber) : outcome;
  }

  /** Finds out how a payment ended. If the shop can't say, the order is remembered for the next visit. */
  private async findOut(orderNumber: string): Promise<'paid' | 'unpaid'> {
    // Limited in time, because the customer has already waited for the shop.
    if (orderNumber && (await this.isSettled(orderNumber, requestTimeout()))) return 'paid';
    this.toasts.error('web.payment_unclear', { d: orderNumber });
    return 'unpaid';
  }

  /** Asks for the consent to a later payment, if it wasn't given with the order. */
  private async agreeToPayLater(option: LaterOption): Promise<boolean> {
    const { text } = later[option];
    const question: Question<'no' | 'yes'> = {
      title: `${text}_title`,
      consent: agreementTo(option),
      buttons: [
        { answer: 'no', text: `${text}_cancel_btn` },
        { answer: 'yes', text: `${text}_ok_btn` },
      ],
    };
    return (await this.ask(question)) === 'yes';
  }

  private async tellRefusal(text: string): Promise<void> {
    await this.ask({ title: text, buttons: [{ answer: 'ok', text: 'web.checkout_confirm_address_default_cta_ok' }] });
  }
}
