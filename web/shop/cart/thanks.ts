import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { SessionStore } from '#web/api/session/session-store';
import { isMeasured } from '#web/core/analytics';
import { pageRoute } from '#web/core/edition/globals';
import { heldWork } from '#web/core/leaving';
import { orderUnderWay } from '#web/shop/payment/payment-return';
import { Payments } from '#web/shop/payment/payments';

/** Leads to the page that says an order is done, also after its payment was left alone. */
@Injectable({ providedIn: 'root' })
export class Thanks {
  private readonly shop = inject(DataService);
  private readonly router = inject(Router);
  private readonly payments = inject(Payments);
  private readonly modals = inject(NgbModal);
  private readonly user = inject(SessionStore).user;

  thank(orderNumber: string, coupons?: readonly string[]): Promise<boolean> {
    if (isMeasured)
      void import('./thank-you/order-services').then(({ notePurchase }) => notePurchase(this.shop, orderNumber));
    return this.router.navigate([pageRoute('THANKYOU_PREVIEW'), orderNumber], {
      queryParams: coupons ? { couponcode: coupons.join(',') } : {},
    });
  }

  /** The page was left, or the program ended, while a payment went through: its order is done, and the customer is told. */
  async thankIfPaid(): Promise<void> {
    const orderNumber = orderUnderWay();
    const isAtWork = () => !!heldWork() || this.modals.hasOpenModals();
    if (!orderNumber || !this.user() || isAtWork() || !(await this.payments.isSettled(orderNumber))) return;
    // Meanwhile somebody else may have said so.
    if (isAtWork() || orderUnderWay() !== orderNumber) return;
    // The page of orders thanks for what was owed.
    if (localStorage.getItem('paymentType') !== null) await this.router.navigateByUrl(pageRoute('ORDERS_PREVIEW'));
    else await this.thank(orderNumber);
  }
}
