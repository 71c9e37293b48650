/*
 * Renders a badge that takes its colour and icon from the entry orderSteps holds for the code,
 * while the visible words arrive ready-made through text. A code without an entry still gets its
 * words, in the quiet colour and without an icon.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Icon } from '#web/core/controls/icon';
import { orderSteps } from './order-records';

/** Shows the status of an order in the shop's words. */
@Component({
  selector: 'app-order-status',
  imports: [Icon],
  template: `
    <span
      class="badge rounded-pill text-wrap text-start d-inline-flex align-items-center gap-1 px-2 py-1"
      [class]="step()?.tone ?? 'quiet'"
    >
      @if (step(); as step) {
        <lib-icon [name]="step.icon" />
      }
      {{ text() }}
    </span>
  `,
  styles: `
    .brand {
      background: var(--tint);
      color: var(--brand);
    }
    .ok {
      background: var(--ok-tint);
      color: var(--ok);
    }
    .quiet {
      background: #f0f0f0;
      color: var(--ink-2);
    }
    .icon {
      width: 1.1em;
      height: 1.1em;
      vertical-align: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderStatus {
  readonly code = input.required<string>();
  readonly text = input.required<string>();
  /**
   * The entry's tone becomes a CSS class of the badge. The styles above have colours for brand, ok
   * and quiet, so a new tone needs a rule there too.
   */
  protected readonly step = computed(() => orderSteps[this.code()]);
}
