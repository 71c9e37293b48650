import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import { menuCategories } from '#web/api/menu-categories';
import type { CategoryNode, CategoryProduct } from '#web/api/records/files';
import type { ProductDetail } from '#web/api/records/product';
import { watchPage } from '#web/core/leaving';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import {
  type ChoiceBelow,
  choicesBelow,
  choose,
  findByWords,
  findProduct,
  firstChoices,
  type Selection,
  withoutProduct,
} from '../category-tree';

/** One row of choices: categories or, in the last row, products. */
export interface Level {
  readonly title: string;
  readonly isDropdown: boolean;
  readonly chosen: CategoryNode | CategoryProduct;
  readonly nodes: readonly CategoryNode[];
  readonly products: readonly CategoryProduct[];
}

/** The customer's choices within one category of the shop, and the product to which they lead. */
@Injectable()
export class ProductSelectorStore {
  private readonly shop = inject(DataService);
  private readonly toasts = inject(Toasts);
  private readonly router = inject(Router);

  /** Code of the open category. `category` is its entry in the shop's menu. */
  readonly categoryCode = signal('');
  readonly category = computed(() => this.menu()?.find(({ code }) => code === this.categoryCode()));
  private readonly menu = menuCategories();
  private readonly firstLevel = signal<readonly CategoryNode[]>([]);
  readonly selection = signal<Selection | null>(null);
  /** The product on screen. It stays until the newly selected one is loaded. */
  readonly detail = signal<ProductDetail | null>(null);
  readonly hasFailed = signal(false);
  /** Whether the shop no longer has any product of the category. */
  readonly isGone = signal(false);
  readonly isSwitching = computed(
    () => !this.hasFailed() && !this.isGone() && this.selection()?.product.productCode !== this.detail()?.productCode,
  );

  readonly levels = computed((): Level[] => {
    const selection = this.selection();
    if (!selection) return [];
    const { path, product } = selection;
    const above = [this.category(), ...path];
    return [...path, product].map((chosen, index) => ({
      title: above[index]?.nextCatTitle ?? '',
      isDropdown: above[index]?.isDropdown === 'Yes',
      chosen,
      nodes: index === 0 ? this.firstLevel() : index < path.length ? choicesBelow(path[index - 1]!) : [],
      products: index === path.length ? (path.at(-1)?.products ?? []) : [],
    }));
  });

  private newestOpening = 0;
  private readonly details = new Map<string, Promise<ProductDetail | 'gone' | null>>();
  /** Repeats the last call of `open`. */
  readonly again = signal(() => Promise.resolve());

  constructor() {
    retryWhenBack(this.hasFailed, () => this.again()());
  }

  /**
   * Opens a category with the first of the wanted products that it contains. Otherwise selects the product that the
   * address names by its category words, or the first one.
   * Only the latest call takes effect.
   */
  async open(categoryCode: string, wanted: readonly string[], words: readonly string[] = []): Promise<void> {
    const opening = ++this.newestOpening;
    this.again.set(() => this.open(categoryCode, wanted, words));
    this.hasFailed.set(false);
    this.isGone.set(false);
    // The product is usually known already, so it doesn't have to wait for the lists.
    const first = wanted.find((code) => !!code);
    if (first) void this.detailOf(first);
    const file = await this.shop.loadCategoryProductList(categoryCode);
    if (opening !== this.newestOpening) return;
    const nodes = file.success ? firstChoices(file.data) : [];
    if (!nodes.length) return this.detail() ? this.toasts.error(noAnswer()) : this.hasFailed.set(true);
    this.categoryCode.set(categoryCode);
    this.firstLevel.set(nodes);
    const found = wanted.map((code) => findProduct(nodes, code)).find((selection) => !!selection);
    await this.show(found ?? findByWords(nodes, words) ?? choose(nodes[0]!, 0, null));
  }

  chooseCategory(node: CategoryNode, level: number): Promise<void> {
    return this.show(choose(node, level, this.selection()));
  }

  /** Selects a category together with one of its subcategories or products. */
  chooseBelow({ node, choice }: ChoiceBelow, level: number): Promise<void> {
    const { path: before, product } = this.selection()!;
    const path = [...before.slice(0, level), node];
    return this.show(
      'productCode' in choice ? { path, product: choice } : choose(choice, level + 1, { path, product }),
    );
  }

  /** Selects a product. If it is in several categories, the current one is preferred. */
  async chooseProduct(productCode: string, words: readonly string[] = []): Promise<void> {
    const { path = [], product } = this.selection() ?? {};
    if (productCode === product?.productCode) return;
    const beside = path.at(-1)?.products?.find((each) => each.productCode === productCode);
    const selection = beside
      ? { path, product: beside }
      : (findProduct(this.firstLevel(), productCode) ?? findByWords(this.firstLevel(), words));
    if (selection) await this.show(selection);
  }

  /** Waits for the selected product. Returns whether it has been loaded. */
  async hasArrived(): Promise<boolean> {
    const chosen = this.selection();
    return !!chosen && !!(await this.detailOf(chosen.product.productCode)) && this.selection() === chosen;
  }

  /** Returns a function that tells whether the customer still stays with the selected product, and on this page. */
  watchChoice(): () => boolean {
    const [isHere, chosen] = [watchPage(this.router), this.selection()];
    return () => isHere() && this.selection() === chosen;
  }

  /** Shows a product. After several quick choices only the last one is shown, in whatever order the replies arrive. */
  private async show(selection: Selection): Promise<void> {
    const before = this.selection();
    this.selection.set(selection);
    const detail = await this.answerFor(selection.product.productCode);
    if (this.selection() !== selection) return;
    if (detail === 'gone') return this.continueWithout(selection, before);
    if (detail) return this.detail.set(detail);
    if (!this.detail()) return this.hasFailed.set(true);
    this.toasts.error(noAnswer());
    this.selection.set(before && findProduct(this.firstLevel(), this.detail()!.productCode));
  }

  /** Removes a product that the shop no longer has, and continues with the remaining ones. */
  private async continueWithout(selection: Selection, before: Selection | null): Promise<void> {
    this.firstLevel.update((nodes) => withoutProduct(nodes, selection.product.productCode));
    const [first] = this.firstLevel();
    if (this.detail()) {
      this.toasts.error('web.myproject_product_not_available_desc');
      this.selection.set(before && findProduct(this.firstLevel(), this.detail()!.productCode));
    } else if (first) await this.show(choose(first, 0, selection));
    else this.isGone.set(true);
  }

  async detailOf(productCode: string): Promise<ProductDetail | null> {
    const answer = await this.answerFor(productCode);
    return answer === 'gone' ? null : answer;
  }

  /** Loads a product with its prices. Keeps the reply, so that returning to a product doesn't need another request. */
  private answerFor(productCode: string): Promise<ProductDetail | 'gone' | null> {
    const known = this.details.get(productCode);
    if (known) return known;
    const detail = this.shop.getProductDetail({ productCode, pageCount: 0 }).then((reply) => {
      const found = reply.success ? reply.data[0] : undefined;
      if (!found) this.details.delete(productCode);
      if (reply.success && !found) return 'gone';
      return found ?? null;
    });
    this.details.set(productCode, detail);
    return detail;
  }
}
