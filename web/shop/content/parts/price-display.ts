import { Component, input } from '@angular/core';
import { FormerPrice } from '#web/core/controls/former-price';

/** Shows a price, crossed out if there is a lower one. Prices are already formatted with their currency. */
@Component({
  selector: 'app-price-display',
  imports: [FormerPrice],
  template: `
    <div class="price" [class]="customClass()">
      @if (fromText()) {
        <span class="text-secondary">{{ fromText() }}</span>
      }
      @if (price() === null) {
        <span class="skel"></span>
      } @else if (promoPrice() || isStruck()) {
        <s appFormerPrice class="price-was">{{ price() }}</s>
        @if (promoPrice()) {
          <strong class="price-now">{{ promoPrice() }}</strong>
        }
      } @else {
        <strong class="price-now">{{ price() }}</strong>
      }
    </div>
  `,
  styles: '.skel { width: 85px; height: 26px; }',
})
export class PriceDisplay {
  /** `null` while the price is loading. */
  readonly price = input.required<string | null>();
  readonly promoPrice = input<string | null>();
  /** Crosses out the price even without a lower one. The shop's text next to it explains the current offer then. */
  readonly isStruck = input(false);
  /** Text in front of the price, such as "from". */
  readonly fromText = input<string | null>();
  readonly customClass = input('');
}
