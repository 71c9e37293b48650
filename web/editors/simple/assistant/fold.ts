/*
 * Shows or hides projected content under a heading button, with the open state held in one signal
 * that the click handler flips and the template reads.
 */
import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';

/** A collapsible section of a panel. */
@Component({
  selector: 'section[app-fold]',
  imports: [Icon, TranslatePipe],
  template: `
    <h3>
      <button type="button" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
        {{ text() | translate }}<lib-icon name="chevron-down" />
      </button>
    </h3>
    @if (isOpen()) {
      <div><ng-content /></div>
    }
  `,
  styleUrl: './fold.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AssistantFold {
  readonly text = input.required<string>();
  readonly startsOpen = input(false);
  /**
   * Starts from the input but stays writable for clicks. A new value of the input overrides what
   * the customer last chose.
   */
  protected readonly isOpen = linkedSignal(this.startsOpen);
}
