import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderListEntry } from '#web/api/records/orders';
import { problemOf } from '#web/api/reply';
import { ASK } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { optionLooks, optionsForOutstanding, type PaymentOption } from '#web/shop/payment/payment-options';
import { Payments } from '#web/shop/payment/payments';
import { priceIn } from './order-records';
import { type Outstanding, outstandingOf } from './outstanding';

/** Shows the outstanding amount of earlier orders, and lets the customer pay it. */
@Component({
  selector: 'app-outstanding-payment',
  imports: [TranslatePipe],
  template: `
    @if (owed(); as owed) {
      <div class="summary d-flex align-items-center gap-4 mb-4">
        <div class="me-auto">
          <strong>{{ 'web.myorders_outstanding' | translate }} {{ priceIn(owed.currencyCode, owed.amount) }}</strong>
          <div class="small text-secondary">
            {{ 'web.myorders_order_no' | translate }} {{ owed.orderNumber.split(',').join(', ') }}
          </div>
        </div>
        <button type="button" class="btn btn-primary" [attr.aria-busy]="isBusy()" (click)="payOutstandingAmount(owed)">
          {{ 'web.stripe_pay_submit_cta' | translate }}
        </button>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutstandingPayment {
  readonly orders = input.required<readonly OrderListEntry[]>();
  readonly paid = output();
  protected readonly priceIn = priceIn;
  protected readonly owed = computed(() => outstandingOf(this.orders()));
  protected readonly isBusy = signal(false);
  private readonly payments = inject(Payments);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  protected async payOutstandingAmount(owed: Outstanding): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    try {
      const option = await this.choose(owed);
      const outcome = option && (await this.payments.pay(option, billOf(owed)));
      if (outcome && outcome !== 'unpaid') this.paid.emit();
    } finally {
      this.isBusy.set(false);
    }
  }

  /** Lets the customer choose a payment option. Doesn't ask if there is only one. */
  private async choose(owed: Outstanding): Promise<PaymentOption | undefined> {
    const settings = await this.payments.settings();
    if (!settings.success) {
      this.toasts.error(problemOf(settings));
      return undefined;
    }
    const options = optionsForOutstanding(settings.data.paymentOptions, owed);
    if (!options.length) this.toasts.error('web.myorder_no_payment_option');
    if (options.length < 2) return options[0];
    return this.ask({
      title: 'web.myorder_select_payment_option',
      // The last button is highlighted, so it gets the first option.
      buttons: options.toReversed().map((answer) => ({ answer, text: optionLooks[answer].text })),
    });
  }
}

const billOf = (owed: Outstanding) => ({
  orderNumber: owed.orderNumber,
  amount: owed.amount,
  currency: owed.currencyCode,
  countryCode: owed.BillCountry,
  returnTo: pageRoute('ORDERS_PREVIEW'),
  paymentType: owed.paymentType || undefined,
});
