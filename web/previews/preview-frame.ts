import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { optionKinds, productOptions } from '#web/api/options';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { themeName } from '#web/api/theme-name';
import { FormerPrice } from '#web/core/controls/former-price';
import { Icon } from '#web/core/controls/icon';
import { photoUses } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { pricedChoice } from '#web/document/priced-choice';
import { chosenOption, getPageCount, customerPageCount } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { FlipView } from './flip/flip-view';
import type { PhotoDragging } from './flip/pan-photos';
import { isLeafedThrough } from './preview-settings';
import { ProductPreview } from './product-preview';

/** Full-window preview of a finished product, with its details, its price and the way to the cart. */
@Component({
  selector: 'app-preview-frame',
  imports: [FormerPrice, FlipView, Icon, NgbDropdownModule, ProductPreview, TranslatePipe],
  templateUrl: './preview-frame.html',
  styleUrl: './preview-frame.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PreviewFrame {
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  readonly name = input('');
  /** ID of the page that is open at first. */
  readonly start = input<string>();
  /** Missing if the project can only be viewed. */
  readonly dragging = input<PhotoDragging>();
  readonly canOrder = input(true);
  readonly isBusy = input(false);
  readonly ordered = output<void>();

  protected readonly prices = inject(PriceService);
  protected readonly price = signal<ProductPriceResult | undefined>(undefined);
  protected readonly isLeafedThrough = computed(() => isLeafedThrough(this.context().product));
  private readonly theme = themeName(() => ({
    ...this.context().product,
    themeId: this.project().design?.themeId,
  }));
  protected readonly lines = computed(() => {
    const { product } = this.context();
    const type = productKind(product.preview);
    const lines: readonly (readonly [text: string, value: string | number | false | undefined])[] = [
      ['label_product', product.name],
      ['label_theme', this.theme()],
      ...optionKinds.map(
        (kind) => [productOptions[kind].title, chosenOption(product, this.project(), kind)?.name] as const,
      ),
      ['totalpages', (type === 'BOOK' || type === 'CALENDAR') && this.pageCount()],
      ['used_photos', photoUses(this.project()).size],
    ];
    return lines.flatMap(([text, value]) => (value ? [{ text, value }] : []));
  });
  private readonly pageCount = computed(() => {
    const { preview } = this.context().product;
    return customerPageCount(getPageCount(this.project().pages.length, preview), preview);
  });
  private readonly flip = viewChild(FlipView);
  /** ID of the open page, or undefined if the product isn't leafed through. */
  readonly page = computed(() => this.flip()?.page());

  constructor() {
    effect((onCleanup) => {
      if (!this.canOrder()) return;
      let isLatest = true;
      onCleanup(() => (isLatest = false));
      const { product } = this.context();
      const choice = pricedChoice(this.project(), this.context());
      void this.prices.calculateProductPrice(product.productCode, choice).then((price) => {
        if (isLatest) this.price.set(price.success ? price : undefined);
      });
    });
  }
}
