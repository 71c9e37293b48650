import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, input, signal } from '@angular/core';

/** Name, price and next step at the foot of the window, once the customer has scrolled past those of the page. */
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
  /** What the bar stands for. */
  readonly after = input.required<HTMLElement>();
  protected readonly isNeeded = signal(false);

  constructor() {
    const sight = new IntersectionObserver((entries) => {
      // Several changes may be told at once: the last one holds.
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
