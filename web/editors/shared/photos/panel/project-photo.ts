import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { UploadService } from '#web/photos/upload/upload-service';
import { startDrag } from '../dragging';
import { ProjectPhotos } from '../project-photos';

/** A photo of the open project, as the lists beside the pages show it: it can be pressed, dragged and sent once more. */
@Component({
  selector: 'app-project-photo',
  imports: [Hint, Icon, PhotoThumb, TranslatePipe],
  templateUrl: './project-photo.html',
  styleUrl: './project-photo.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelPhoto {
  protected readonly photos = inject(ProjectPhotos);
  protected readonly uploads = inject(UploadService);
  readonly photo = input.required<PhotoRecord>();
  readonly isMarked = input(false);
  /** Left out where photos aren't ticked. */
  readonly isTicked = input<boolean>();
  /** What a mark on the picture says: read out with its name. */
  readonly mark = input('');
  readonly canRemove = input(false, { transform: booleanAttribute });
  readonly pressed = output<MouseEvent>();
  readonly pressedTwice = output();

  protected readonly isNew = computed(() => this.photos.isNew(this.photo()));
  protected readonly canPlace = computed(() => canBeSeen(this.photo()));
  protected readonly startDrag = startDrag;
}
