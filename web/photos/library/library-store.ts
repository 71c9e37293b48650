import { computed, inject, Injectable, signal } from '@angular/core';
import { mendWhenBack } from '#web/api/mend-when-back';
import type { PhotoAlbum, SharedPhotoAlbum } from '#web/api/records/photos';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import type { GridGroup } from './photo-grid';
import { dayOf, type PhotoGroup, shownGroups, together } from './photo-groups';
import { PhotoLibrary, type PhotoProject, type Shelf } from './photo-library';
import { between, type Selected, tick, tickedOf } from './selection';

export type Album = PhotoAlbum | SharedPhotoAlbum;

/** Photos are seen in and added to an album only after its invitation was accepted. */
export const isAccepted = (album: Album): boolean => !('status' in album) || album.status === 'Accepted';

/** How far the photo on its cover is turned. */
export const turnOfCover = (album: Album): PhotoAlbum['RotationAngle'] | undefined =>
  'RotationAngle' in album ? album.RotationAngle : undefined;

/** What a screen of the library shows. `selected` and `upload` have no photos of the shop's. */
export interface LibraryView {
  readonly kind:
    | 'upload'
    | 'selected'
    | 'taken'
    | 'imported'
    | 'favourites'
    | 'albums'
    | 'album'
    | 'sharedAlbums'
    | 'sharedAlbum'
    | 'projects'
    | 'project';
  /** Which album or project. */
  readonly id?: string;
}

/** `failed`: the shop gave no answer, and can be asked again. `gone`: there is no such album any more. */
export type Loading = 'loading' | 'there' | 'failed' | 'gone';

/** How many days are asked for at once when a range or the whole library is needed. */
const ASKED_AT_ONCE = 24;

/** What a screen of the customer's photo library shows, and what is ticked in it. */
@Injectable()
export class LibraryStore {
  private readonly library = inject(PhotoLibrary);
  private readonly toasts = inject(Toasts);

  readonly view = signal<LibraryView>({ kind: 'imported' });
  /** Photos stand by their days. */
  readonly isTimeline = computed(() => ['taken', 'imported'].includes(this.view().kind));
  readonly state = signal<Loading>('loading');
  readonly groups = signal<readonly PhotoGroup[]>([]);
  readonly albums = signal<readonly PhotoAlbum[] | undefined>(undefined);
  readonly sharedAlbums = signal<readonly SharedPhotoAlbum[] | undefined>(undefined);
  readonly projects = signal<readonly PhotoProject[] | undefined>(undefined);
  /** How far down the lists of albums were when the customer left them. */
  readonly listTops = new Map<string, number>();
  readonly selected = signal<Selected>(new Map());
  /** What `selected` shows, where it is a list like the others. */
  chosen: () => readonly PhotoRecord[] = () => [];
  /** How often a photo lies on the pages: such photos keep their tick. */
  uses: () => ReadonlyMap<string, number> = () => new Map();

  /** Days that were folded up. */
  readonly closed = signal<ReadonlySet<string>>(new Set());
  /** Photos that are there once are left out. */
  readonly onlyDoubles = signal(false);
  readonly shown = computed(() => shownGroups(this.groups(), this.closed(), this.onlyDoubles()));

  /** The customer has no photos at all. */
  readonly hasNone = computed(() => this.isTimeline() && this.state() === 'there' && !this.groups().length);

  /** The open album, as soon as the albums are known. */
  readonly album = computed((): Album | undefined => {
    const { kind, id } = this.view();
    return kind === 'album' || kind === 'sharedAlbum' ? this.findAlbum(kind, id) : undefined;
  });

  /** Groups whose photos are being asked for. */
  private readonly asked = new Set<string>();
  private lastClicked?: string;
  private pause?: ReturnType<typeof setTimeout>;
  /** Days whose photos were asked for and didn't come. */
  readonly missed = signal<ReadonlySet<string>>(new Set());
  private readonly lacks = { albums: false, sharedAlbums: false };

  constructor() {
    mendWhenBack(
      () => this.state() === 'failed' || this.missed().size > 0 || this.lacks.albums || this.lacks.sharedAlbums,
      () => this.mend(),
    );
  }

  /** Asks once more for everything that is missing. */
  async mend(): Promise<void> {
    const { albums, sharedAlbums } = this.lacks;
    await Promise.all([
      this.state() === 'failed' ? this.show(this.view()) : this.loadTogether([...this.missed()]),
      albums && this.loadAlbums(),
      sharedAlbums && this.loadSharedAlbums(),
    ]);
  }

  /** Shows a view. Of several that were chosen one after the other, only the last one's answer counts. */
  async show(view: LibraryView): Promise<void> {
    this.view.set(view);
    this.state.set('loading');
    this.groups.set([]);
    this.closed.set(new Set());
    this.onlyDoubles.set(false);
    this.lastClicked = undefined;
    await this.reload();
  }

