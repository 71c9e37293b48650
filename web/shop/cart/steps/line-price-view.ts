import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { PriceService } from '#web/api/price-service';
import { PriceDisplay } from '#web/shop/content/parts/price-display';
import { type CartLine, isAvailable, isUndecided } from '../model/cart-line';
import { linePrice } from '../model/line-price';

/** Shows the price of a line, next to the regular one if it is reduced. Empty while the line can't be ordered. */
@Component({
  selector: 'app-line-price',
  imports: [PriceDisplay],
  template: `
    @if (price(); as price) {
      <app-price-display [price]="price.regular" [promoPrice]="price.toPay" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinePriceView {
  private readonly prices = inject(PriceService);
  readonly line = input.required<CartLine>();
  protected readonly price = computed(() => {
    if (!isAvailable(this.line()) || isUndecided(this.line())) return null;
    const { toPay, regular } = linePrice(this.line());
    const isReduced = toPay < regular;
    return {
      regular: this.prices.formatPrice(isReduced ? regular : toPay),
      toPay: isReduced ? this.prices.formatPrice(toPay) : null,
    };
  });
}
