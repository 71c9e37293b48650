/*
 * Loads the delivery dates and badge names of a product and turns them into a picture with a text.
 * The request depends on the detail and on the customer's session, and nothing is drawn unless
 * both replies are usable.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, resource } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { byOption } from '#web/api/options';
import type { ProductDetail } from '#web/api/records/product';
import { UserSessionService } from '#web/api/session/user-session-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { today } from '#web/core/today';
import { markOf } from '../delivery/delivery-mark';

/** Shows whether a product will arrive by a certain day. The shop only tells customers with a session. */
@Component({
  selector: 'app-date-badge',
  template: `
    @if (mark(); as mark) {
      <p class="d-flex align-items-center gap-2 small" role="status">
        <img alt="" height="28" [src]="mark.picture" />{{ mark.text }}
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateBadge {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  readonly detail = input.required<ProductDetail>();

  private readonly marked = resource({
    // Without a session, or if the product names no badge for either outcome, the params are
    // undefined and nothing is requested.
    params: () => {
      const { productCode, badgeNameActive, badgeNameInactive } = this.detail();
      return this.customer.user() && (badgeNameActive || badgeNameInactive)
        ? { productCode, today: today() }
        : undefined;
    },
    loader: async ({ params: { productCode } }) => {
      const options = { caseCode: '', ...byOption('code', () => '') };
      const cartItem = [{ productCode, ...options }];
      const countryCode = EnvironmentConfig.defaultCountryCode;
      // Neither request needs the other's reply, so they run side by side.
      const [dates, products] = await Promise.all([
        this.shop.getdeliveryDates({ cartItem, countryCode }),
        this.shop.getProductInformation({ productCode }),
      ]);
      // Takes the first entry of the first list in the reply. If there is none, the loader returns
      // null and no badge appears.
      const times = dates.success && Object.values(dates.data)[0]?.[0];
      const badges = products.success && products.data[0];
      return times && badges ? markOf(times, badges) : null;
    },
  });
  /**
   * Reading the value of a failed resource can throw, so `hasValue` is asked first. A failure then
   * looks the same as having no badge.
   */
  protected readonly mark = computed(() => (this.marked.hasValue() ? this.marked.value() : null));
}
