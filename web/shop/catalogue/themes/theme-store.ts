import { computed, inject, Injectable, linkedSignal, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { ProductDetail } from '#web/api/records/product';
import type { Theme } from '#web/api/records/themes';
import { Toasts } from '#web/core/toasts';
import {
  blankTheme,
  chosenTheme,
  defaultDesigns,
  offeredThemes,
  type PagePicture,
  pagePictures,
  themesIn,
  usedCategories,
} from '#web/document/designs/theme-list';

/** The themes with which a product can be begun, and the one that the customer chose. */
@Injectable()
export class ThemeStore {
  private readonly shop = inject(DataService);
  private readonly toasts = inject(Toasts);

  private readonly all = signal<readonly Theme[]>([]);
  private readonly allCategories = signal<readonly { id: string; name: string }[]>([]);
  /** Something to choose from. */
  readonly hasThemes = computed(() => this.all().length > 0);
  readonly isLoading = signal(false);
  readonly category = signal('ALL');
  readonly categories = computed(() => usedCategories(this.allCategories(), this.all()));
  readonly shown = computed(() => themesIn(this.all(), this.category()));
  readonly chosen = signal(blankTheme);
  /** Products with a theme of their own have no blank beginning. */
  readonly hasBlank = signal(true);

  private readonly pagesOfChosen = resource({
    params: () => {
      const [themeCode, product] = [this.chosen(), this.product()];
      return themeCode === blankTheme || !product ? undefined : { themeCode, ...product };
    },
    loader: async ({ params, abortSignal: signal }) => {
      const reply = await this.shop.getIdPageList(params, { signal });
      return reply.success ? pagePictures(reply.data) : [];
    },
    defaultValue: [],
  });
  /** Pictures of the chosen theme's pages: those of the one before, until they have come. */
  readonly pages = linkedSignal<{ loaded: readonly PagePicture[]; isLoading: boolean }, readonly PagePicture[]>({
    source: () => ({ loaded: this.pagesOfChosen.value(), isLoading: this.pagesOfChosen.isLoading() }),
    computation: ({ loaded, isLoading }, before) => (isLoading && before ? before.value : loaded),
  });
  private readonly product = signal<Pick<ProductDetail, 'productCode' | 'idpageGroupCode'> | null>(null);

  private newest?: ProductDetail;
  private readonly lists = new Map<string, readonly Theme[]>();

  /** The themes of another product. The chosen one stays where that product has it, too; `wanted` is for the first. */
  async load(
    detail: ProductDetail,
    wanted: readonly (string | null | undefined)[],
    category = this.category(),
  ): Promise<void> {
    const isFirst = !this.newest;
    this.newest = detail;
    this.isLoading.set(true);
    const hasDesigns = detail.isShowDesignPages === 'true';
    const themes = detail.isThemeAllowed === 'false' && !hasDesigns ? [] : await this.themesOf(detail);
    if (this.newest !== detail) return;
    this.all.set(themes);
    this.product.set({ productCode: detail.productCode, idpageGroupCode: detail.idpageGroupCode });
    this.hasBlank.set(!detail.defaultTheme);
    this.isLoading.set(false);
    this.category.set(this.categories().some(({ id }) => id === category) ? category : 'ALL');
    const before = this.chosen();
    // A design of the product itself is there to begin with.
    const own = themes.find(({ isDefault }) => isDefault === 'Yes')?.id;
    this.chosen.set(chosenTheme(themes, before, ...(isFirst ? wanted : []), own));
    if (before !== blankTheme && this.chosen() !== before) this.toasts.info('web.themeDoesnotExist');
  }

  private async themesOf(detail: ProductDetail): Promise<readonly Theme[]> {
    const { productCode, idpageGroupCode } = detail;
    const known = this.lists.get(productCode);
    if (known) return known;
    const [reply] = await Promise.all([
      this.shop.getCategorisedThemes({ productCode, idpageGroupCode, catId: '', isDefault: 'No' }),
      this.loadCategories(),
    ]);
    if (!reply.success) return [];
    const offered = detail.isThemeAllowed === 'false' ? [] : offeredThemes(reply);
    const themes = offered.length || detail.isShowDesignPages !== 'true' ? offered : defaultDesigns(reply);
    this.lists.set(productCode, themes);
    return themes;
  }

  private async loadCategories(): Promise<void> {
    if (this.allCategories().length) return;
    const reply = await this.shop.getThemesCatList();
    if (reply.success) this.allCategories.set(reply.data.flatMap(({ subcategories }) => subcategories));
  }
}
