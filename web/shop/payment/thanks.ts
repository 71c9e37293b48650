import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { SessionStore } from '#web/api/session/session-store';
import { isMeasured } from '#web/core/analytics';
import { ASK } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import { heldWork } from '#web/core/leaving';
import { notePurchase } from './note-purchase';
import { orderUnderWay } from './payment-return';
import { Payments } from './payments';

/** Leads to the page that says an order is done, also after its payment was left alone. */
@Injectable({ providedIn: 'root' })
export class Thanks {
  private readonly shop = inject(DataService);
  private readonly router = inject(Router);
  private readonly payments = inject(Payments);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly user = inject(SessionStore).user;
  private readonly owedPaid = signal(0);
  /** How often what earlier orders owed has been paid: their list is another one then. */
  readonly timesOwedPaid = this.owedPaid.asReadonly();

  thank(orderNumber: string, coupons?: readonly string[]): Promise<boolean> {
    if (isMeasured) void notePurchase(this.shop, orderNumber);
    return this.router.navigate([pageRoute('THANKYOU_PREVIEW'), orderNumber], {
      queryParams: coupons ? { couponcode: coupons.join(',') } : {},
    });
  }

  /** What earlier orders owed is paid, and the customer stays where they are. */
  async thankForOwed(): Promise<void> {
    this.payments.forget();
    this.owedPaid.update((times) => times + 1);
    await this.ask({
      title: 'web.myorder_ins_pay_success_popup_tit',
      text: 'web.myorder_ins_pay_success_popup_msg',
      buttons: [{ answer: 'ok', text: 'web.myorder_ins_pay_success_popup_ok' }],
    });
  }

  /** The page was left, or the program ended, while a payment went through: its order is done, and the customer is told. */
  async thankIfPaid(): Promise<void> {
    const orderNumber = orderUnderWay();
    const isAtWork = () => !!heldWork() || this.modals.hasOpenModals();
    if (!orderNumber || !this.user() || isAtWork() || !(await this.payments.isSettled(orderNumber))) return;
    // Meanwhile somebody else may have said so.
    if (isAtWork() || orderUnderWay() !== orderNumber) return;
    if (localStorage.getItem('paymentType') !== null) await this.thankForOwed();
    else await this.thank(orderNumber);
  }
}
