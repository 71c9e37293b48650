import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CategoryLabels } from '../category-labels';
import { ProductSelectorStore } from '../selector/product-selector-store';
import { ThemeStore } from './theme-store';

/** Buttons for the theme categories, such as occasions, and for all themes. */
@Component({
  selector: 'app-theme-categories',
  imports: [TranslatePipe],
  template: `
    @if (store.categories().length) {
      <div class="nav nav-pills small">
        @for (category of categories(); track category.id) {
          @let isOpen = store.category() === category.id;
          <button
            type="button"
            class="nav-link px-3 py-1"
            [class.active]="isOpen"
            [attr.aria-pressed]="isOpen"
            (click)="store.category.set(category.id); chosen.emit()"
          >
            {{ category.name || all() || ('web.theme_all' | translate) }}
          </button>
        }
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeCategories {
  /** Emits when the customer has chosen a category. */
  readonly chosen = output();
  protected readonly store = inject(ThemeStore);
  private readonly products = inject(ProductSelectorStore);
  private readonly labels = inject(CategoryLabels);
  /** The shop's name for all themes of this category. */
  protected readonly all = computed(() => this.labels.of(this.products.categoryCode())()['label7']);
  protected readonly categories = computed(() => [{ id: 'ALL', name: '' }, ...this.store.categories()]);
}
