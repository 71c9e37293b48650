/*
 * Draws a titled button that toggles the projected content and reports its state to assistive
 * technology.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';

/** A heading that expands and collapses its content. */
@Component({
  selector: 'app-fold',
  template: `
    <h2 class="accordion-header">
      <button
        type="button"
        class="accordion-button fw-semibold"
        [class.collapsed]="!isOpen()"
        [attr.aria-expanded]="isOpen()"
        (click)="isOpen.set(!isOpen())"
      >
        {{ title() }}
      </button>
    </h2>
    @if (isOpen()) {
      <div class="accordion-body pt-0"><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
      border-top: 1px solid var(--line);
      --bs-accordion-btn-active-icon: var(--bs-accordion-btn-icon);
    }
    button {
      background: none;
    }
  `,
  host: { class: 'accordion' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectorFold {
  readonly title = input.required<string>();
  /**
   * A model, so a parent can bind it both ways and open the fold itself. While closed, the content
   * isn't in the page, but Angular still creates projected components.
   */
  readonly isOpen = model(false);
}
