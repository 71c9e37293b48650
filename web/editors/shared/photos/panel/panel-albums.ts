import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PhotoAlbum } from '#web/api/records/photos';
import { UserSessionService } from '#web/api/session/user-session-service';
import { LibIconComponent } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoGrid } from '#web/photos/library/photo-grid';
import { PhotoLibrary } from '#web/photos/library/photo-library';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { startDrag } from '../dragging';
import { ProjectPhotos } from '../project-photos';

/** The customer's albums below the project's photos. What is dragged from them onto a page belongs to the project then. */
@Component({
  selector: 'app-panel-albums',
  imports: [IconButton, LibIconComponent, PhotoGrid, PhotoThumb, TranslatePipe],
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
      @if (isEmpty()) {
        <span class="text-secondary py-2">{{ 'my_photos.myphotos_no_album_images_text' | translate }}</span>
      }
      <app-photo-grid [hidden]="isEmpty()" [groups]="groups()" [tile]="104" [gap]="10" [caption]="0">
        <ng-template #tile let-index="index">
          @let photo = photos()[index];
          @if (photo) {
            <div class="tile" draggable="true" [title]="photo.imageName" (dragstart)="drag($event, photo)">
              <app-photo-thumb [photo]="photo" [size]="200" [alt]="photo.imageName" />
            </div>
          }
        </ng-template>
      </app-photo-grid>
    } @else {
      @for (album of albums(); track album.ID) {
        <button type="button" class="btn btn-light btn-sm album" [title]="album.albumName" (click)="show(album)">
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
  protected readonly albums = signal<readonly PhotoAlbum[]>([]);
  protected readonly open = signal<PhotoAlbum | undefined>(undefined);
  /** Each album's photos are asked for once. */
  private readonly known = signal<ReadonlyMap<string, readonly PhotoRecord[]>>(new Map());
  protected readonly photos = computed(() => this.known().get(this.open()?.ID ?? '') ?? []);
  protected readonly isEmpty = computed(() => this.known().get(this.open()?.ID ?? '')?.length === 0);
  protected readonly groups = computed(() => [{ id: 'album-photos', count: this.photos().length }]);

  constructor() {
    const customer = inject(UserSessionService);
    // Guests may sign in while the editor is open.
    effect(() => {
      if (customer.isSignedIn())
        untracked(() => void this.library.albums().then((albums) => this.albums.set(albums ?? [])));
    });
  }

  protected async show(album: PhotoAlbum): Promise<void> {
    this.open.set(album);
    if (this.known().has(album.ID)) return;
    const photos = await this.library.photos({ kind: 'album', id: album.ID });
    if (photos) this.known.update((known) => new Map([...known, [album.ID, photos]]));
  }

  protected drag(event: DragEvent, photo: PhotoRecord): void {
    this.project.lend(photo);
    startDrag(event, 'image', photo.Image);
  }
}
