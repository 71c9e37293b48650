import { computed, inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { ProductDetail } from '#web/api/records/product';
import type { Theme } from '#web/api/records/themes';
import { blankTheme, chosenTheme, offeredThemes, themesIn, usedCategories } from '../themes';

/** The themes with which a product can be begun, and the one that the customer chose. */
@Injectable()
export class ThemeStore {
  private readonly shop = inject(DataService);

  private readonly all = signal<readonly Theme[]>([]);
  private readonly allCategories = signal<readonly { id: string; name: string }[]>([]);
  readonly category = signal('ALL');
  readonly categories = computed(() => usedCategories(this.allCategories(), this.all()));
  readonly shown = computed(() => themesIn(this.all(), this.category()));
  readonly chosen = signal(blankTheme);
  /** Products with a theme of their own have no blank beginning. */
  readonly hasBlank = signal(true);

  private newest?: ProductDetail;
  private readonly lists = new Map<string, readonly Theme[]>();

  /** The themes of another product. The chosen one stays where that product has it, too; `wanted` is for the first. */
  async load(detail: ProductDetail, wanted: readonly (string | null | undefined)[]): Promise<void> {
    this.newest = detail;
    const themes = detail.isThemeAllowed === 'false' ? [] : await this.themesOf(detail);
    if (this.newest !== detail) return;
    this.all.set(themes);
    this.hasBlank.set(!detail.defaultTheme);
    if (!this.categories().some(({ id }) => id === this.category())) this.category.set('ALL');
    this.chosen.set(chosenTheme(themes, this.chosen(), ...wanted));
  }

  private async themesOf({ productCode, idpageGroupCode }: ProductDetail): Promise<readonly Theme[]> {
    const known = this.lists.get(productCode);
    if (known) return known;
    const [reply] = await Promise.all([
      this.shop.getCategorisedThemes({ productCode, idpageGroupCode, catId: '', isDefault: 'No' }),
      this.loadCategories(),
    ]);
    if (!reply.success) return [];
    const themes = offeredThemes(reply);
    this.lists.set(productCode, themes);
    return themes;
  }

  private async loadCategories(): Promise<void> {
    if (this.allCategories().length) return;
    const reply = await this.shop.getThemesCatList();
    if (reply.success) this.allCategories.set(reply.data.flatMap(({ subcategories }) => subcategories));
  }
}
