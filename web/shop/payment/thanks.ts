import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { SessionStore } from '#web/api/session/session-store';
import { isMeasured } from '#web/core/analytics';
import { ASK } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import { keptValue } from '#web/core/kept-values';
import { heldWork } from '#web/core/leaving';
import { notePurchase } from './note-purchase';
import { orderUnderWay } from './payment-return';
import { Payments } from './payments';

/** Tells customers that an order is complete, even if they left the page during the payment. */
@Injectable({ providedIn: 'root' })
export class Thanks {
  private readonly shop = inject(DataService);
  private readonly router = inject(Router);
  private readonly payments = inject(Payments);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly user = inject(SessionStore).user;
  private readonly owedPaid = signal(0);
  /** Counts the payments of outstanding orders, because the list of orders changes with each of them. */
  readonly timesOwedPaid = this.owedPaid.asReadonly();

  thank(orderNumber: string): Promise<boolean> {
    const couponcode = keptValue('acceptedCoupon');
    if (isMeasured) void notePurchase(this.shop, orderNumber);
    return this.router.navigate([pageRoute('THANKYOU_PREVIEW'), orderNumber], {
      queryParams: couponcode ? { couponcode } : {},
    });
  }

  /** Confirms the payment of outstanding orders. The customer stays on the current page. */
  async confirmOutstandingPayment(): Promise<void> {
    this.payments.forget();
    this.owedPaid.update((times) => times + 1);
    await this.ask({
      title: 'web.myorder_ins_pay_success_popup_tit',
      text: 'web.myorder_ins_pay_success_popup_msg',
      buttons: [{ answer: 'ok', text: 'web.myorder_ins_pay_success_popup_ok' }],
    });
  }

  /** Thanks the customer for an order whose payment succeeded after the page was left or the program was closed. */
  async thankIfPaid(): Promise<void> {
    const orderNumber = orderUnderWay();
    const isAtWork = () => !!heldWork() || this.modals.hasOpenModals();
    if (!orderNumber || !this.user() || isAtWork() || !(await this.payments.isSettled(orderNumber))) return;
    // The customer may have been told in the meantime.
    if (isAtWork() || orderUnderWay() !== orderNumber) return;
    if (keptValue('paymentType') !== null) await this.confirmOutstandingPayment();
    else await this.thank(orderNumber);
  }
}
