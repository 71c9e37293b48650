import { ChangeDetectionStrategy, Component, computed, inject, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { LargeView, neighbour } from '../../large-view';
import { ProjectSession } from '../../project-session';
import { replacePhoto } from '../place-photo';
import { canPlace } from '../placing';
import { ProjectPhotos } from '../project-photos';
import { putOnPage } from '../put-on-page';

/** A photo of the panel, large, with what can be done with it on the open page. */
@Component({
  selector: 'app-photo-preview',
  imports: [LargeView, PhotoThumb, TranslatePipe],
  template: `
    <app-large-view
      [name]="photo().imageName"
      [steps]="photos.shown().length > 1"
      (stepped)="step($event)"
      (closed)="closed.emit()"
    >
      <app-photo-thumb [photo]="photo()" [size]="600" [alt]="photo().imageName" />
      <div action class="d-flex gap-2 flex-shrink-0">
        @if (filled()) {
          <button type="button" class="btn btn-outline-secondary btn-sm" (click)="replace()">
            {{ 'modal.replace_image' | translate }}
          </button>
        }
        @if (canPlace(photo())) {
          <button type="button" class="btn btn-outline-secondary btn-sm" (click)="add()">
            {{ 'modal.add_new_image' | translate }}
          </button>
        }
      </div>
    </app-large-view>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoPreview {
  private readonly session = inject(ProjectSession);
  protected readonly photos = inject(ProjectPhotos);
  readonly photo = model.required<PhotoRecord>();
  readonly closed = output();
  protected readonly canPlace = canPlace;
  protected readonly target = this.session.photoTarget;

  /** The selected holder, if it has a photo that may be another. */
  protected readonly filled = computed(() => {
    const [object] = this.session.editor.selected();
    const mayTake = object?.elementType === 'image' && object.currentImageName && !object.isContentLocked;
    return mayTake && canPlace(this.photo()) ? object : undefined;
  });

  protected step(by: 1 | -1): void {
    this.photo.set(neighbour(this.photos.shown(), this.photo(), by));
  }

  protected add(): void {
    if (this.target) this.target.add([this.photo()]);
    else putOnPage(this.session, this.photo());
    this.closed.emit();
  }

  protected replace(): void {
    replacePhoto(this.session, this.filled()!, this.photo());
    this.closed.emit();
  }
}
