/*
 * Shows what a product costs for the pages, paper and copies that the customer picks. An effect
 * waits until the block has been seen and a category is known, then has the selector store open
 * that category. The product detail that the store loads gives the possible choices, and these set
 * the starting values of the three inputs. The price follows from the inputs, using either the
 * prices in the detail or an entry loaded for another page count. Several values read the detail
 * or selection with `!`, so they may only be read once the store has one.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  resource,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { DataService } from '#web/api/data-service';
import { reloadWhenBack } from '#web/api/mend-when-back';
import { menuCategories, shownInMenu } from '#web/api/menu-categories';
import { pricesOf } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { Control, Field } from '#web/core/controls/field';
import { NoPage } from '#web/core/controls/no-page';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { whenSeen } from '#web/core/when-seen';
import type { CmsColour } from '#web/shop/content/pages/page';
import { BlockHeading, type HeadedRecord } from '#web/shop/content/parts/block-heading';
import { Media } from '#web/shop/content/parts/media';
import { PriceDisplay } from '#web/shop/content/parts/price-display';
import { colourOf } from '#web/shop/content/values/colours';
import { isBegunHere } from '../create-action';
import { CreateButton } from '../create-button';
import { NotHere } from '../not-here';
import { PhotosWaiting } from '../photos-waiting';
import { ProductStart } from '../product-start';
import { LevelChooser } from '../selector/level-chooser';
import { ProductSelectorStore } from '../selector/product-selector-store';
import { choicesOf, type CardFold, cardFoldOf } from './price-choices';

const { AMAZON_BIGIMAGE_FOLDER_PATH, FIT_IN_800 } = EnvironmentConfig;

interface PriceListRecord extends HeadedRecord {
  background_color?: CmsColour;
  product?: { product_category?: string; product_code?: string };
}

/** The price list: shows the price of a product for the chosen pages, paper and quantity. */
@Component({
  selector: 'app-pricelist',
  imports: [
    BlockHeading,
    Control,
    CreateButton,
    Field,
    LevelChooser,
    Media,
    NoPage,
    NotHere,
    PhotosWaiting,
    PriceDisplay,
    TranslatePipe,
  ],
  providers: [ProductSelectorStore],
  templateUrl: './price-list.html',
  styleUrl: './price-list.css',
  host: { '[style.background]': 'ground()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PriceList {
  private readonly shop = inject(DataService);
  private readonly prices = inject(PriceService);
  private readonly start = inject(ProductStart);
  /**
   * Comes from this component's own providers, so each price list keeps its own selection and
   * doesn't disturb another selector on the page.
   */
  protected readonly store = inject(ProductSelectorStore);

  readonly componentData = input.required<PriceListRecord>();
  private readonly menu = menuCategories();
  protected readonly categories = computed(() => shownInMenu(this.menu()));
  private readonly isSeen = whenSeen();
  /** Customers who come from a product's page see the price of that product. */
  private readonly asked = toSignal(inject(ActivatedRoute).queryParamMap.pipe(map((query) => query.get('product'))));
  protected readonly ground = computed(() => colourOf(this.componentData().background_color));

  /**
   * Uses the first picture entry that has a name, because entries can be without one. Without any
   * name the result is an empty string instead of an object.
   */
  protected readonly picture = computed(() => {
    const { thumb_image, alt } = this.store.detail()!;
    const name = thumb_image.find(({ thumbImage }) => thumbImage)?.thumbImage;
    return name
      ? { url: `${FIT_IN_800}filters:format(webp)/${AMAZON_BIGIMAGE_FOLDER_PATH}${name}`, alternativeText: alt }
      : '';
  });
  protected readonly choices = computed(() => {
    const detail = this.store.detail();
    return detail && choicesOf(detail);
  });
  /**
   * The customer's input lasts until the store shows another product. Then all three values go
   * back to the usual ones of that product. Before the first product arrives they are 0 pages, no
   * paper and 1 copy.
   */
  protected readonly pages = linkedSignal(() => this.choices()?.usual.pages ?? 0);
  protected readonly paper = linkedSignal(() => this.choices()?.usual.paperCode);
  protected readonly copies = linkedSignal(() => this.choices()?.usual.copies ?? 1);
  /** The prices for another number of pages than the usual one, whose prices come with the product. */
  private readonly entry = reloadWhenBack(
    resource({
      // Undefined params keep the resource idle. So nothing is requested before there is a
      // product, or while the usual page count is chosen.
      params: () => {
        const [detail, pages] = [this.store.detail(), this.pages()];
        return detail && pages !== this.choices()!.usual.pages ? { productCode: detail.productCode, pages } : undefined;
      },
      loader: async ({ params: { productCode, pages } }) => {
        const reply = await this.prices.priceEntry(productCode, pages);
        // A refused request ends as undefined and no longer loading, which `price` turns into an
        // empty text.
        return reply.success ? reply.entry : undefined;
      },
    }),
  );

  /**
   * Only the last level has products; the levels above it list categories. The list is empty while
   * nothing is selected.
   */
  private readonly offers = computed(() => this.store.levels().at(-1)?.products ?? []);
  /**
   * The sides at which cards can open. Each side has its own products, so only the sizes of the chosen side are listed.
   */
  protected readonly folds = computed(() => {
    // Products without a side are dropped and duplicates merged: LF, TF, LF gives [LF, TF]. A
    // single side leaves nothing to choose, so the result is then empty and `levels` lists the
    // products unfiltered.
    const folds = [...new Set(this.offers().map(cardFoldOf))].filter((fold) => !!fold);
    return folds.length > 1 ? folds : [];
  });
  protected readonly foldNames: Readonly<Record<CardFold, string>> = {
    LF: 'web.price_list_cards_drop_down_side_folded',
    TF: 'web.price_list_cards_drop_down_top_folded',
  };
  /**
   * `levels` reads this only if there are sides to choose from. That requires offers, and thus a
   * selection.
   */
  protected readonly fold = computed(() => cardFoldOf(this.store.selection()!.product));
  protected readonly levels = computed(() =>
    this.store.levels().map((level) => ({
      ...level,
      products: this.folds().length
        ? level.products.filter((each) => cardFoldOf(each) === this.fold())
        : level.products,
    })),
  );

  /**
   * `written` is assigned further down in the class. This works because a computed runs when it is
   * first read, not when it is declared.
   */
  protected readonly shipping = computed(() => this.written(Number(this.store.detail()!.priceDefault.firstPrice)));
  /**
   * The price of the current choices. `regular` is `null` while it is loading, and empty if the shop doesn't name a
   * price.
   */
  protected readonly price = computed(() => {
    const { usual } = this.choices()!;
    // If 24 pages are usual and the customer picks 36, the prices come from `entry`. Back at 24
    // they come from the detail again, without a request.
    const info = this.pages() === usual.pages ? this.store.detail()!.priceDefault : this.entry.value();
    if (!info) return { regular: this.entry.isLoading() ? null : '', promotion: null };
    // Starts from the usual choice, so whatever the customer can't change here keeps its usual
    // value.
    const choice = { ...usual, pages: this.pages(), paperCode: this.paper(), copies: this.copies() };
    const { defaultPrice, promoPrice } = pricesOf(info, choice);
    return {
      regular: this.written(defaultPrice),
      promotion: promoPrice === false ? null : this.written(promoPrice),
    };
  });
  protected readonly isBegunHere = isBegunHere;
  protected readonly action = computed(() => this.start.actionOf(this.store.detail()!));

  constructor() {
    // Runs again when the block's data, the product in the address, the visibility or the menu
    // category in use changes. `untracked` keeps signals that are read while opening from becoming
    // further triggers.
    effect(() => {
      const [{ product }, asked] = [this.componentData(), this.asked()];
      // The block's own category comes first, then the first one in the menu. With neither,
      // nothing opens until the menu has arrived.
      const category = product?.product_category || this.categories()[0]?.code;
      if (this.isSeen() && category) untracked(() => void this.open(category, product?.product_code, asked));
    });
  }

  /** Formats a price. The asterisk refers to the note on what the prices include. */
  private readonly written = (price: number): string => (price ? `${this.prices.formatPrice(price)}*` : '');

  /**
   * The product from the address may belong to another category than the block's, so its category
   * is looked up first. If that fails, the given category is opened. The asked product precedes
   * the block's product in the wanted list, because the store takes the first one that it finds.
   */
  private async open(category: string, productCode = '', asked?: string | null): Promise<void> {
    const known = asked ? await this.shop.getProductInformation({ productCode: asked }) : undefined;
    const ofAsked = known?.success && known.data[0]?.ProductCat;
    await this.store.open(ofAsked || category, [asked ?? '', productCode]);
  }

  protected chooseFold(fold: CardFold): void {
    const product = this.offers().find((each) => cardFoldOf(each) === fold);
    if (product) void this.store.chooseProduct(product.productCode);
  }

  protected async create(): Promise<void> {
    // Stops if the product couldn't be loaded or the customer selected another one during the
    // wait.
    if (!(await this.store.hasArrived())) return;
    // Copies are passed on only if there is more than one number to choose from.
    const copies = this.choices()!.copies.length > 1 ? this.copies() : undefined;
    await this.start.begin(this.store.detail()!, { pageCount: this.pages(), paperCode: this.paper(), copies });
  }
}
