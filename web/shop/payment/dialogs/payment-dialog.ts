import { computed, Directive, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf, type Refusal } from '#web/api/reply';
import { holdWork } from '#web/core/leaving';
import type { Bill, PaymentOutcome } from '../bill';

/** `unknown`: an answer was lost, so the shop has to be asked how it ended. */
export type DialogOutcome = PaymentOutcome | 'unknown';

export interface PaymentRequest {
  readonly bill: Bill;
  readonly settings: ShopSettings;
}

/** What the dialogs of all providers do alike. */
@Directive()
export abstract class PaymentDialog {
  protected readonly shop = inject(DataService);
  private readonly modal = inject(NgbActiveModal);
  readonly request = signal<PaymentRequest | null>(null);
  protected readonly bill = computed(() => this.request()!.bill);
  readonly problem = signal('');
  readonly isBusy = signal(false);
  /** An answer is missing: the customer may have paid. */
  protected isUncertain = false;

  constructor() {
    // The dialog's cross is locked as well.
    holdWork('payment', this.isBusy);
  }

  protected end(outcome: DialogOutcome): void {
    this.modal.close(outcome);
  }

  /** How a payment stands that nobody waits for any more: it may still be paid. */
  outcomeSoFar(): 'unknown' | 'unpaid' {
    return this.isUncertain || this.isBusy() ? 'unknown' : 'unpaid';
  }

  giveUp(): void {
    if (!this.isBusy()) this.end(this.outcomeSoFar());
  }

  /** Says why nothing was paid. */
  protected refuse(reply: Refusal): void {
    if (reply.reason !== 'refused') this.isUncertain = true;
    this.problem.set(reply.error?.detail || problemOf(reply));
  }

  /** Runs one thing at a time: a second click finds the first still at work. */
  protected async once(work: () => Promise<void>): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.problem.set('');
    try {
      await work();
    } catch (error) {
      console.warn('The payment provider failed.', error);
      this.isUncertain = true;
      this.problem.set('web.refusal_reason_code_0');
    } finally {
      this.isBusy.set(false);
    }
  }
}
