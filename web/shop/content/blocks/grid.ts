import { Component, computed, inject, input, resource } from '@angular/core';
import { colourOf } from '../colours';
import { listOf } from '../image-address';
import { CmsColour, CmsCta, CmsFile, CmsMedia, OneOrMany, RichText } from '../page';
import { BlockHeadingComponent, HeadedRecord } from '../parts/block-heading';
import { CtaComponent } from '../parts/cta';
import { LinkDirective } from '../parts/link';
import { MediaComponent } from '../parts/media';
import { PriceDisplayComponent } from '../parts/price-display';
import { RichTextComponent } from '../parts/rich-text';
import { ProductPrices } from '../product-prices';
import { hasText } from '../rich-text';
import { gridClasses, gridImageSizes, isTextOnly, shownPrice } from './grid-rules';

interface GridRecord extends HeadedRecord {
  id?: number;
  design?: string;
  background_color?: CmsColour;
  height?: string;
  boxes?: OneOrMany<GridTile>;
}

export interface GridTile {
  /** "Text" has no picture. */
  box_type?: string;
  box_type_type?: string;
  photos?: OneOrMany<CmsMedia>;
  promo_badge?: CmsFile;
  /** What the picture's link is called when it is read out. */
  header?: string;
  title_text?: RichText;
  paragraph_text?: RichText;
  background_color?: CmsColour;
  title_color?: CmsColour;
  text_color?: CmsColour;
  text_alignment?: string;
  ctas?: OneOrMany<CmsCta>;
  /** The product whose price the tile shows, unless it brings a price of its own. */
  product_code?: string;
  override_price?: string | null;
  override_promo_price?: string | null;
  override_from_text?: string | null;
}

/** Products, subjects or steps side by side. */
@Component({
  selector: 'app-grid',
  imports: [
    BlockHeadingComponent,
    CtaComponent,
    LinkDirective,
    MediaComponent,
    PriceDisplayComponent,
    RichTextComponent,
  ],
  templateUrl: './grid.html',
  styleUrl: './grid.css',
})
export class GridComponent {
  private readonly products = inject(ProductPrices);

  readonly componentData = input.required<GridRecord>();
  readonly priority = input(false);

  protected readonly hasText = hasText;
  protected readonly colourOf = colourOf;
  protected readonly listOf = listOf;
  protected readonly isTextOnly = isTextOnly;
  protected readonly design = computed(() => this.componentData().design || 'Grid-4-v1');
  protected readonly sizes = computed(() => gridImageSizes(this.componentData().design));
  protected readonly tiles = computed(() =>
    listOf(this.componentData().boxes).map((tile) => ({
      ...tile,
      photo: listOf(tile.photos)[0],
      classes: gridClasses(this.design(), tile),
    })),
  );
  private readonly prices = resource({
    params: () => this.tiles().flatMap((tile) => (tile.product_code && !tile.override_price ? tile.product_code : [])),
    loader: ({ params }) => this.products.of(params),
  });

  protected priceOf(tile: GridTile) {
    return shownPrice(tile, this.prices.value(), this.prices.isLoading());
  }
}
