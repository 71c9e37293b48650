import { computed, inject, Injectable, linkedSignal, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { ProductDetail } from '#web/api/records/product';
import type { Theme } from '#web/api/records/themes';
import { Toasts } from '#web/core/toasts';
import {
  blankTheme,
  chosenTheme,
  defaultDesigns,
  offeredThemes,
  type ThemePagePicture,
  pagePictures,
  themesIn,
  usedCategories,
} from '#web/document/designs/theme-list';

/** The themes with which a product can be started, and the selected one. */
@Injectable()
export class ThemeStore {
  private readonly shop = inject(DataService);
  private readonly toasts = inject(Toasts);

  private readonly all = signal<readonly Theme[]>([]);
  private readonly allCategories = signal<readonly { id: string; name: string }[]>([]);
  readonly hasThemes = computed(() => this.all().length > 0);
  readonly isLoading = signal(false);
  readonly category = signal('ALL');
  readonly categories = computed(() => usedCategories(this.allCategories(), this.all()));
  readonly shown = computed(() => themesIn(this.all(), this.category()));
  readonly chosen = signal(blankTheme);
  /** Whether the product can be started without a theme. Products with a default theme can't. */
  readonly hasBlank = signal(true);

  /** Whether the list contains finished designs of the product instead of themes. */
  private readonly isDesigns = signal(false);

  private readonly pagesOfChosen = resource({
    params: () => {
      const [themeCode, product] = [this.chosen(), this.product()];
      return themeCode === blankTheme || this.isDesigns() || !product ? undefined : { themeCode, ...product };
    },
    loader: async ({ params, abortSignal: signal }) => {
      const reply = await this.shop.getIdPageList(params, { signal });
      const theme = this.all().find(({ id }) => id === params.themeCode);
      return reply.success ? pagePictures(reply.data, theme?.thumb_image) : [];
    },
    defaultValue: [],
  });
  /** The pages of the selected theme. Keeps those of the previous theme while they are loading. */
  private readonly themePages = linkedSignal<
    { loaded: readonly ThemePagePicture[]; isLoading: boolean },
    readonly ThemePagePicture[]
  >({
    source: () => ({ loaded: this.pagesOfChosen.value(), isLoading: this.pagesOfChosen.isLoading() }),
    computation: ({ loaded, isLoading }, before) => (isLoading && before ? before.value : loaded),
  });
  /** Pictures of the chosen design or theme, which come before those of the product. */
  readonly pages = computed(() => {
    const design = this.isDesigns() && this.all().find(({ id }) => id === this.chosen());
    return design ? [{ designId: design.id, name: design.thumb_image }] : this.themePages();
  });
  private readonly product = signal<Pick<ProductDetail, 'productCode' | 'idpageGroupCode'> | null>(null);

  private newest?: ProductDetail;
  private lacksCategories = false;
  private lastAsked?: string;
  private readonly lists = new Map<string, readonly Theme[]>();
  /** Repeats the requests that the shop hasn't answered. */
  private retry?: () => Promise<void>;

  constructor() {
    retryWhenBack(
      () => !!this.retry,
      () => this.retry!(),
    );
  }

  /**
   * Loads the themes of a product. The selected theme is kept if the product has it, too. `wanted` only applies to the
   * first product. A theme that has just been added to the address takes precedence over both.
   */
  async load(
    detail: ProductDetail,
    wanted: readonly (string | null | undefined)[],
    { asked, category = this.category() }: { asked?: string; category?: string } = {},
  ): Promise<void> {
    const isFirst = !this.newest;
    const askedBefore = this.lastAsked;
    const newlyAsked = asked === askedBefore ? undefined : asked;
    this.retry = undefined;
    this.lastAsked = asked;
    this.newest = detail;
    this.isLoading.set(true);
    const isDesigns = detail.isShowDesignPages === 'true' && detail.isThemeAllowed === 'false';
    const hasNone = detail.isThemeAllowed === 'false' && !isDesigns;
    const list = hasNone ? [] : await this.listOf(detail, isDesigns);
    if (this.newest !== detail) return;
    const themes = list ?? [];
    if (!list || this.lacksCategories)
      this.retry = () => {
        // Repeats the load with the state from before the failed attempt.
        if (isFirst) this.newest = undefined;
        this.lastAsked = askedBefore;
        return this.load(detail, wanted, { asked, category });
      };
    this.isDesigns.set(isDesigns);
    this.all.set(themes);
    this.product.set({ productCode: detail.productCode, idpageGroupCode: detail.idpageGroupCode });
    this.hasBlank.set(!detail.defaultTheme);
    this.isLoading.set(false);
    this.category.set(this.categories().some(({ id }) => id === category) ? category : 'ALL');
    // Without a reply, the selected theme may still exist.
    if (!list) return;
    const before = this.chosen();
    // Products that can't be started blank start with the first of their own designs.
    const own = isDesigns && detail.defaultTheme ? themes[0]?.id : undefined;
    this.chosen.set(chosenTheme(themes, newlyAsked, before, ...(isFirst ? wanted : []), own));
    if (before !== blankTheme && ![before, newlyAsked].includes(this.chosen()))
      this.toasts.info('web.themeDoesnotExist');
  }

  /**
   * Returns what a new project starts with. `lookedAt` is the page of a theme that the customer is looking at, which
   * then comes first.
   */
  beginning(lookedAt: string | undefined): { themeId: string; designId?: string } {
    const chosen = this.chosen();
    if (!this.isDesigns() || chosen === blankTheme) return { themeId: chosen, ...(lookedAt && { designId: lookedAt }) };
    return { themeId: blankTheme, designId: chosen };
  }

  private async listOf(detail: ProductDetail, isDesigns: boolean): Promise<readonly Theme[] | undefined> {
    const { productCode, idpageGroupCode } = detail;
    const known = this.lists.get(productCode);
    if (known && this.lacksCategories) await this.loadCategories();
    if (known) return known;
    const list = await (isDesigns ? this.designsOf(detail) : this.themesOf(productCode, idpageGroupCode));
    if (list) this.lists.set(productCode, list);
    return list;
  }

  private async themesOf(productCode: string, idpageGroupCode: string): Promise<Theme[] | undefined> {
    const [reply] = await Promise.all([
      this.shop.getCategorisedThemes({ productCode, idpageGroupCode, catId: '', isDefault: 'No' }),
      this.loadCategories(),
    ]);
    return reply.success ? offeredThemes(reply) : undefined;
  }

  private async designsOf({ productCode, idpageGroupCode }: ProductDetail): Promise<Theme[] | undefined> {
    const reply = await this.shop.getIdPageList({ productCode, idpageGroupCode });
    return reply.success ? defaultDesigns(reply) : undefined;
  }

  private async loadCategories(): Promise<void> {
    if (this.allCategories().length) return;
    const reply = await this.shop.getThemesCatList();
    this.lacksCategories = !reply.success;
    if (reply.success) this.allCategories.set(reply.data.flatMap(({ subcategories }) => subcategories));
  }
}
