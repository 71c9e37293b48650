/*
 * Shows a customer what to enter for a bank transfer while the order still awaits one. The parent
 * passes in the order, and `isAwaited` decides from it whether the template renders anything. Only
 * when it becomes true does the effect fetch the shop's settings, so other orders cost no request.
 * The amount and purpose come from the order and appear at once, while the account details join
 * them when the reply arrives.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { OrderListEntry } from '#web/api/records/orders';
import type { ShopSettings } from '#web/api/records/shop';
import { awaitsTransfer, priceIn } from './order-records';

/** Shows the details for a bank transfer if an order is paid in advance. Empty for other orders. */
@Component({
  selector: 'app-bank-transfer',
  imports: [TranslatePipe],
  template: `
    @if (isAwaited()) {
      <div class="summary text-start">
        <p class="fw-semibold mb-3">{{ 'web.transfer_title' | translate }}</p>
        <dl class="mb-0">
          @if (account(); as account) {
            <dt>{{ 'web.transfer_owner' | translate }}</dt>
            <dd>{{ account.owner }}</dd>
            <dt>{{ 'web.iban_field' | translate }}</dt>
            <dd class="num">{{ account.iban }}</dd>
            <dt>{{ 'web.bic_field' | translate }}</dt>
            <dd class="num">{{ account.bic }}</dd>
          }
          <dt>{{ 'web.transfer_amount' | translate }}</dt>
          <dd class="num">{{ priceIn(order().currencyCode, order().paidAmount) }}</dd>
          <dt>{{ 'web.transfer_purpose' | translate }}</dt>
          <dd class="num">{{ order().OrderNumber }}</dd>
        </dl>
        @if (account() === null) {
          <p class="small text-secondary mt-3 mb-0">{{ 'web.transfer_account_follows' | translate }}</p>
        }
      </div>
    }
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      gap: 0.25rem 1.25rem;
    }
    dt {
      color: var(--ink-2);
      font-weight: 400;
    }
    dd {
      margin: 0;
      user-select: text;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BankTransfer {
  readonly order = input.required<OrderListEntry>();
  private readonly shop = inject(DataService);
  protected readonly priceIn = priceIn;
  /**
   * True for a payment method that starts with "prepayment" in any case and an amount above 0:
   * "Prepayment" with 24.9 gives true, with 0 false.
   */
  protected readonly isAwaited = computed(() => awaitsTransfer(this.order()));
  /** `null` if the shop names no bank account. */
  protected readonly account = signal<ShopSettings['bankAccount'] | null>(undefined);

  constructor() {
    // The required input has no value yet in the constructor, so reading it must wait for the
    // effect. `untracked` keeps signals read inside `load` from becoming triggers.
    effect(() => {
      if (this.isAwaited()) untracked(() => void this.load());
    });
  }

  private async load(): Promise<void> {
    const reply = await this.shop.getOemSettings();
    // A failed request also ends as `null`, which shows the note that the account follows. Until
    // then the value is `undefined`, so neither the account nor the note appears.
    this.account.set((reply.success && reply.data.bankAccount) || null);
  }
}
