/*
 * Offers the unpaid orders for one common payment. The input orders is narrowed to unpaid, from
 * which total adds up everything and owed only the chosen orders. The button passes owed to
 * payOutstandingAmount, which finds a payment option, has Payments carry out the payment and
 * reports the result through ended. The orders are never changed here, so the summary stays as it
 * is until the parent supplies a new list.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrderListEntry } from '#web/api/records/orders';
import { problemOf } from '#web/api/reply';
import { ASK } from '#web/core/ask';
import { pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { optionLooks, optionsForOutstanding, type PaymentOption } from '#web/shop/payment/payment-options';
import { Payments } from '#web/shop/payment/payments';
import { awaitsTransfer, priceIn } from './order-records';
import { type Outstanding, outstandingOf, unpaidOf } from './outstanding';

/** Shows the outstanding amount of earlier orders, and lets the customer choose which of them to pay. */
@Component({
  selector: 'app-outstanding-payment',
  imports: [TranslatePipe],
  template: `
    @if (unpaid().length) {
      <div class="summary d-flex align-items-center gap-4 mb-4">
        <div class="me-auto">
          <strong>{{ 'web.myorders_outstanding' | translate }} {{ priceOf(total()) }}</strong>
          @for (order of unpaid(); track order.ID) {
            @if (unpaid().length === 1) {
              <div class="small text-secondary">{{ 'web.myorders_order_no' | translate }} {{ order.OrderNumber }}</div>
            } @else {
              <label class="form-check mt-2 mb-0">
                <input
                  type="checkbox"
                  class="form-check-input"
                  [checked]="isChosen(order)"
                  [disabled]="isBusy()"
                  (change)="choose(order)"
                />
                <span class="form-check-label">
                  {{ 'web.myorders_order_no' | translate }} {{ order.OrderNumber }}, {{ priceOf(order.paidAmount) }}
                </span>
              </label>
            }
          }
        </div>
        <button
          type="button"
          class="btn btn-primary"
          [disabled]="!owed()"
          [attr.aria-busy]="isBusy()"
          (click)="payOutstandingAmount(owed()!)"
        >
          {{ 'web.stripe_pay_submit_cta' | translate }}
          @if (unpaid().length > 1) {
            {{ priceOf(owed()?.amount ?? 0) }}
          }
        </button>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutstandingPayment {
  readonly orders = input.required<readonly OrderListEntry[]>();
  /** Emits after each payment, with whether it succeeded. If not, the orders may have changed on another device. */
  readonly ended = output<boolean>();
  /**
   * Holds orders of a single currency, that of the first unpaid one. Orders in another currency
   * turn up here once those are paid and the list is loaded again.
   */
  protected readonly unpaid = computed(() => unpaidOf(this.orders()));
  protected readonly total = computed(() => outstandingOf(this.unpaid())?.amount ?? 0);
  /** The customer's choices by the ids of the orders. */
  private readonly choices = signal<ReadonlyMap<string, boolean>>(new Map());
  /**
   * Null when no order is chosen, which disables the button. If two orders owe 20 and 5 and only
   * the first is chosen, the heading still says 25 while the button says 20.
   */
  protected readonly owed = computed(() => outstandingOf(this.unpaid().filter((order) => this.isChosen(order))));
  protected readonly isBusy = signal(false);
  private readonly payments = inject(Payments);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  protected priceOf(amount: number): string {
    // The first order's currency fits all of them, since unpaidOf keeps only one currency. The
    // template calls this only when there is an unpaid order, otherwise the index would find
    // nothing.
    return priceIn(this.unpaid()[0]!.currencyCode, amount);
  }

  /** Several orders can be paid together. Those whose bank transfer may be on its way aren't chosen at first. */
  protected isChosen(order: OrderListEntry): boolean {
    // A single order has no checkbox, so it always counts as chosen. The ?? matters: with ||, a
    // stored false would fall back to the default and the box couldn't be cleared.
    return this.unpaid().length === 1 || (this.choices().get(order.ID) ?? !awaitsTransfer(order));
  }

  protected choose(order: OrderListEntry): void {
    // Sets a copy, because a signal compares by identity and wouldn't notify anyone about a change
    // inside the same map. Stores the opposite of what is shown, so the first click on an order
    // chosen by default stores false.
    this.choices.update((choices) => new Map(choices).set(order.ID, !this.isChosen(order)));
  }

  protected async payOutstandingAmount(owed: Outstanding): Promise<void> {
    // The button is only marked as busy and stays enabled, so a second click does get here and
    // must not start another payment.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    try {
      // Without an option, nothing is paid and ended stays silent, so the parent neither gives
      // thanks nor loads the orders again. The same goes for a payment that returns no outcome.
      const option = await this.askForOption(owed);
      const outcome = option && (await this.payments.pay(option, billOf(owed)));
      if (outcome) this.ended.emit(outcome !== 'unpaid');
    } finally {
      // Also reached when a step throws, otherwise the checkboxes and the button would stay
      // blocked.
      this.isBusy.set(false);
    }
  }

  /** Lets the customer choose a payment option. Doesn't ask if there is only one. */
  private async askForOption(owed: Outstanding): Promise<PaymentOption | undefined> {
    const settings = await this.payments.settings();
    if (!settings.success) {
      this.toasts.error(problemOf(settings));
      return undefined;
    }
    const options = optionsForOutstanding(settings.data.paymentOptions, owed);
    if (!options.length) this.toasts.error('web.myorder_no_payment_option');
    // Covers two cases: a single option is returned without a question, and an empty list yields
    // undefined, which ends the payment after the message above.
    if (options.length < 2) return options[0];
    return this.ask({
      title: 'web.myorder_select_payment_option',
      // The last button is highlighted, so it gets the first option.
      buttons: options.toReversed().map((answer) => ({ answer, text: optionLooks[answer].text })),
    });
  }
}

/**
 * One bill can stand for several orders. If 1001 owes 0.10 and 1003 owes 0.20, it carries the
 * orderNumber "1001,1003" and the amount 0.3, already rounded by outstandingOf.
 */
const billOf = (owed: Outstanding) => ({
  orderNumber: owed.orderNumber,
  amount: owed.amount,
  currency: owed.currencyCode,
  countryCode: owed.BillCountry,
  returnTo: pageRoute('ORDERS_PREVIEW'),
  paymentType: owed.paymentType || undefined,
});
