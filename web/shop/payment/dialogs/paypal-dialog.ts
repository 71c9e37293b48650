import { afterNextRender, ChangeDetectionStrategy, Component, type ElementRef, inject, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { askTwice, recordPaid } from '../card-attempts';
import { openPaypal, type PaypalOrder } from './libraries';
import { PaymentDialog } from './payment-dialog';
import { PaymentFrame } from './payment-frame';

/** PayPal's buttons. Depending on the edition's settings, the shop or this page creates the order at PayPal. */
@Component({
  selector: 'app-paypal-dialog',
  imports: [PaymentFrame],
  template: `
    <app-payment-frame heading="web.dropin_payment_option_tit" [dialog]="this">
      <div #place></div>
    </app-payment-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaypalDialog extends PaymentDialog {
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly texts = inject(TranslateService);

  constructor() {
    super();
    afterNextRender(() => void this.once(() => this.open()));
  }

  private async open(): Promise<void> {
    const { clientId, paypalAction, payPalIntentType } = this.request()!.settings;
    const isMadeHere = paypalAction === 'clientSide';
    const buttons = await openPaypal(clientId, this.bill().currency, isMadeHere ? 'authorize' : payPalIntentType, {
      style: { label: 'paypal', layout: 'horizontal', height: 40, shape: 'rect', color: 'gold', tagline: false },
      onClick: (_, actions) => (this.isBusy() ? actions.reject() : actions.resolve()),
      createOrder: (_, actions) => (isMadeHere ? actions.order.create(this.order()) : this.createOrder()),
      onApprove: (approval, actions) =>
        this.once(() => (isMadeHere ? this.authorise(() => actions.order.authorize()) : this.capture(approval))),
      onCancel: () => this.problem.set(''),
      onError: (error) => {
        console.warn('PayPal failed.', error);
        this.problem.set('web.refusal_reason_code_0');
      },
    });
    await buttons.render(this.place().nativeElement);
  }

  private order() {
    const { amount, currency, orderNumber } = this.bill();
    const price = { currency_code: currency, value: amount.toFixed(2) };
    const name = String(this.texts.instant('web.paypal_transaction_description'));
    return {
      intent: 'AUTHORIZE' as const,
      locale: 'en_GB' as const,
      purchase_units: [
        {
          reference_id: orderNumber,
          invoice_id: orderNumber,
          amount: { ...price, breakdown: { item_total: price } },
          items: [
            {
              name: `${name} ${orderNumber}`,
              quantity: '1' as const,
              category: 'DIGITAL_GOODS' as const,
              unit_amount: price,
            },
          ],
        },
      ],
    };
  }

  private async createOrder(): Promise<string> {
    const { payPalIntentType } = this.request()!.settings;
    const reply = await this.shop.createPaypalOrder({
      payPalIntentType,
      intent: payPalIntentType === 'capture' ? 'CAPTURE' : 'AUTHORIZE',
      orderNumber: this.bill().orderNumber,
      purchase_units: this.order().purchase_units,
    });
    if (!reply.success) throw new Error(reply.message || 'The shop made no order at PayPal.');
    return reply.data.id;
  }

  private async capture(approval: Readonly<Record<string, unknown>>): Promise<void> {
    const { payPalIntentType } = this.request()!.settings;
    const reply = await askTwice(() =>
      this.shop.capturePaypalOrder({ ...approval, orderNo: this.bill().orderNumber, payPalIntentType }),
    );
    return reply.success ? this.end('paid') : this.refuse(reply);
  }

  private async authorise(authorise: () => Promise<PaypalOrder>): Promise<void> {
    const { status, purchase_units } = await authorise();
    const transaction = purchase_units[0]?.payments.authorizations?.[0]?.id;
    if (status !== 'COMPLETED' || !transaction) return this.problem.set('web.refusal_reason_code_0');
    await recordPaid(this.shop, this.bill().orderNumber, 'PayPal', transaction);
    this.end('paid');
  }
}
