import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { FileDrop } from './file-drop';

/** Lies over a place that takes files, while they are being held there. */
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
  protected readonly isOver = inject(FileDrop).isOver;
}
