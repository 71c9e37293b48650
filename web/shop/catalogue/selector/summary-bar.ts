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
    const sight = new IntersectionObserver(([entry]) =>
      this.isNeeded.set(!entry!.isIntersecting && entry!.boundingClientRect.bottom <= 0),
    );
    effect(() => {
      sight.disconnect();
      sight.observe(this.after());
    });
    inject(DestroyRef).onDestroy(() => sight.disconnect());
  }
}
