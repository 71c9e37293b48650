/*
 * Shows the given actions as menu items and runs the clicked one with the shared `PhotoTasks`.
 * Right after the action `album` it adds a shortcut to the album filled last, if there is one to
 * offer. Position and closing are left to the `MenuAt` directive.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { MenuAt } from '#web/core/controls/menu-at';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PhotoAction } from './photo-actions';
import { PhotoTasks } from './photo-tasks';

/** Context menu of a photo. */
@Component({
  selector: 'app-photo-menu',
  imports: [Icon, TranslatePipe],
  template: `
    @for (action of actions(); track action.id) {
      <button type="button" role="menuitem" class="dropdown-item" (click)="action.run(tasks, photos())">
        <lib-icon [name]="action.icon" />{{ action.text | translate }}
      </button>
      @if (action.id === 'album' && tasks.lastAlbum(); as album) {
        <button type="button" role="menuitem" class="dropdown-item" (click)="tasks.addAgain(photos())">
          <lib-icon [name]="action.icon" />{{
            'web.myphotos_contextual_toalbumagain' | translate: { d: album.albumName }
          }}
        </button>
      }
    }
  `,
  hostDirectives: [{ directive: MenuAt, inputs: ['appMenuAt: place'], outputs: ['closed'] }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoMenu {
  protected readonly tasks = inject(PhotoTasks);
  readonly photos = input.required<readonly PhotoRecord[]>();
  /**
   * Shown as given, without checking whether they apply, so they must have been chosen for the
   * same `photos`.
   */
  readonly actions = input.required<readonly PhotoAction[]>();
}
