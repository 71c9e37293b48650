/*
 * Shows tiles from records of two formats, converting the older one first so that the later steps
 * know only `GridTile`. The tiles get their picture, buttons and classes, and those with a missing
 * link target fall out. The product codes of the remaining tiles drive one price request, and
 * `priceOf` combines its state with the prices that a tile brings itself.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import { CtaActions } from '../cta/actions';
import { OwnScreens } from '../own-screens';
import { type CmsColour, asList, type OneOrMany } from '../pages/page';
import { BlockHeading, type HeadedRecord } from '../parts/block-heading';
import { Cta } from '../parts/cta';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { PriceDisplay } from '../parts/price-display';
import { RichTextView } from '../parts/rich-text';
import { TextColour } from '../parts/text-colour';
import { ProductPrices } from '../product-prices';
import { colourOf } from '../values/colours';
import { accessibleNameOf } from '../values/image-address';
import { hasText } from '../values/rich-text';
import { gridClasses, gridImageSizes, type GridTile, isTextOnly, shownPrice } from './grid-rules';
import { olderHeading, type OlderRecord, olderTiles } from './older-records';

interface GridRecord extends HeadedRecord, OlderRecord {
  id?: number;
  design?: string;
  background_color?: CmsColour;
  height?: string;
  boxes?: OneOrMany<GridTile>;
}

/** Products, subjects or steps side by side. */
@Component({
  selector: 'app-grid',
  imports: [BlockHeading, Cta, Link, Media, PriceDisplay, RichTextView, TextColour, TranslatePipe],
  templateUrl: './grid.html',
  styleUrl: './grid.css',
})
export class Grid {
  private readonly products = inject(ProductPrices);
  private readonly actions = inject(CtaActions);
  private readonly screens = inject(OwnScreens);

  readonly componentData = input.required<GridRecord>();
  readonly priority = input(false);

  protected readonly hasText = hasText;
  protected readonly colourOf = colourOf;
  protected readonly nameOf = accessibleNameOf;
  protected readonly isTextOnly = isTextOnly;
  protected readonly design = computed(() => this.componentData().design || 'Grid-4-v1');
  protected readonly sizes = computed(() => gridImageSizes(this.componentData().design));
  /**
   * The presence of `imageBoxes` selects the older format, here and in `heading`. An empty list
   * counts as present, so `boxes` is then ignored.
   */
  private readonly boxes = computed(() => {
    const record = this.componentData();
    return record.imageBoxes ? olderTiles(record) : asList(record.boxes);
  });
  protected readonly heading = computed((): HeadedRecord => {
    const record = this.componentData();
    return record.imageBoxes ? olderHeading(record) : record;
  });
  protected readonly ground = computed(() => {
    const { background_color, blockBg } = this.componentData();
    return colourOf(background_color ?? blockBg);
  });
  /**
   * Later steps read this list and not `boxes`, so a tile dropped here for its link also asks for
   * no price.
   */
  protected readonly tiles = computed(() =>
    this.boxes()
      .map((tile) => ({
        ...tile,
        photo: asList(tile.photos).at(0),
        buttons: this.actions.shown(tile.ctas),
        classes: gridClasses(this.design(), tile),
      }))
      .filter(({ photo }) => !this.screens.isMissing(photo?.link)),
  );
  /**
   * A tile with `override_price` needs no request, as `shownPrice` uses that price first. One with
   * only `override_promo_price` stays in, because a price known to the shop takes precedence over
   * it.
   */
  private readonly priced = computed(() =>
    this.tiles().flatMap((tile) => (tile.product_code && !tile.override_price ? tile.product_code : [])),
  );
  private readonly prices = resource({
    params: () => this.priced(),
    loader: ({ params }) => this.products.of(params),
  });

  constructor() {
    // The status is tested first, since the value is sure to be a map only once the request has
    // resolved. One requested code without a price is enough to ask for a reload.
    retryWhenBack(
      () => this.prices.status() === 'resolved' && this.priced().some((code) => !this.prices.value()!.has(code)),
      () => this.prices.reload(),
    );
  }

  protected priceOf(tile: GridTile) {
    // `hasValue()` guards the read, so a failed request leaves `prices` undefined. A tile with
    // nothing but a product code then has no price line, whereas during the first load it has a
    // price of `null`.
    const prices = this.prices.hasValue() ? this.prices.value() : undefined;
    return shownPrice(tile, prices, this.prices.isLoading());
  }
}
