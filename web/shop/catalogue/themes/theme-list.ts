import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductDetail } from '#web/api/records/product';
import { blankTheme } from '#web/document/designs/theme-list';
import { CardCarousel } from '#web/shop/content/parts/card-carousel';
import { ThemeCategories } from './theme-categories';
import { ThemePicture } from './theme-picture';
import { ThemeStore } from './theme-store';

const blank = { id: blankTheme, name: '', thumb_image: '' };

/** The themes of a product by occasion, and a card for starting without a theme. */
@Component({
  selector: 'app-theme-list',
  imports: [CardCarousel, ThemeCategories, ThemePicture, TranslatePipe],
  templateUrl: './theme-list.html',
  styleUrl: './theme-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeCards {
  protected readonly store = inject(ThemeStore);
  readonly product = input.required<ProductDetail>();
  protected readonly cards = computed(() => [...(this.store.hasBlank() ? [blank] : []), ...this.store.shown()]);
}
