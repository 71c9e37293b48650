import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { noAnswer } from '#web/core/no-answer';
import type { Action, Answer } from '../answers';
import { inCents } from '../bill';
import { CardAttempts, requestTimeout } from '../card-attempts';
import { returnUrl } from '../payment-return';
import { type DropIn, openDropIn } from './libraries';
import { PaymentDialog } from './payment-dialog';
import { PaymentFrame } from './payment-frame';
import { orderMethods } from './payment-methods';

/** The card provider's drop-in: cards, wallets and whatever else the provider offers in the customer's country. */
@Component({
  selector: 'app-drop-in-dialog',
  imports: [PaymentFrame],
  template: `
    <app-payment-frame heading="web.dropin_payment_option_tit" [dialog]="this">
      <div #place></div>
    </app-payment-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DropInDialog extends PaymentDialog {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly texts = inject(TranslateService);
  private readonly locale = EnvironmentConfig.arrAdyenLocaleCode[AppGlobals.lang.toUpperCase()] ?? AppGlobals.lang;

  constructor() {
    super();
    let dropIn: DropIn | undefined;
    afterNextRender(() => void this.once(async () => void (dropIn = await this.open())));
    inject(DestroyRef).onDestroy(() => dropIn?.unmount());
  }

  private async open(): Promise<DropIn | undefined> {
    const { amount, currency, countryCode, returnTo } = this.bill();
    const { locale, shop } = this;
    const [keys, methods] = await Promise.all([
      shop.getOriginKeyData(undefined, requestTimeout()),
      shop.getPaymentMethods({ localeName: locale, countryCode }, requestTimeout()),
    ]);
    if (!keys.success || !methods.success) {
      this.problem.set(noAnswer());
      return undefined;
    }
    if (!methods.paymentMethods.length) {
      this.problem.set('web.payment_no_methods');
      return undefined;
    }
    const attempts = new CardAttempts(shop, this.bill(), locale, returnUrl(returnTo));
    const dropIn = await openDropIn({
      locale,
      environment: EnvironmentConfig.env,
      originKey: Object.values(keys.originKeys)[0] ?? '',
      paymentMethodsResponse: { ...methods, paymentMethods: orderMethods(methods.paymentMethods) },
      amount: { value: inCents(amount), currency },
      paymentMethodsConfiguration: {
        card: {
          hasHolderName: true,
          holderNameRequired: true,
          name: String(this.texts.instant('web.adyen_credit_card_tit')),
        },
      },
      onSubmit: ({ data }, sender) =>
        void this.ask(sender, () => attempts.pay(data['paymentMethod'] as Record<string, unknown>)),
      onAdditionalDetails: ({ data }, sender) => void this.ask(sender, () => attempts.addDetails(data)),
    });
    return dropIn.mount(this.place().nativeElement);
  }

  /** Lets the customer confirm the payment, here or on the bank's page. */
  private async follow(dropIn: DropIn, action: Action): Promise<void> {
    if (!window.phoneShell || action.type !== 'redirect' || !action.url) return dropIn.handleAction(action);
    const { openWebView } = await import('#web/core/phone/app-web-view-service');
    if (await openWebView({ ...action, url: action.url })) location.reload();
  }

  private async ask(dropIn: DropIn, attempt: () => Promise<Answer>): Promise<void> {
    await this.once(async () => {
      dropIn.setStatus('loading');
      const answer = await attempt();
      this.isUncertain = answer.kind === 'silent';
      if (answer.kind === 'paid' || answer.kind === 'pending') return this.end(answer.kind);
      if (answer.kind === 'action') return this.follow(dropIn, answer.action);
      if (answer.kind === 'refused') this.problem.set(answer.text);
      if (answer.kind === 'silent') this.problem.set(noAnswer());
      dropIn.setStatus('ready');
    });
  }
}
