/*
 * Draws a grid of photos whose look follows the upload state of each. All photos form a single
 * group, and the grid hands the template an index with which it looks up the photo. A photo stays
 * faded until its state is `done`, when it gets a check mark; a failed one stays faded and gets an
 * alert icon.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Icon } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoGrid } from '../library/photo-grid';
import { PhotoThumb } from '../library/photo-thumb';

/** Photos on their way to the shop, with a mark on those that have arrived. */
@Component({
  selector: 'app-upload-tiles',
  imports: [Icon, PhotoGrid, PhotoThumb],
  template: `
    <app-photo-grid [groups]="[{ id: 'sent', count: photos().length }]" [tile]="116" [gap]="10" [caption]="0">
      <ng-template #tile let-index="index">
        @let photo = photos()[index];
        @if (photo) {
          <div class="tile" [title]="photo.imageName">
            <app-photo-thumb [photo]="photo" [alt]="photo.imageName" [class.waits]="photo.upload !== 'done'" />
            @if (photo.upload === 'done') {
              <span class="tile-use"><lib-icon name="check" /></span>
            } @else if (photo.upload === 'failed') {
              <span class="tile-quality bad"><lib-icon name="alert-circle" /></span>
            }
          </div>
        }
      </ng-template>
    </app-photo-grid>
  `,
  styles: `
    :host {
      display: block;
      height: 60%;
    }
    app-photo-grid {
      height: 100%;
    }
    .waits {
      opacity: 0.45;
    }
    .tile-use .icon {
      width: 0.875rem;
      height: 0.875rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UploadTiles {
  /**
   * Pass a new array when photos are added: a signal input compares by identity, so pushing to the
   * same array wouldn't refresh the group's count.
   */
  readonly photos = input.required<readonly PhotoRecord[]>();
}
