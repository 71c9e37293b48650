import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { NoPage } from '#web/core/controls/no-page';
import { textFinder } from '#web/core/language/find-text';
import type { CmsColour } from '#web/shop/content/pages/page';
import { BlockHeading, type HeadedRecord } from '#web/shop/content/parts/block-heading';
import { Link } from '#web/shop/content/parts/link';
import { PriceDisplay } from '#web/shop/content/parts/price-display';
import { RichTextView } from '#web/shop/content/parts/rich-text';
import { colourOf } from '#web/shop/content/values/colours';
import { linkOf } from '#web/shop/content/values/links';
import { CategoryLabels } from '../category-labels';
import { isBegunHere } from '../create-action';
import { CreateButton } from '../create-button';
import { DeliveryPanel } from '../delivery/delivery-panel';
import { NotHere } from '../not-here';
import { PhotosWaiting } from '../photos-waiting';
import { featuresOf } from '../product-detail';
import { ProductStart } from '../product-start';
import { StartingPrice } from '../starting-price';
import { ThemeCards } from '../themes/theme-list';
import { ThemeStore } from '../themes/theme-store';
import { DateBadge } from './date-badge';
import { SelectorFold } from './fold';
import { LevelChooser } from './level-chooser';
import { ProductImages } from './product-images';
import { ProductSelectorStore } from './product-selector-store';
import { SummaryBar } from './summary-bar';

interface SelectorRecord extends HeadedRecord {
  background_color?: CmsColour;
  product?: { product_category?: string; product_code?: string; theme_code?: string };
  /** Category, product and initial theme. The first two are only used without `product`. */
  value1?: string;
  value2?: string;
  value3?: string;
}

/** The configurator of a category: choose a product, see it with its price, and begin to design it. */
@Component({
  selector: 'app-produtselector',
  imports: [
    BlockHeading,
    CreateButton,
    DateBadge,
    DeliveryPanel,
    SelectorFold,
    LevelChooser,
    Icon,
    Link,
    NgTemplateOutlet,
    NoPage,
    NotHere,
    PhotosWaiting,
    PriceDisplay,
    ProductImages,
    RichTextView,
    SummaryBar,
    ThemeCards,
    TranslatePipe,
  ],
  providers: [ProductSelectorStore, ThemeStore],
  templateUrl: './product-selector.html',
  styleUrl: './product-selector.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductSelector {
  protected readonly store = inject(ProductSelectorStore);
  protected readonly themes = inject(ThemeStore);
  private readonly start = inject(ProductStart);
  private readonly router = inject(Router);
  private readonly text = textFinder(inject(TranslateService));
  private readonly prices = inject(StartingPrice);
  private readonly words = inject(CategoryLabels);

  readonly componentData = input.required<SelectorRecord>();
  private readonly images = viewChild(ProductImages);
  private readonly deliveries = viewChild('deliveries', { read: ElementRef<HTMLElement> });

  protected readonly colourOf = colourOf;
  protected readonly showsDeliveries = signal(false);

  protected readonly isBegunHere = isBegunHere;
  protected readonly action = computed(() => this.start.actionOf(this.store.detail()!));
  protected readonly way = computed(() => {
    const { path = [], product } = this.store.selection() ?? {};
    const words = [this.store.detail()?.ProductCatLabelText, ...path.map((node) => node.breadcrumb_text)];
    return [...words, product?.dropdown_menu_txt].filter(Boolean).join(', ');
  });
  /**
   * The product's name without the category label that is already shown above it. Below "Photo book", only "Hard cover
   * A4" remains.
   */
  protected readonly name = computed(() => {
    const { additionalField, alt, ProductCatLabelText: label } = this.store.detail()!;
    const name = additionalField['online_text']?.fieldValue || alt;
    const rest = name.startsWith(`${label} `) ? name.slice(label.length + 1) : '';
    return /^[\p{Lu}\d]/u.test(rest) ? rest : name;
  });
  protected readonly features = computed(() => featuresOf(this.store.detail()!, this.store.categoryCode(), this.text));
  protected readonly texts = computed(() => {
    const { additionalField, productCode } = this.store.detail()!;
    const [about, plain, more] = ['short_desc', 'online_desc', 'short_more_info_link'].map(
      (name) => additionalField[name]?.fieldValue ?? '',
    );
    // Links to pages of the program pass on the current product.
    const page = more && linkOf(more);
    const isPage = page && 'route' in page && !more.includes('?');
    return { about, plain, more: isPage ? `${more}?product=${productCode}` : more };
  });
  protected readonly labels = computed(() => this.words.of(this.store.categoryCode())());
  protected readonly price = computed(() => this.prices.of(this.store.detail()!, this.store.categoryCode()));

  constructor() {
    effect(() => {
      const { product, value1 } = this.componentData();
      const category = product?.product_category || value1 || '';
      const opening = untracked(() => this.store.open(category, [this.askedProduct()], this.slugs()));
      // The words of the address only exist in one language. The product's code, which is added here, is valid in all
      // of them.
      if (this.slugs().length > 2) void this.follow(opening);
    });
    effect(() => {
      if (this.store.detail()) untracked(() => void this.loadThemes());
    });
    // Links may lead to other products and themes of the page while it is open.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      const isOurs = this.router.currentNavigation()?.extras.info === this;
      if (!(event instanceof NavigationEnd) || isOurs) return;
      void this.store.chooseProduct(this.askedProduct(), this.slugs());
      if (!this.store.isSwitching()) void this.loadThemes();
    });
  }

  private async loadThemes(): Promise<void> {
    const { product, value3 } = this.componentData();
    const detail = this.store.detail();
    if (detail) await this.themes.load(detail, [value3, product?.theme_code], { asked: this.query('theme') });
  }

  /**
   * Adds the product to the address once it is loaded, so that the address never names a product that can't be shown.
   */
  protected async follow(choice: Promise<void>): Promise<void> {
    await choice;
    const product = this.store.detail()?.productCode;
    if (!product || product === this.askedProduct()) return;
    const address = this.router.parseUrl(this.router.url);
    address.queryParams = { ...address.queryParams, product };
    await this.router.navigateByUrl(address, { replaceUrl: true, scroll: 'manual', info: this });
  }

  protected async create(): Promise<void> {
    const isWanted = this.store.watchChoice();
    if (!(await this.store.hasArrived())) return;
    // The new product may not have the theme of the previous one.
    await this.loadThemes();
    const design = this.themes.beginning(this.images()?.designId());
    if (isWanted()) await this.start.begin(this.store.detail()!, { ...design, isWanted });
  }

  protected showDeliveries(): void {
    this.showsDeliveries.set(true);
    (this.deliveries()?.nativeElement as HTMLElement | undefined)?.scrollIntoView({ block: 'center' });
  }

  /**
   * The product that the page should open with. A product in the address comes first, then the category words of the
   * address, then the page's own product.
   */
  private askedProduct(): string {
    const { product, value2 } = this.componentData();
    const own = this.slugs().length > 2 ? '' : product?.product_code || value2;
    return this.query('product') || own || '';
  }

  /** The segments of the address: "app", the page and its categories. */
  private slugs(): string[] {
    return this.router.url.split(/[?#]/)[0]!.split('/').filter(Boolean).map(decodeURIComponent);
  }

  private query(name: string): string | undefined {
    return this.router.parseUrl(this.router.url).queryParams[name] as string | undefined;
  }
}
