import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, input, signal } from '@angular/core';

/**
 * Shows name, price and next step at the bottom of the window, once the customer has scrolled past them on the page.
 */
@Component({
  selector: 'app-summary-bar',
  template: `
    @if (isNeeded()) {
      <div class="paybar"><ng-content /></div>
    }
  `,
  styles: '.paybar ::ng-deep .btn { width: auto !important }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SummaryBar {
  /** The bar appears once the customer has scrolled past this element. */
  readonly after = input.required<HTMLElement>();
  protected readonly isNeeded = signal(false);

  constructor() {
    const sight = new IntersectionObserver((entries) => {
      // The observer may report several changes at once. The last one is current.
      const { isIntersecting, boundingClientRect } = entries.at(-1)!;
      this.isNeeded.set(!isIntersecting && boundingClientRect.bottom <= 0);
    });
    effect(() => {
      sight.disconnect();
      sight.observe(this.after());
    });
    inject(DestroyRef).onDestroy(() => sight.disconnect());
  }
}
