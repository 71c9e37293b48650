/*
 * Lists every product of a category with the price and date of one way of delivery. The category
 * file is loaded first and flattened into products with their paths; then the shipping information
 * is requested product by product, in small groups. Rows appear only when all groups are done. A
 * failed category file offers another try for the whole table, while a failed product just leaves
 * its own row without price and date.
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
import { firstChoices, offersOf } from '../category-tree';
import { deliveriesOf, type ProductDelivery } from '../product-detail';

/**
 * All delivery fields may be missing. The template then leaves the price blank and refers to the
 * cart instead of a date.
 */
interface Row extends Partial<ProductDelivery> {
  /**
   * The full name shown in the first column, which is also the key by which the template tracks
   * the rows.
   */
  readonly product: string;
}

/** Number of products that are requested at once. Limited, so that a large category doesn't block other requests. */
const productsAtOnce = 4;

/** Shows the shipping costs and delivery dates of all products in a category. */
@Component({
  selector: 'app-delivery-table',
  imports: [TranslatePipe, TryAgain],
  template: `
    @if (rows.value(); as rows) {
      <table class="table table-sm mb-0">
        <thead>
          <tr>
            <th scope="col">{{ 'web.delivery_categoryheading_1' | translate }}</th>
            <th scope="col">{{ 'web.delivery_categoryheading_2' | translate }}</th>
            <th scope="col">{{ 'web.delivery_categoryheading_3' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows; track row.product) {
            <tr>
              <td>{{ row.product }}</td>
              <td class="num">{{ row.price === undefined ? '' : price.formatPrice(row.price) }}</td>
              <td class="num">{{ row.date ? day.format(row.date) : ('web.delivery_in_cart' | translate) }}</td>
            </tr>
          }
        </tbody>
      </table>
    } @else if (rows.isLoading()) {
      <p class="skel m-0"></p>
    } @else {
      <app-try-again (again)="rows.reload()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .table {
      --bs-table-bg: transparent;
      --bs-table-color: inherit;
    }
    th {
      font-weight: 500;
      color: var(--ink-2);
    }
    th:first-child,
    td:first-child {
      padding-left: 0;
    }
    .skel {
      height: 6rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryTable {
  private readonly shop = inject(DataService);
  private readonly text = textFinder(inject(TranslateService));
  protected readonly price = inject(PriceService);
  protected readonly day = new DateFormat(dateLocale, { day: 'numeric', month: 'long' });

  readonly categoryCode = input.required<string>();

  protected readonly rows = reloadWhenBack(
    resource({
      // A change of the category or the day starts a new load.
      params: () => ({ categoryCode: this.categoryCode(), today: today() }),
      loader: async ({ params: { categoryCode, today }, abortSignal: signal }): Promise<Row[] | undefined> => {
        const file = await this.shop.loadCategoryProductList(categoryCode);
        // Without the file there are no products to ask for, so the whole table counts as failed.
        if (!file.success) return undefined;
        // A product in several categories gives a single offer, with the path of its last place,
        // and so a single row.
        const offers = offersOf(firstChoices(file.data));
        const rows: Row[] = [];
        // Each group waits for the one before. Ten products are requested as four, four and two.
        // Promise.all keeps the order of its input, so the rows follow the offers, whichever reply
        // comes first.
        for (let first = 0; first < offers.length; first += productsAtOnce)
          rows.push(
            ...(await Promise.all(
              offers.slice(first, first + productsAtOnce).map(async ({ path, product }) => {
                const reply = await this.shop.getproductShippingInfo({ productCode: product.productCode }, { signal });
                // A failed reply counts as no ways of delivery, so one product can't spoil the
                // table.
                const ways = reply.success ? deliveriesOf(reply, this.text, today) : [];
                // Prefers the usual way and falls back to the first. With no ways this is
                // undefined, and spreading it below adds no fields.
                const usual = ways.find(({ isUsual }) => isUsual) ?? ways[0];
                // Joins the texts along the path with that of the product. Empty ones are filtered
                // out, so no stray commas appear.
                const words = [...path.map((node) => node.breadcrumb_text), product.dropdown_menu_txt];
                return { ...usual, product: words.filter(Boolean).join(', ') };
              }),
            )),
          );
        return rows;
      },
    }),
  );
}
