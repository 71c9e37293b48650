/*
 * Shows a spinner while the payment is being finished, then leaves for another page. The
 * constructor starts the work without waiting, so the spinner can be rendered meanwhile. The data
 * for it comes from the fragment of the address, and the answer of the payment service picks one
 * of three ways.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { pageRoute } from '#web/core/edition/globals';
import { readReturn } from '#web/shop/payment/payment-return';
import { Payments } from '#web/shop/payment/payments';
import { Thanks } from '#web/shop/payment/thanks';

/** The page to which banks return the customer. Finds out how the payment ended and continues accordingly. */
@Component({
  selector: 'app-payment-return',
  imports: [TranslatePipe],
  template: `
    <span class="spinner-border" aria-hidden="true"></span>
    {{ 'web.checkout_loading_text' | translate }}
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 1rem;
      min-height: 60vh;
    }
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentReturnPage {
  private readonly payments = inject(Payments);
  private readonly thanks = inject(Thanks);
  private readonly router = inject(Router);

  constructor() {
    void this.finish();
  }

  private async finish(): Promise<void> {
    const { outcome, orderNumber, isOutstanding } = await this.payments.finishReturn(readReturn(location.hash)!);
    // The cart takes the place of this page in the browser's history, so that going back doesn't
    // run the return a second time.
    if (outcome === 'unpaid') await this.router.navigateByUrl(pageRoute('CART_PREVIEW'), { replaceUrl: true });
    else if (isOutstanding) await this.router.navigateByUrl(pageRoute('ORDERS_PREVIEW'));
    else await this.thanks.thank(orderNumber);
  }
}
