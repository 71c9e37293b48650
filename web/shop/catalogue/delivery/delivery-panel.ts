/*
 * Loads the ways of delivery for one product and shows each with its price and date. The template
 * tells four states apart by the value of the resource: an empty list refers to the cart, a filled
 * one becomes a table, and no value means either loading or a failure that offers another try. A
 * new product code starts a new load.
 */
import { ChangeDetectionStrategy, Component, inject, input, resource } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { DataService } from '#web/api/data-service';
import { reloadWhenBack } from '#web/api/mend-when-back';
import { PriceService } from '#web/api/price-service';
import { TryAgain } from '#web/core/controls/try-again';
import { dateLocale } from '#web/core/edition/globals';
import { textFinder } from '#web/core/language/find-text';
import { today } from '#web/core/today';
import { deliveriesOf } from '../product-detail';

/** Shows the shipping costs and delivery dates of a product. */
@Component({
  selector: 'app-delivery-panel',
  imports: [TranslatePipe, TryAgain],
  template: `
    @if (deliveries.value()?.length === 0) {
      <p class="m-0">{{ 'web.delivery_in_cart' | translate }}</p>
    } @else if (deliveries.value(); as rows) {
      <table class="table table-sm mb-0">
        <thead>
          <tr>
            <th scope="col">{{ 'web.delivery_categoryheading_2' | translate }}</th>
            <th scope="col">{{ 'web.pricelist_price_title' | translate }}</th>
            <th scope="col">{{ 'web.delivery_categoryheading_3' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows; track row.name) {
            <tr>
              <td>{{ row.name }}</td>
              <td class="num">{{ price.formatPrice(row.price) }}</td>
              <td class="num">{{ day.format(row.date) }}</td>
            </tr>
          }
        </tbody>
      </table>
    } @else if (deliveries.isLoading()) {
      <p class="skel m-0"></p>
    } @else {
      <app-try-again (again)="deliveries.reload()" />
    }
  `,
  styles: 'th:first-child, td:first-child { padding-left: 0 } th { font-weight: 500; color: var(--ink-2) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryPanel {
  private readonly shop = inject(DataService);
  private readonly text = textFinder(inject(TranslateService));
  protected readonly price = inject(PriceService);
  protected readonly day = new DateFormat(dateLocale, { day: 'numeric', month: 'long' });

  readonly productCode = input.required<string>();

  /**
   * The order of the template's branches matters: an empty list is truthy too, so it has to be
   * tested before the table, which would otherwise show only its headings.
   */
  protected readonly deliveries = reloadWhenBack(
    resource({
      // Whatever is returned here decides when to load again. The day is part of it, so the loader
      // works with one fixed day even if the request lasts past midnight.
      params: () => ({ productCode: this.productCode(), today: today() }),
      // The parameter today hides the imported function of that name and is already a value. The
      // signal aborts the request when a newer load replaces it.
      loader: async ({ params: { productCode, today }, abortSignal: signal }) => {
        const reply = await this.shop.getproductShippingInfo({ productCode }, { signal });
        // Undefined stands for a failure and leads to the button for another try, unlike an empty
        // list, which is a valid answer.
        if (!reply.success) return undefined;
        return deliveriesOf(reply, this.text, today);
      },
    }),
  );
}
