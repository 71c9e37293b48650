import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { UploadService } from '#web/photos/upload/upload-service';
import { startDrag } from '../dragging';
import { ProjectPhotos } from '../project-photos';

/** A photo of the open project in the lists beside the pages. It can be pressed, dragged, and uploaded again. */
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
  /** Missing in lists without ticks. */
  readonly isTicked = input<boolean>();
  /** What the mark on the picture means. Screen readers read it together with the name. */
  readonly mark = input('');
  readonly canRemove = input(false, { transform: booleanAttribute });
  readonly pressed = output<MouseEvent>();
  readonly pressedTwice = output();

  protected readonly isNew = computed(() => this.photos.isNew(this.photo()));
  protected readonly canPlace = computed(() => canBeSeen(this.photo()));
  protected readonly startDrag = startDrag;
}
