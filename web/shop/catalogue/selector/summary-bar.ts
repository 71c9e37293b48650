import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, input, signal } from '@angular/core';

/** Name, price and next step at the foot of the window, while those of the page are out of sight. */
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
    const sight = new IntersectionObserver(([entry]) => this.isNeeded.set(!entry!.isIntersecting));
    effect(() => {
      sight.disconnect();
      sight.observe(this.after());
    });
    inject(DestroyRef).onDestroy(() => sight.disconnect());
  }
}
