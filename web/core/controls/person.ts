/*
 * Shows one person as a row: a round badge with the first character of the address, the address
 * itself, then the actions passed in as content. While `waits` is set, the badge is outlined
 * instead of filled and a small note follows the address. A long address can be cut off, so the
 * tooltip holds it in full. The badge is hidden from screen readers, which get the address as
 * text.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A person with access to an album or project, or an invitation. The content holds the actions for this person. */
@Component({
  selector: 'app-person',
  imports: [TranslatePipe],
  template: `
    <i aria-hidden="true" [class.waits]="waits()">{{ address()[0] }}</i>
    <span class="who" [title]="address()">
      <span>{{ address() }}</span>
      @if (waits()) {
        <small class="text-secondary">{{ 'web.myphotos_invited' | translate }}</small>
      }
    </span>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 0.625rem;
      min-width: 0;
    }
    i {
      flex: none;
      display: grid;
      place-items: center;
      width: 2rem;
      height: 2rem;
      border-radius: 50%;
      background: var(--tint);
      color: var(--brand);
      font-style: normal;
      font-weight: 600;
      font-size: var(--t-sm);
      text-transform: uppercase;
    }
    .waits {
      background: none;
      box-shadow: inset 0 0 0 1px var(--line-2);
      color: var(--ink-2);
    }
    .who {
      flex: 1;
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
    }
    small {
      margin-left: 0.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Person {
  /**
   * An empty address leaves the badge blank, as it has no first character.
   */
  readonly address = input.required<string>();
  /** Whether the person hasn't answered the invitation yet. */
  readonly waits = input(false, { transform: booleanAttribute });
}
