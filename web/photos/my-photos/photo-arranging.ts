import { computed, inject, Injectable, signal } from '@angular/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { PhotoRecord } from '#web/document/photo-record';
import { KeptPhotos } from '../kept-photos';
import { type Album, isAccepted, LibraryStore, type LibraryView } from '../library/library-store';
import { AlbumTasks, isOwn } from './album-tasks';
import { ownAmong } from './own-photos';
import { moved, type SortBy, sorted } from './photo-order';

/** The customer puts photos into another order, at once or by dragging them. Dragged ones can go to an album as well. */
@Injectable()
export class PhotoArranging {
  private readonly store = inject(LibraryStore);
  private readonly kept = inject(KeptPhotos);
  private readonly albums = inject(AlbumTasks);
  private readonly customer = inject(UserSessionService);

  readonly dragged = signal<readonly PhotoRecord[]>([]);
  /** Whether dragged photos can go into an album: the customer's own ones can, where that is there for them. */
  readonly mayDropOn = (album: Album): boolean =>
    ownAmong(this.dragged(), { userId: this.customer.user()?.userId }).length > 0 && isAccepted(album);
  private readonly areKept = computed(() => this.store.view().kind === 'selected');
  /** Albums of one's own, and what is put aside, can be ordered by hand. */
  readonly mayOrder = computed(() => {
    const album = this.store.album();
    return this.areKept() || (!!album && isOwn(album));
  });

  private readonly photos = computed(() =>
    this.areKept() ? this.kept.photos() : (this.store.groups()[0]?.photos ?? []),
  );

  /** How the customer had put the photos before they were sorted, for as long as these are shown. */
  private readonly byHand = signal<{ view: LibraryView; images: readonly string[] } | undefined>(undefined);
  readonly canGoBack = computed(() => this.byHand()?.view === this.store.view());

  sort(by: SortBy): void {
    const images = this.photos().map(({ Image }) => Image);
    if (!this.canGoBack()) this.byHand.set({ view: this.store.view(), images });
    this.order(sorted(this.photos(), by));
  }

  goBack(): void {
    const places = new Map(this.byHand()?.images.map((image, place) => [image, place]));
    const placeOf = ({ Image }: PhotoRecord) => places.get(Image) ?? places.size;
    this.byHand.set(undefined);
    this.order(this.photos().toSorted((one, other) => placeOf(one) - placeOf(other)));
  }

  /** Takes a photo up. Ticked photos go together. */
  drag({ dataTransfer }: DragEvent, photo: PhotoRecord): void {
    const selected = this.store.selected();
    const photos = selected.has(photo.Image) ? [...selected.values()] : [photo];
    this.dragged.set(photos);
    dataTransfer!.effectAllowed = 'copyMove';
    dataTransfer!.setData('text/plain', photos.map(({ imageName }) => imageName).join('\n'));
  }

  dragOver(event: DragEvent): void {
    if (this.mayOrder() && this.dragged().length) event.preventDefault();
  }

  dropOn(event: DragEvent, { Image }: PhotoRecord): void {
    const images = new Set(this.dragged().map((photo) => photo.Image));
    if (!this.mayOrder() || !images.size) return;
    event.preventDefault();
    this.byHand.set(undefined);
    this.order(moved(this.photos(), images, Image));
  }

  private order(photos: readonly PhotoRecord[]): void {
    if (this.areKept()) this.kept.set(photos);
    else this.albums.order(photos);
  }
}
