import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductDetail } from '#web/api/records/product';
import { ProductStart } from './product-start';

/** The button that starts a product. The shop can give each product a text of its own for it. */
@Component({
  selector: 'button[appCreate]',
  imports: [TranslatePipe],
  template: `{{ appCreate().additionalField['breadcrumb_txt']?.fieldValue || ('web.content_cta' | translate) }}`,
  host: { type: 'button', class: 'btn btn-primary btn-lg w-100', '[attr.aria-busy]': 'start.isBusy()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreateButton {
  protected readonly start = inject(ProductStart);
  /** The product to start. */
  readonly appCreate = input.required<ProductDetail>();
}
