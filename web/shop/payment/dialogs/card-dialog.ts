import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Control, Field, SentForm } from '#web/core/controls/field';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { inCents } from '../bill';
import { askTwice } from '../card-attempts';
import { returnUrl } from '../payment-return';
import { type CardField, type CardLibrary, openCardLibrary } from './libraries';
import { PaymentDialog } from './payment-dialog';
import { PaymentFrame } from './payment-frame';

/** Payment by card. The card number is entered in the provider's own field, so the shop never sees it. */
@Component({
  selector: 'app-card-dialog',
  imports: [Control, Field, PaymentFrame, SentForm, TranslatePipe],
  template: `
    <app-payment-frame heading="web.stripe_pay_popup_title" [dialog]="this">
      <form appForm (submit)="pay()">
        <div #place></div>
        <app-field
          class="mt-3"
          label="web.stripe_pay_popup_name_placeholder"
          [problem]="holder().trim() ? '' : 'web.stripe_card_holder_name_required'"
        >
          <input appControl id="card-holder" class="form-control" autocomplete="cc-name" [(value)]="holder" />
        </app-field>
        <button type="submit" class="btn btn-primary btn-lg w-100 mt-4" [attr.aria-disabled]="isBusy()">
          {{ 'web.stripe_pay_submit_cta' | translate }}
        </button>
      </form>
    </app-payment-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardDialog extends PaymentDialog {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  protected readonly holder = signal('');
  private library?: CardLibrary;
  private card?: CardField;

  constructor() {
    super();
    afterNextRender(
      () =>
        void this.once(async () => {
          this.library = await openCardLibrary(this.request()!.settings.stripeClientKey);
          this.card = this.library.elements().create('card');
          this.card.mount(this.place().nativeElement);
        }),
    );
    inject(DestroyRef).onDestroy(() => this.card?.destroy());
  }

  protected async pay(): Promise<void> {
    const { library, card } = this;
    const name = this.holder().trim();
    if (!library || !card || !name) return;
    await this.once(async () => {
      const { token, error } = await library.createToken(card, { name });
      if (!token) return this.problem.set(error?.message ?? 'web.refusal_reason_code_0');
      await this.charge(library, card, name, token);
    });
  }

  private async charge(
    library: CardLibrary,
    card: CardField,
    name: string,
    token: { id: string; card: { id: string } },
  ): Promise<void> {
    const { amount, currency, orderNumber, returnTo } = this.bill();
    const { stripePaymentType } = this.request()!.settings;
    const payment = {
      token: token.id,
      id: token.card.id,
      currency: currency.toLowerCase(),
      amount: inCents(amount),
      orderNumber,
      locale: EnvironmentConfig.stripeLocaleCode[AppGlobals.lang.toUpperCase()],
      stripePaymentType,
    };
    if (stripePaymentType === 'charge') {
      const reply = await askTwice(() => this.shop.makeStripePayment(payment));
      return reply.success ? this.end('paid') : this.refuse(reply);
    }
    const billing_details = { name };
    const { paymentMethod, error } = await library.createPaymentMethod({ type: 'card', card, billing_details });
    if (!paymentMethod) return this.problem.set(error?.message ?? 'web.refusal_reason_code_0');
    const begun = await this.shop.makeStripePayment({ ...payment, pm: paymentMethod, type: 'intentonly' });
    if (!begun.success) return this.refuse(begun);
    // Without an intent, the order has already been paid and the reply got lost.
    if (!begun.intent) return this.end('paid');
    const confirmed = await library.confirmCardPayment(begun.intent, {
      payment_method: { card, billing_details },
      return_url: returnUrl(returnTo),
    });
    if (confirmed.error) return this.problem.set(confirmed.error.message);
    const intentResponce = begun.intentResponce ?? {};
    const reply = await askTwice(() =>
      this.shop.makeStripePayment({ ...payment, pm: paymentMethod, type: 'fullProcess', intentResponce }),
    );
    return reply.success ? this.end('paid') : this.refuse(reply);
  }
}