  /** Asks for the shown view again, which stays on the screen meanwhile. */
  async reload(): Promise<void> {
    const view = this.view();
    this.missed.set(new Set());
    this.asked.clear();
    const groups = await this.ask(view);
    if (this.view() !== view) return;
    this.onlyDoubles.set(false);
    this.groups.set(Array.isArray(groups) ? groups : []);
    this.state.set(typeof groups === 'string' ? groups : 'there');
  }

  private async ask(view: LibraryView): Promise<readonly PhotoGroup[] | 'failed' | 'gone'> {
    const { kind, id = '' } = view;
    switch (kind) {
      case 'upload':
        return [];
      case 'selected':
        return together(kind, this.chosen());
      case 'taken':
      case 'imported':
        return (
          (await this.library.days(kind))?.map(({ date, count }) => ({
            id: date,
            count,
            days: dayOf(date) ? [date, date] : undefined,
            shelf: { kind, day: date },
          })) ?? 'failed'
        );
      case 'albums':
        return (await this.loadAlbums()) ? [] : 'failed';
      case 'sharedAlbums':
        return (await this.loadSharedAlbums()) ? [] : 'failed';
      case 'projects':
        return (await this.loadProjects()) ? [] : 'failed';
      case 'favourites':
        return this.whole('favourites', { kind });
      case 'project':
        // The project's name stands in the list of all, which whoever comes by an address hasn't seen.
        if (!this.projects()) void this.loadProjects();
        return this.whole(id, { kind, id });
      case 'album':
      case 'sharedAlbum':
        return this.askForAlbum(kind, id);
    }
  }

  private async askForAlbum(
    kind: 'album' | 'sharedAlbum',
    id: string,
  ): Promise<readonly PhotoGroup[] | 'failed' | 'gone'> {
    const load = () => (kind === 'album' ? this.loadAlbums() : this.loadSharedAlbums());
    const find = () => this.findAlbum(kind, id);
    if (!find() && !(await load())) return 'failed';
    const album = find();
    if (album && !isAccepted(album)) return [];
    const photos = album ? await this.whole(id, { kind, id }) : 'gone';
    if (photos !== 'failed') return photos;
    // The album may have been deleted in another window, or the invitation been taken back.
    return (await load()) && !find() ? 'gone' : 'failed';
  }

  private findAlbum(kind: 'album' | 'sharedAlbum', id?: string): Album | undefined {
    const albums: readonly Album[] | undefined = kind === 'album' ? this.albums() : this.sharedAlbums();
    return albums?.find(({ ID }) => ID === id);
  }

  /** All photos of an album, a project or the favourites as one group. */
  private async whole(id: string, shelf: Shelf): Promise<readonly PhotoGroup[] | 'failed'> {
    const photos = await this.library.photos(shelf);
    return photos ? together(id, photos) : 'failed';
  }

  async loadAlbums(): Promise<boolean> {
    const albums = await this.library.albums();
    this.lacks.albums = !albums;
    if (albums) this.albums.set(albums);
    return !!albums;
  }

  async loadSharedAlbums(): Promise<boolean> {
    const albums = await this.library.sharedAlbums();
    this.lacks.sharedAlbums = !albums;
    if (albums) this.sharedAlbums.set(albums);
    return !!albums;
  }

  private async loadProjects(): Promise<boolean> {
    const projects = await this.library.projects();
    if (projects) this.projects.set(projects);
    return !!projects;
  }

