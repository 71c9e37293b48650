/*
 * Shows what the project costs, with a line below on what that price covers. Everything is
 * computed from the session's signals, so the bar follows each edit, and nothing is rendered while
 * there is no price. The counts use 0 for "does not apply", which the template's conditions treat
 * as absent.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { FormerPrice } from '#web/core/controls/former-price';
import { productKind, isSoldByPrint } from '#web/document/product-traits';
import { projectPrice } from './project-price';
import { ProjectSession } from './project-session';

/** The current price of the project, for the top bar of an editor. */
@Component({
  selector: 'app-bar-price',
  imports: [FormerPrice, TranslatePipe],
  template: `
    @if (price(); as price) {
      <span>
        @if (price.promoPrice !== false) {
          <s appFormerPrice>{{ prices.formatPrice(price.defaultPrice) }}</s>&ngsp;
        }
        <b>{{ prices.formatPrice(price.productPrice) }}</b>
      </span>
      <small>
        @if (price.copies > 1) {
          {{ 'web.packaged_price_msg' | translate: { d: price.copies } }} ·
        }
        {{ 'resources.number_of_photos_available' | translate: { d: photoCount() } }}
        @if (pageCount(); as count) {
          · {{ 'web.mycart_pages' | translate: { d: count } }}
        } @else if (printCount(); as count) {
          · {{ 'se.prints.count' | translate: { value1: count } }}
        }
      </small>
    }
  `,
  host: { class: 'ed-price', 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BarPrice {
  private readonly session = inject(ProjectSession);
  protected readonly prices = inject(PriceService);
  /**
   * Needs `session`, so it must stay below that field, as initialisers run in order.
   */
  protected readonly price = projectPrice(this.session);
  /**
   * Counts the entries of the usage map, so a photo placed twice counts once.
   */
  protected readonly photoCount = computed(() => this.session.photos.uses().size);
  /**
   * The template reaches this only if `pageCount` is 0.
   */
  protected readonly printCount = computed(() =>
    isSoldByPrint(this.session.product().preview) ? this.session.pricedPages() : 0,
  );
  /**
   * The count as customers know it, which can differ from the number of pages in the project.
   */
  protected readonly pageCount = computed(() =>
    ['BOOK', 'CALENDAR'].includes(productKind(this.session.product().preview)) ? this.session.customerPageCount() : 0,
  );
}
