/*
 * Shows a translated hint while files are over the element of the FileDrop it injects, and keeps
 * no state itself.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { FileDrop } from './file-drop';

/** Overlay on a drop area, shown while files are dragged over it. */
@Component({
  selector: 'app-drop-here',
  imports: [Icon, TranslatePipe],
  template: `
    @if (isOver()) {
      <div class="drop-here">
        <lib-icon name="upload" class="icon-lg" />{{ 'resources.drop_file_here' | translate }}
      </div>
    }
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DropHere {
  /**
   * Takes the signal, not its current value, so the template follows changes; without a FileDrop
   * to inject, creation throws.
   */
  protected readonly isOver = inject(FileDrop).isOver;
}
