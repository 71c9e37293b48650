import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { KeptPhotos } from '#web/photos/kept-photos';

/** Tells how many photos from the library a new project will start with, and lets the customer start without them. */
@Component({
  selector: 'app-photos-waiting',
  imports: [Icon, IconButton, TranslatePipe],
  template: `
    @if (kept.photos().length; as count) {
      <p class="d-flex align-items-center gap-2 my-2 fw-medium" role="status">
        <lib-icon name="photo" />{{ 'web.myphotos_createnow_photocount' | translate: { d: count } }}
        <button appIcon="x" [hint]="'web.create_without_photos' | translate" (click)="kept.giveUp()"></button>
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotosWaiting {
  protected readonly kept = inject(KeptPhotos);
}
