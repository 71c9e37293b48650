/*
 * Lays out one setting with its heading, its content and a button, and passes clicks on to the
 * parent. The parent also controls the notice about a saved change: it sets `isSaved`, the section
 * emits `savedShown` four seconds later, and the parent then has to reset the input, because the
 * section can't do so itself.
 */
import { ChangeDetectionStrategy, Component, effect, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';

const savedMs = 4000;

/** A section of the account page, with a title, the current setting and a button to change it. */
@Component({
  selector: 'app-settings-section',
  imports: [Icon, TranslatePipe],
  template: `
    <h2>
      {{ heading() | translate }}
      <span class="saved" role="status">
        @if (isSaved()) {
          <lib-icon name="circle-check" />{{ 'web.my_profile_saved' | translate }}
        }
      </span>
    </h2>
    <div><ng-content /></div>
    @if (button(); as button) {
      <button type="button" class="btn btn-outline-secondary btn-sm" (click)="pressed.emit()">
        {{ button | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 11rem minmax(0, 1fr) auto;
      gap: 1rem 1.5rem;
      align-items: start;
      padding-block: 1.625rem;
      border-top: 1px solid var(--line);
    }
    h2 {
      margin: 0;
      font-size: var(--t-lg);
      line-height: 1.5rem;
    }
    .btn {
      margin-block: -0.25rem;
    }
    .saved {
      display: flex;
      align-items: center;
      gap: 0.25rem;
      margin-top: 0.25rem;
      color: var(--ok);
      font-size: var(--t-sm);
      font-weight: 500;
    }
    @media (max-width: 1199.98px) {
      :host {
        grid-template-columns: minmax(0, 1fr) auto;
      }
      div {
        grid-area: 2 / 1 / auto / -1;
      }
    }
  `,
  host: { role: 'group' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsSection {
  readonly heading = input.required<string>();
  /**
   * Text key of the button. Without one, there is no button.
   */
  readonly button = input('');
  readonly pressed = output();
  /** Shows for a moment that a change has been saved. */
  readonly isSaved = input(false);
  readonly savedShown = output();

  constructor() {
    // The cleanup runs before the effect runs again and when the section is destroyed. If
    // `isSaved` turns false after one second, the timer is cleared and `savedShown` isn't emitted.
    effect((onCleanup) => {
      if (!this.isSaved()) return;
      const timer = setTimeout(() => this.savedShown.emit(), savedMs);
      onCleanup(() => clearTimeout(timer));
    });
  }
}
