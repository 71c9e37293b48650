import { computed, inject, Injectable, signal } from '@angular/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import type { PhotoRecord } from '#web/document/photo-record';
import { KeptPhotos } from '../kept-photos';
import { type Album, isAccepted, LibraryStore, type LibraryView } from '../library/library-store';
import { AlbumTasks, isOwn } from './album-tasks';
import { ownAmong } from './own-photos';
import { moved, type SortBy, sorted } from './photo-order';
import { TickedPhotos } from './ticked-photos';

/** Lets the customer reorder photos by sorting or dragging. Dragged photos can also be dropped on an album. */
@Injectable()
export class PhotoArranging {
  private readonly store = inject(LibraryStore);
  private readonly kept = inject(KeptPhotos);
  private readonly albums = inject(AlbumTasks);
  private readonly ticked = inject(TickedPhotos);
  private readonly customer = inject(UserSessionService);

  readonly dragged = signal<readonly PhotoRecord[]>([]);
  /**
   * Whether the dragged photos can be added to an album. Some of them must be the customer's own, and an invitation to
   * the album must be accepted.
   */
  readonly mayDropOn = (album: Album): boolean =>
    ownAmong(this.dragged(), { userId: this.customer.user()?.userId }).length > 0 && isAccepted(album);
  private readonly areKept = computed(() => this.store.view().kind === 'selected');
  /** Whether the customer can reorder the photos: those of own albums, and those that are set aside. */
  readonly mayOrder = computed(() => {
    const album = this.store.album();
    return this.areKept() || (!!album && isOwn(album));
  });

  private readonly photos = computed(() =>
    this.areKept() ? this.kept.photos() : (this.store.groups()[0]?.photos ?? []),
  );

  /** The customer's own order before sorting, kept for as long as the view is shown. */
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

  /** Starts dragging a photo. Ticked photos are dragged together. */
  drag({ dataTransfer }: DragEvent, photo: PhotoRecord): void {
    const photos = this.store.selected().has(photo.Image) ? this.ticked.photos() : [photo];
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
    if (this.areKept()) this.kept.arrange(photos);
    else this.albums.order(photos);
  }
}
