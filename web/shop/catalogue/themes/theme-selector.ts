import { ChangeDetectionStrategy, Component, computed, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { whenSeen } from '#web/core/when-seen';
import { blankTheme } from '#web/document/designs/theme-list';
import type { CmsColour } from '#web/shop/content/pages/page';
import { BlockHeading, type HeadedRecord } from '#web/shop/content/parts/block-heading';
import { RichTextView } from '#web/shop/content/parts/rich-text';
import { colourOf } from '#web/shop/content/values/colours';
import { ProductSelectorStore } from '../selector/product-selector-store';
import { ThemeCategories } from './theme-categories';
import { openThemeSelectorModal } from './theme-dialog';
import { ThemePicture } from './theme-picture';
import { ThemeStore } from './theme-store';

interface ThemeSelectorRecord extends HeadedRecord {
  background_color?: CmsColour;
  /** "Desktop and Mobile", "Desktop" or "Mobile". */
  displayOn?: string;
  product?: { product_category?: string; product_code?: string; theme_code?: string };
}

/**
 * The themes of a product as cards. A click on a card shows the theme's pages, from where the product can be started.
 */
@Component({
  selector: 'app-theme-selector',
  imports: [BlockHeading, RichTextView, ThemeCategories, ThemePicture, TranslatePipe],
  providers: [ProductSelectorStore, ThemeStore],
  templateUrl: './theme-selector.html',
  styleUrl: './theme-selector.css',
  host: { '[style.background]': 'ground()', '[class]': 'shownOn()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeSelector {
  private readonly modals = inject(NgbModal);
  private readonly router = inject(Router);
  protected readonly products = inject(ProductSelectorStore);
  protected readonly store = inject(ThemeStore);

  readonly componentData = input.required<ThemeSelectorRecord>();
  private readonly isSeen = whenSeen();
  /** The product in the address, which also changes when the customer chooses another one on the same page. */
  private readonly asked = toSignal(inject(ActivatedRoute).queryParamMap.pipe(map((query) => query.get('product'))));

  protected readonly ground = computed(() => colourOf(this.componentData().background_color));
  protected readonly shownOn = computed(() => {
    const { displayOn } = this.componentData();
    return displayOn === 'Desktop' || displayOn === 'Mobile' ? `only-${displayOn.toLowerCase()}` : '';
  });
  /**
   * The theme named in the address comes first. The card for starting without a theme comes last, or seventh if there
   * are more.
   */
  protected readonly cards = computed(() => {
    const asked = this.router.lastSuccessfulNavigation()?.finalUrl?.queryParams['theme'] as string | undefined;
    const themes = this.store.shown().toSorted((one, other) => Number(other.id === asked) - Number(one.id === asked));
    const cards = themes.map(({ id, name, thumb_image, shortDescription }) => ({
      id,
      name,
      picture: thumb_image,
      about: shortDescription,
    }));
    if (this.store.hasBlank() && this.store.category() === 'ALL')
      cards.splice(6, 0, { id: blankTheme, name: '', picture: '', about: '' });
    return cards;
  });

  constructor() {
    const { router } = this;
    const category = computed(
      () => router.lastSuccessfulNavigation()?.finalUrl?.queryParams['category'] as string | undefined,
    );
    effect(() => {
      const [{ product }, asked] = [this.componentData(), this.asked()];
      if (!this.isSeen() || !product?.product_category) return;
      const wanted = [asked ?? '', product.product_code ?? ''];
      untracked(() => void this.products.open(product.product_category!, wanted));
    });
    let isFirst = true;
    effect(() => {
      const detail = this.products.detail();
      if (!detail) return;
      // With another product, the customer's choice of a category stays.
      const own = isFirst ? this.componentData().product?.theme_code : undefined;
      isFirst = false;
      untracked(() => void this.store.load(detail, [], { category: category() ?? own }));
    });
    // Links may select another category while the page is open.
    effect(() => {
      const asked = category();
      if (asked && untracked(this.store.categories).some(({ id }) => id === asked)) this.store.category.set(asked);
    });
  }

  /**
   * Removes the category from the address when the customer chooses another one, so that a link to the first one works
   * again.
   */
  protected forget(): void {
    const queryParams = { category: null };
    const sameAddress = { queryParamsHandling: 'merge', preserveFragment: true, replaceUrl: true } as const;
    void this.router.navigate([], { ...sameAddress, queryParams, scroll: 'manual' });
  }

  protected show(themeId: string): void {
    const categoryCode = this.products.category()?.code ?? this.componentData().product?.product_category ?? '';
    const productCode = this.products.detail()!.productCode;
    void openThemeSelectorModal(this.modals, { categoryCode, productCode, themeId });
  }
}