  /** Folds a day up, or opens it again. */
  fold({ id }: GridGroup): void {
    this.closed.update((closed) => {
      const next = new Set(closed);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }

  /** Asks for the photos of these days, each once. What failed is asked for when it comes into view again. */
  async load(groups: readonly GridGroup[]): Promise<void> {
    await Promise.all(groups.map(({ id }) => this.loadTogether([id])));
  }

  /** Asks for days that have come into view. Those that only fly past needn't be there. */
  seen(groups: readonly GridGroup[]): void {
    clearTimeout(this.pause);
    this.pause = setTimeout(() => void this.load(groups), 80);
  }

  /** Has the photos of all these days, or of the whole library. */
  async loadAll(groups: readonly GridGroup[] = this.groups()): Promise<void> {
    const view = this.view();
    const missing = groups.filter(({ id }) => !this.asked.has(id)).map(({ id }) => id);
    for (let start = 0; start < missing.length && this.view() === view; start += ASKED_AT_ONCE)
      await this.loadTogether(missing.slice(start, start + ASKED_AT_ONCE));
  }

  /** Loads several days as one change, because each change draws the list anew. */
  private async loadTogether(ids: readonly string[]): Promise<void> {
    const view = this.view();
    const wanted = this.groups().filter(({ id, photos }) => ids.includes(id) && !photos && !this.asked.has(id));
    if (!wanted.length) return;
    for (const { id } of wanted) this.asked.add(id);
    const answers = new Map(
      await Promise.all(
        wanted.map(async ({ id, shelf }) => [id, shelf && (await this.library.photos(shelf))] as const),
      ),
    );
    if (this.view() !== view) return;
    for (const [id, photos] of answers) if (!photos) this.asked.delete(id);
    const failed = new Set([...answers].flatMap(([id, photos]) => (photos ? [] : id)));
    this.missed.update((before) => new Set([...[...before].filter((id) => !answers.has(id)), ...failed]));
    // A list without news would be looked at anew, and its days be asked for at once.
    if (failed.size === answers.size) return;
    this.groups.update((all) =>
      all.map((group) => {
        const photos = answers.get(group.id);
        return photos ? { ...group, photos, count: photos.length } : group;
      }),
    );
  }

  /** Ticks a photo or takes its tick away; with `isRange` also those between it and the one clicked before. */
  click(photo: PhotoRecord, isRange = false): void {
    this.tick([photo], !this.selected().has(photo.Image));
    if (isRange && this.lastClicked) void this.tickRange(photo);
    else this.lastClicked = photo.Image;
  }

  /** Ticks the photos between two. Days that nobody has scrolled to belong to the range as well. */
  private async tickRange(photo: PhotoRecord): Promise<void> {
    const groups = this.shown().filter(({ isClosed }) => !isClosed);
    const holds = (image?: string) => groups.findIndex((group) => group.photos?.some(({ Image }) => Image === image));
    const [first, last] = [holds(this.lastClicked), holds(photo.Image)].toSorted((a, b) => a - b) as [number, number];
    if (first < 0) return;
    const range = groups.slice(first, last + 1);
    if (range.some(({ photos }) => !photos)) await this.loadAll(range);
    const ids = new Set(range.map(({ id }) => id));
    const shown = this.shown().flatMap(({ id, photos = [] }) => (ids.has(id) ? photos : []));
    this.tick(between(shown, this.lastClicked, photo.Image), true);
  }

  /**
   * Begins to tick photos from this one on, or to take their ticks away. Answers what to do with each photo that is then
   * reached: all in between change, and what was only passed over is as before.
   */
  tickFrom(image: string): (reached: string) => void {
    const before = this.selected();
    const isTicked = !before.has(image);
    const tickTo = (reached: string) => {
      const shown = this.shown().flatMap(({ photos = [] }) => photos);
      const range = [...between(shown, image, reached), ...shown.filter(({ Image }) => Image === reached)];
      const free = isTicked ? range : range.filter(({ Image }) => !this.uses().has(Image));
      this.selected.set(tick(before, free, isTicked));
    };
    tickTo(image);
    return tickTo;
  }

  tickGroup({ photos = [] }: PhotoGroup, isTicked: boolean): void {
    this.tick(photos, isTicked);
  }

  ticked = (group: PhotoGroup) => tickedOf(this.selected(), group.photos ?? []);

  tick(photos: readonly PhotoRecord[], isTicked: boolean): void {
    const before = this.selected();
    this.selected.set(tick(before, photos, isTicked, (image) => this.uses().has(image)));
    const isRefused = !isTicked && photos.length && this.selected() === before;
    if (isRefused) this.toasts.info('toaster.my_photos_image_already_in_use');
  }

  untickAll(): void {
    this.selected.set(new Map());
  }

  /** Puts changed photos in the place of those that are shown. */
  replace(photos: readonly PhotoRecord[]): void {
    const news = new Map(photos.map((photo) => [photo.Image, photo]));
    const renew = (photo: PhotoRecord) => news.get(photo.Image) ?? photo;
    this.changePhotos((shown) => (shown.some(({ Image }) => news.has(Image)) ? shown.map(renew) : shown));
    this.selected.update(
      (selected) => new Map([...selected].map(([image, photo]) => [image, news.get(image) ?? photo])),
    );
  }

  /** Takes photos off the screen that are no longer there; days without any go with them. */
  remove(images: ReadonlySet<string>): void {
    this.changePhotos((shown) =>
      shown.some(({ Image }) => images.has(Image)) ? shown.filter(({ Image }) => !images.has(Image)) : shown,
    );
    this.selected.update((selected) => new Map([...selected].filter(([image]) => !images.has(image))));
  }

  /** Shows the photos of the open album in another order. */
  order(photos: readonly PhotoRecord[]): void {
    this.changePhotos(() => photos);
  }

  private changePhotos(change: (photos: readonly PhotoRecord[]) => readonly PhotoRecord[]): void {
    this.groups.update((groups) =>
      groups.flatMap((group) => {
        const photos = group.photos && change(group.photos);
        if (!photos || photos === group.photos) return group;
        return photos.length ? { ...group, photos, count: photos.length } : [];
      }),
    );
  }
}
