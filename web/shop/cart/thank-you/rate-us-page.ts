/*
 * Shows the order message on the background colour of its content block and, if possible, hands
 * the order to the rating service. An effect waits for an order number, invite fetches the order's
 * data, and the resulting signal makes the template add the service. If the service isn't
 * configured, or the email or the data is missing, only the message appears.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { EnvironmentConfig, services } from '#web/core/edition/environment';
import { OutsideService } from '#web/core/services/outside-service';
import type { ServiceMessage } from '#web/core/services/service-frame';
import { ContentService } from '#web/shop/content/pages/content-service';
import type { CmsPage } from '#web/shop/content/pages/page';
import { colourOf } from '#web/shop/content/values/colours';
import { messageOf, OrderMessage } from './order-message';
import { ratingRequest } from './order-records';

/** Thanks the customer for a good rating, and invites them to rate the shop in public. */
@Component({
  selector: 'app-rateus',
  imports: [OrderMessage, OutsideService],
  template: `
    <section [style.background]="ground()"><app-order-message [page]="pageData()" [orderNo]="orderNo()" /></section>
    @if (order(); as order) {
      <app-outside-service floats [message]="order" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RateUsPage {
  readonly pageData = input<CmsPage | null>(null);
  /**
   * Turns a missing number into an empty text, which OrderMessage accepts and the effect skips.
   */
  readonly orderNo = input('', { transform: (value: string | undefined) => value ?? '' });
  private readonly content = inject(ContentService);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  /**
   * Uses the same block as the message, so colour and texts belong together.
   */
  protected readonly ground = computed(() => colourOf(messageOf(this.pageData(), this.content)?.background_color));

  /** The order data for the rating service. */
  protected readonly order = signal<ServiceMessage | null>(null);

  constructor() {
    effect(() => {
      const orderNumber = this.orderNo();
      // The method reads the user before its first await. Without untracked, the effect would
      // depend on the user too and fetch the order again whenever that changes.
      if (services.rating && orderNumber) untracked(() => void this.invite(orderNumber));
    });
  }

  private async invite(orderNumber: string): Promise<void> {
    const email = this.customer.user()?.Email;
    // Without an email the request is skipped, since the rating service needs the address.
    const reply = email && (await this.shop.getOrderTrackingDetail({ orderNumber }));
    if (!reply || !reply.success) return;
    const order = ratingRequest({ ...reply.data, currency: EnvironmentConfig.currency, orderNumber, email });
    this.order.set({ script: services.rating, elements: { trustedShopsCheckout: order } });
  }
}
