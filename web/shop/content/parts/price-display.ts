import { Component, input } from '@angular/core';
import { FormerPrice } from '#web/core/controls/former-price';

/** A price, struck through when there is a lower one. Prices arrive written out, with their currency. */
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
  /** Null while the price is on its way. */
  readonly price = input.required<string | null>();
  readonly promoPrice = input<string | null>();
  /** The price doesn't hold now, also where no other one is named: the shop's words beside it say what does. */
  readonly isStruck = input(false);
  /** Stands before the price: "from". */
  readonly fromText = input<string | null>();
  readonly customClass = input('');
}
