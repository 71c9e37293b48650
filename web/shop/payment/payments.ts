import { inject, Injectable, type Type } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf, type Reply } from '#web/api/reply';
import type { SendOptions } from '#web/api/send';
import { SessionStore } from '#web/api/session/session-store';
import { ASK, type Question } from '#web/core/ask';
import { Toasts } from '#web/core/toasts';
import { readAnswer } from './answers';
import type { Bill, PaymentOutcome } from './bill';
import { askForResult, askTwice, isSettled, patience, recordPaid } from './card-attempts';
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

/** What a customer agrees to who pays later. */
export const agreementTo = (option: LaterOption): string => `${later[option].text}_msg`;

/** How a payment ended that had led the customer to a bank's page. */
export interface FinishedReturn {
  readonly outcome: PaymentOutcome;
  readonly orderNumber: string;
  /** An order that was placed before: its page is that of the orders. */
  readonly isOutstanding: boolean;
}

/** Pays orders, for the cart and for what earlier orders still owe. One payment at a time. */
@Injectable({ providedIn: 'root' })
export class Payments {
  private readonly shop = inject(DataService);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private readonly session = inject(SessionStore);
  private underWay?: Promise<PaymentOutcome>;

  /** How the shop takes money; `payment-options.ts` says which ways an order has. */
  settings(): Promise<Reply<{ data: ShopSettings }>> {
    return this.shop.getOemSettings();
  }

  /** Lets the customer pay a bill. Asked again meanwhile, it answers the payment that is under way. */
  pay(option: PaymentOption, bill: Bill): Promise<PaymentOutcome> {
    return (this.underWay ??= this.start(option, bill).finally(() => (this.underWay = undefined)));
  }

  /** Tells the shop that the customer pays later. Says why when the shop doesn't agree. */
  async payLater(option: LaterOption, orderCode: string): Promise<boolean> {
    const { method: paymentMethod, status: paymentStatus } = later[option];
    const reply = await askTwice(() =>
      this.shop.updatePaymentOrder({ orderCode, paymentMethod, paymentStatus, transID: '' }),
    );
    if (!reply.success) this.toasts.error(problemOf(reply));
    return reply.success;
  }

  /** Remembers what is being paid, for whatever happens to this page, or to the program, meanwhile. */
  note(bill: Pick<Bill, 'orderNumber' | 'paymentType'>): void {
    keepForReturn(bill);
    this.session.tellHost();
  }

  /** Forgets the payment: the customer knows how it ended. */
  forget(): void {
    forgetPayment();
    this.session.tellHost();
  }

  /** Whether the order under way needs nothing more of the customer, as after a payment whose answer got lost. */
  isSettled(orderNumber: string, options?: SendOptions): Promise<boolean> {
    return isSettled(this.shop, orderNumber, localStorage.getItem('paymentType') === null, options);
  }

  /** Ends a payment whose customer has come back from a bank's page. Loading the page again does the same again. */
  async finishReturn(back: PaymentReturn): Promise<FinishedReturn> {
    const reply = await askForResult(this.shop, back);
    const answer = readAnswer(reply);
    const orderNumber = (reply.success && reply.merchantReference) || orderUnderWay();
    const isOutstanding = localStorage.getItem('paymentType') !== null;
    const finished = (outcome: PaymentOutcome): FinishedReturn => ({ outcome, orderNumber, isOutstanding });
    cleanAddress();
    if (answer.kind === 'silent') return finished(await this.findOut(orderNumber));
    if (answer.kind === 'paid' && back.pares)
      await recordPaid(this.shop, orderNumber, 'Adyen', (reply.success && reply.pspReference) || '');
    if (answer.kind === 'paid' || answer.kind === 'pending') return finished(answer.kind);
    // Another window was quicker.
    if (orderNumber && (await this.isSettled(orderNumber))) return finished('paid');
    this.forget();
    if (answer.kind === 'cancelled') this.toasts.info('web.payment_cancelled');
    // What is to be paid shows behind it, not a payment that seems to go on.
    if (answer.kind === 'refused') void this.tellRefusal(answer.text);
    return finished('unpaid');
  }

  private async start(option: PaymentOption, bill: Bill): Promise<PaymentOutcome> {
    // What is still said of the last attempt is over.
    this.toasts.clear();
    if (isLater(option)) {
      const isAgreed = (await this.agreeToPayLater(option)) && (await this.payLater(option, bill.orderNumber));
      return isAgreed ? 'agreed' : 'unpaid';
    }
    const [reply, dialog] = await Promise.all([this.shop.getOemSettings(undefined, patience()), dialogs[option]()]);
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

  /** Finds out how a payment ended. The order stays noted for the next visit, where the shop can't say it now. */
  private async findOut(orderNumber: string): Promise<'paid' | 'unpaid'> {
    // The customer has waited for the shop already.
    if (orderNumber && (await this.isSettled(orderNumber, patience()))) return 'paid';
    this.toasts.error('web.payment_unclear', { d: orderNumber });
    return 'unpaid';
  }

  /** Asks for the consent that paying later needs, where it wasn't given with the order. */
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
