/*
 * Shows either the list of albums or the photos of one album, depending on whether `open` holds an
 * album. Choosing an album sets `open`, which makes the `photos` resource load through `photosOf`,
 * and the grid then draws the tiles by index from the loaded list. Albums are requested only once
 * the customer is signed in, because a resource doesn't load while its params are undefined.
 * Dragging a tile hands its photo to the project's photos and starts the drag that a page accepts.
 */
import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { reloadWhenBack } from '#web/api/mend-when-back';
import type { PhotoAlbum } from '#web/api/records/photos';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { PhotoLibrary } from '#web/photos/library/photo-library';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { LoadingNotice } from '../../loading-notice';
import { startDrag } from '../dragging';
import { ProjectPhotos } from '../project-photos';

/**
 * The customer's albums below the project's photos. A photo that is dragged from an album onto a page becomes part of
 * the project.
 */
@Component({
  selector: 'app-panel-albums',
  imports: [LoadingNotice, IconButton, Icon, PhotoGrid, PhotoThumb, TranslatePipe],
  template: `
    @if (open(); as album) {
      <div class="d-flex align-items-center">
        <button
          appIcon="arrow-left"
          class="btn-sm flush-start"
          [hint]="'my_photos.upload_back' | translate"
          (click)="open.set(undefined)"
        ></button>
        <strong class="text-truncate">{{ album.albumName }}</strong>
      </div>
      @if (!photos.value()) {
        <app-awaited [of]="photos" />
      } @else if (!groups()[0]!.count) {
        <span class="text-secondary py-2">{{ 'my_photos.myphotos_no_album_images_text' | translate }}</span>
      } @else {
        <app-photo-grid [groups]="groups()" [tile]="104" [gap]="10" [caption]="0">
          <ng-template #tile let-index="index">
            @let photo = photos.value()?.[index];
            @if (photo) {
              <div class="tile" draggable="true" [title]="photo.imageName" (dragstart)="drag($event, photo)">
                <app-photo-thumb [photo]="photo" [size]="200" [alt]="photo.imageName" />
              </div>
            }
          </ng-template>
        </app-photo-grid>
      }
    } @else {
      @for (album of albums.value(); track album.ID) {
        <button type="button" class="btn btn-light btn-sm album" [title]="album.albumName" (click)="open.set(album)">
          @if (album.previewURL) {
            <img alt="" loading="lazy" [src]="album.previewURL" [style.rotate.deg]="album.RotationAngle" />
          } @else {
            <lib-icon name="album" />
          }
          <span class="text-truncate">{{ album.albumName }}</span>
          <span class="num text-secondary ms-auto">({{ album.imageCount }})</span>
        </button>
      }
    }
  `,
  styleUrl: './panel-albums.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelAlbums {
  private readonly library = inject(PhotoLibrary);
  private readonly project = inject(ProjectPhotos);
  private readonly customer = inject(UserSessionService);
  /** Guests may sign in while the editor is open. */
  protected readonly albums = reloadWhenBack(
    resource({ params: () => this.customer.isSignedIn() || undefined, loader: () => this.library.albums() }),
  );
  /**
   * Setting this back to undefined returns to the list and also leaves `photos` without a value,
   * since its params depend on it.
   */
  protected readonly open = signal<PhotoAlbum | undefined>(undefined);
  /** Photos of the albums that were already loaded. */
  private readonly known = new Map<string, readonly PhotoRecord[]>();
  /**
   * The value is undefined until the photos of the opened album are there, and the template shows
   * the loading notice for that long. An empty album yields an empty array instead, which counts
   * as loaded.
   */
  protected readonly photos = reloadWhenBack(
    resource({ params: () => this.open()?.ID, loader: ({ params }) => this.photosOf(params) }),
  );
  /**
   * The grid expects groups, so the whole album forms a single one. The template reads
   * `groups()[0]` without a check and relies on this entry being present even with a count of 0.
   */
  protected readonly groups = computed(() => [{ id: 'album-photos', count: this.photos.value()?.length ?? 0 }]);

  /**
   * Opening an album, going back and opening it again takes the second list from `known` without a
   * request. An empty list is kept as well, but an undefined result isn't, so the next attempt
   * asks the library again. A list that is kept isn't refreshed while this component lives.
   */
  private async photosOf(id: string): Promise<readonly PhotoRecord[] | undefined> {
    const photos = this.known.get(id) ?? (await this.library.photos({ kind: 'album', id }));
    if (photos) this.known.set(id, photos);
    return photos;
  }

  /**
   * The drag data holds only the kind and `Image`, not the record. The record is therefore handed
   * to `ProjectPhotos` first, the same service that `PageDrop` passes on with the dropped name.
   */
  protected drag(event: DragEvent, photo: PhotoRecord): void {
    this.project.lend(photo);
    startDrag(event, 'image', photo.Image);
  }
}
