import { ChangeDetectionStrategy, Component, computed, input, viewChild } from '@angular/core';
import type { CmsPage } from '#web/shop/content/pages/page';
import { colourOf } from '#web/shop/content/values/colours';
import { OrderMessage } from './order-message';

/** Thanks for a good rating. */
@Component({
  selector: 'app-rateus',
  imports: [OrderMessage],
  template: `
    <section [style.background]="ground()"><app-order-message [page]="pageData()" [orderNo]="orderNo()" /></section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RateusComponent {
  readonly pageData = input<CmsPage | null>(null);
  readonly orderNo = input('', { transform: (value: string | undefined) => value ?? '' });
  private readonly thanks = viewChild(OrderMessage);
  protected readonly ground = computed(() => colourOf(this.thanks()?.message()?.background_color));
}
