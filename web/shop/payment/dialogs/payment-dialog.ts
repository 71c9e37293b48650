import { computed, Directive, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { ShopSettings } from '#web/api/records/shop';
import { problemOf, type Refusal } from '#web/api/reply';
import { holdWork } from '#web/core/leaving';
import type { Bill, PaymentOutcome } from '../bill';

/** `unknown`: a reply got lost, so the shop has to be asked for the result. */
export type DialogOutcome = PaymentOutcome | 'unknown';

export interface PaymentRequest {
  readonly bill: Bill;
  readonly settings: ShopSettings;
}

/** Base class for the dialogs of all payment providers. */
@Directive()
export abstract class PaymentDialog {
  protected readonly shop = inject(DataService);
  private readonly modal = inject(NgbActiveModal);
  readonly request = signal<PaymentRequest | null>(null);
  protected readonly bill = computed(() => this.request()!.bill);
  readonly problem = signal('');
  readonly isBusy = signal(false);
  /** Whether a reply is missing, so that the customer may have paid. */
  protected isUncertain = false;

  constructor() {
    // Customers can't leave during a payment. The dialog's close button is disabled, too.
    holdWork('payment', this.isBusy);
  }

  protected end(outcome: DialogOutcome): void {
    this.modal.close(outcome);
  }

  /** Returns the outcome of a payment that is given up. It is unknown if the payment may still succeed. */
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

  /** Runs one task at a time, so that a second click has no effect. */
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
