/*
 * Shows three buttons around the zoom value that the session's view holds. The outer two only name
 * a command and leave the rest to CommandButton, while the middle one shows the value as a
 * percentage and sets it back to 1.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { percent } from '#web/core/language/percent';
import { CommandButton } from '../commands/command-button';
import { ProjectSession } from '../project-session';

/** Buttons to zoom the open page. */
@Component({
  selector: 'app-zoom-tools',
  imports: [CommandButton, TranslatePipe],
  template: `
    <button class="btn btn-light btn-icon" appCommand="zoom-out"></button>
    <button
      type="button"
      class="btn btn-light num px-1"
      [title]="'topmenu.zoom_reset' | translate"
      [attr.aria-disabled]="session.view.zoom() === 1"
      (click)="session.view.zoom.set(1)"
    >
      {{ percent(session.view.zoom()) }}
    </button>
    <button class="btn btn-light btn-icon" appCommand="zoom-in"></button>
  `,
  styles: ':host { display: contents } .num { min-width: 3rem }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ZoomTools {
  protected readonly session = inject(ProjectSession);
  /**
   * A template reaches only members of its class, so the imported function is kept as a field.
   */
  protected readonly percent = percent;
}
