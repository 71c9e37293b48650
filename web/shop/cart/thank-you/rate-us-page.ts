import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { CmsPage } from '#web/shop/content/pages/page';
import { OrderMessage } from './order-message';

/** Thanks for a good rating. */
@Component({
  selector: 'app-rateus',
  imports: [OrderMessage],
  template: `<app-order-message [page]="pageData()" [orderNo]="orderNo()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RateusComponent {
  readonly pageData = input<CmsPage | null>(null);
  readonly orderNo = input('', { transform: (value: string | undefined) => value ?? '' });
}
