import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { CheckoutStore } from '../checkout-store';

/**
 * The button for the next step. It stays in view together with the total while its place in the summary is scrolled out
 * of sight.
 */
@Component({
  selector: 'app-pay-bar',
  imports: [TranslatePipe],
  template: `
    <div class="paybar" [class.payBtn-hidden]="isInView()">
      <button type="button" class="paybar-sum num" (click)="showSummary()">
        <b>{{ total() }}</b><span>{{ 'web.mycart_price_detail' | translate }}</span>
      </button>
      <ng-content />
    </div>
  `,
  styles: ':host { display: block; min-height: 1px }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PayBar {
  private readonly checkout = inject(CheckoutStore);
  private readonly prices = inject(PriceService);
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly isInView = signal(true);

  constructor() {
    // The observer may report several changes at once. The last one is current.
    const observer = new IntersectionObserver((entries) => this.isInView.set(entries.at(-1)!.isIntersecting));
    afterNextRender(() => observer.observe(this.place));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected total(): string {
    return this.checkout.hasTotal() ? this.prices.formatPrice(this.checkout.totals().toPay) : '–';
  }

  protected showSummary(): void {
    this.place.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }
}
