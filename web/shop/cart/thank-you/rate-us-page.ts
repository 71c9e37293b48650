import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ContentService } from '#web/shop/content/pages/content-service';
import type { CmsPage } from '#web/shop/content/pages/page';
import { colourOf } from '#web/shop/content/values/colours';
import { messageOf, OrderMessage } from './order-message';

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
  private readonly content = inject(ContentService);
  protected readonly ground = computed(() => colourOf(messageOf(this.pageData(), this.content)?.background_color));
}
