import { inject, Injectable, signal } from '@angular/core';
import type { PhotoAlbum, SharedPhotoAlbum } from '#web/api/records/photos';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import type { GridGroup } from '../library/photo-grid';
import { PhotoLibrary, type Shelf } from '../library/photo-library';
import { between, type Selected, tick, tickedOf } from '../library/selection';

export type Album = PhotoAlbum | SharedPhotoAlbum;

export type PickerView =
  | { readonly kind: 'upload' | 'taken' | 'imported' | 'favourites' | 'albums' | 'sharedAlbums' }
  | { readonly kind: 'album' | 'sharedAlbum'; readonly album: Album };

/** Photos that stand together in the list: those of a day, or all of an album. */
export interface PhotoGroup extends GridGroup {
  /** First and last day; the same for the photos of a day, and missing where the day isn't known. */
  readonly days: readonly [from: string, to: string] | undefined;
  readonly shelf: Shelf;
  /** Missing until they are asked for and have come. */
  readonly photos?: readonly PhotoRecord[];
}

/** `failed`: the shop gave no answer, and can be asked again. */
export type Loading = 'loading' | 'there' | 'failed';

/** What the photo picker shows, and what is ticked in it. */
@Injectable()
export class PickerStore {
  private readonly library = inject(PhotoLibrary);
  private readonly toasts = inject(Toasts);

  readonly view = signal<PickerView>({ kind: 'imported' });
  readonly state = signal<Loading>('loading');
  readonly groups = signal<readonly PhotoGroup[]>([]);
  readonly albums = signal<readonly PhotoAlbum[] | undefined>(undefined);
  readonly sharedAlbums = signal<readonly SharedPhotoAlbum[] | undefined>(undefined);
  readonly selected = signal<Selected>(new Map());
  /** How often a photo lies on the pages: such photos keep their tick. */
  uses: () => ReadonlyMap<string, number> = () => new Map();

  /** Groups whose photos are being asked for. */
  private readonly asked = new Set<string>();
  private lastClicked?: string;

  /** Shows a view. Of several that were chosen one after the other, only the last one's answer counts. */
  async show(view: PickerView): Promise<void> {
    this.view.set(view);
    this.state.set('loading');
    this.groups.set([]);
    this.asked.clear();
    this.lastClicked = undefined;
    const groups = await this.ask(view);
    if (this.view() !== view) return;
    this.state.set(groups ? 'there' : 'failed');
    this.groups.set(groups ?? []);
    const isLibrary = view.kind === 'imported' || view.kind === 'taken';
    // Nothing to choose from yet: the first step is to upload something.
    if (isLibrary && groups && !groups.length) void this.show({ kind: 'upload' });
  }

  private async ask(view: PickerView): Promise<readonly PhotoGroup[] | undefined> {
    switch (view.kind) {
      case 'upload':
        return [];
      case 'taken':
      case 'imported':
        return (await this.library.days(view.kind))?.map(({ date, count }) => ({
          id: date,
          count,
          days: isKnown(date) ? [date, date] : undefined,
          shelf: { kind: view.kind as 'taken', day: date },
        }));
      case 'albums':
        return (await this.loadAlbums()) ? [] : undefined;
      case 'sharedAlbums':
        return (await this.loadSharedAlbums()) ? [] : undefined;
      case 'favourites':
        return this.whole('favourites', { kind: 'favourites' });
      case 'album':
      case 'sharedAlbum':
        // An invitation that wasn't accepted shows nothing yet.
        if ('status' in view.album && view.album.status === 'Pending') return [];
        return this.whole(view.album.ID, { kind: view.kind, id: view.album.ID });
    }
  }

  /** All photos of an album or the favourites as one group. */
  private async whole(id: string, shelf: Shelf): Promise<readonly PhotoGroup[] | undefined> {
    const photos = await this.library.photos(shelf);
    if (!photos?.length) return photos && [];
    const days = photos
      .map(({ imageDate }) => imageDate.slice(0, 10))
      .filter(isKnown)
      .sort();
    return [{ id, count: photos.length, shelf, photos, days: days.length ? [days[0]!, days.at(-1)!] : undefined }];
  }

  async loadAlbums(): Promise<boolean> {
    const albums = await this.library.albums();
    if (albums) this.albums.set(albums);
    return !!albums;
  }

  async loadSharedAlbums(): Promise<boolean> {
    const albums = await this.library.sharedAlbums();
    if (albums) this.sharedAlbums.set(albums);
    return !!albums;
  }

  /** Asks for the photos of these days, each once. What failed is asked for when it comes into view again. */
  async load(groups: readonly GridGroup[]): Promise<void> {
    const view = this.view();
    await Promise.all(
      groups.map(async ({ id }) => {
        const group = this.groups().find((each) => each.id === id);
        if (!group || group.photos || this.asked.has(id)) return;
        this.asked.add(id);
        const photos = await this.library.photos(group.shelf);
        if (this.view() !== view) return;
        if (!photos) return void this.asked.delete(id);
        this.groups.update((all) =>
          all.map((each) => (each.id === id ? { ...each, photos, count: photos.length } : each)),
        );
      }),
    );
  }

  /** Ticks a photo or takes its tick away; with `isRange` also those between it and the one clicked before. */
  click(photo: PhotoRecord, isRange = false): void {
    this.tick([photo], !this.selected().has(photo.Image));
    if (isRange) {
      const shown = this.groups().flatMap(({ photos }) => photos ?? []);
      this.tick(between(shown, this.lastClicked, photo.Image), true);
    } else this.lastClicked = photo.Image;
  }

  tickGroup({ photos = [] }: PhotoGroup, isTicked: boolean): void {
    this.tick(photos, isTicked);
  }

  ticked = (group: PhotoGroup) => tickedOf(this.selected(), group.photos ?? []);

  private tick(photos: readonly PhotoRecord[], isTicked: boolean): void {
    const before = this.selected();
    this.selected.set(tick(before, photos, isTicked, (image) => this.uses().has(image)));
    const isRefused = !isTicked && photos.length && this.selected() === before;
    if (isRefused) this.toasts.info('toaster.my_photos_image_already_in_use');
  }
}

const isKnown = (date: string): boolean =>
  /^\d{4}-\d\d-\d\d/.test(date) && !/-00/.test(date) && !date.startsWith('0000');
