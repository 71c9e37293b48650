import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { ProjectSession } from '../../project-session';
import { replacePhoto } from '../place-photo';
import { canPlace } from '../placing';
import { ProjectPhotos } from '../project-photos';

/** A photo of the panel, large, with what can be done with it on the open page. */
@Component({
  selector: 'app-photo-preview',
  imports: [LibIconComponent, PhotoThumb, TranslatePipe],
  template: `
    <app-photo-thumb [photo]="photo()" [size]="600" [alt]="photo().imageName" />
    <div class="d-flex align-items-center gap-2 mt-2">
      <span class="text-truncate me-auto">{{ photo().imageName }}</span>
      @if (canPlace(photo())) {
        @if (filled()) {
          <button type="button" class="btn btn-outline-secondary btn-sm" (click)="replace()">
            {{ 'modal.replace_image' | translate }}
          </button>
        }
        <button type="button" class="btn btn-outline-secondary btn-sm" (click)="add()">
          {{ 'modal.add_new_image' | translate }}
        </button>
      }
    </div>
    <button
      type="button"
      class="btn btn-light btn-icon btn-sm close"
      [attr.aria-label]="'web.dialog_close' | translate"
      (click)="closed.emit()"
    >
      <lib-icon name="x" />
    </button>
  `,
  styleUrl: './photo-preview.css',
  host: { '(document:keydown.escape)': 'closed.emit()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoPreview {
  private readonly session = inject(ProjectSession);
  private readonly photos = inject(ProjectPhotos);
  readonly photo = input.required<PhotoRecord>();
  readonly closed = output();
  protected readonly canPlace = canPlace;
  protected readonly target = this.session.photoTarget;

  /** The selected holder, if it has a photo that may be another. */
  protected readonly filled = computed(() => {
    const [object] = this.session.editor.selected();
    return object?.elementType === 'image' && object.currentImageName && !object.isContentLocked ? object : undefined;
  });

  protected add(): void {
    if (this.target) this.target.add([this.photo()]);
    else this.photos.place(this.photo());
    this.closed.emit();
  }

  protected replace(): void {
    replacePhoto(this.session, this.filled()!, this.photo());
    this.closed.emit();
  }
}
