import { computed, inject, Injectable, signal } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { PhotoAlbum, SharedPhotoAlbum } from '#web/api/records/photos';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import type { GridGroup } from './photo-grid';
import { knownDayOf, type PhotoGroup, shownGroups, asSingleGroup } from './photo-groups';
import { PhotoLibrary, type PhotoProject, type Shelf } from './photo-library';
import { between, rangeOf, type Selected, tick, tickedOf } from './selection';

export type Album = PhotoAlbum | SharedPhotoAlbum;

/** Whether the customer can see and add photos. A shared album's invitation has to be accepted first. */
export const isAccepted = (album: Album): boolean => !('status' in album) || album.status === 'Accepted';

/** Returns the rotation of the album's cover photo. */
export const turnOfCover = (album: Album): PhotoAlbum['RotationAngle'] | undefined =>
  'RotationAngle' in album ? album.RotationAngle : undefined;

/** A view of the library. `selected` and `upload` don't load any photos from the shop. */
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
  /** ID of the album or project. */
  readonly id?: string;
}

/** `failed`: the shop didn't answer, and loading can be tried again. `gone`: the album no longer exists. */
export type Loading = 'loading' | 'there' | 'failed' | 'gone';

/** How many days are asked for at once when a range or the whole library is needed. */
const ASKED_AT_ONCE = 24;

/** State of a page that shows the customer's photo library: the current view and the ticked photos. */
@Injectable()
export class LibraryStore {
  private readonly library = inject(PhotoLibrary);
  private readonly toasts = inject(Toasts);

  readonly view = signal<LibraryView>({ kind: 'imported' });
  /** Whether photos are grouped by day. */
  readonly isTimeline = computed(() => ['taken', 'imported'].includes(this.view().kind));
  readonly state = signal<Loading>('loading');
  readonly groups = signal<readonly PhotoGroup[]>([]);
  readonly albums = signal<readonly PhotoAlbum[] | undefined>(undefined);
  readonly sharedAlbums = signal<readonly SharedPhotoAlbum[] | undefined>(undefined);
  readonly projects = signal<readonly PhotoProject[] | undefined>(undefined);
  /** Scroll positions of the lists, to restore them when the customer comes back. */
  readonly listTops = new Map<string, number>();
  /** Identifies the current list of photos in `listTops`. */
  readonly listKey = computed(() => this.view().id ?? this.view().kind);
  readonly selected = signal<Selected>(new Map());
  /** Returns the photos of the `selected` view. The page that offers this view sets it. */
  chosen: () => readonly PhotoRecord[] = () => [];
  /** Returns how often each photo is used on the pages. Photos in use can't be unticked. */
  uses: () => ReadonlyMap<string, number> = () => new Map();

  /** Days that are collapsed. */
  readonly closed = signal<ReadonlySet<string>>(new Set());
  /** Shows only photos that exist more than once. */
  readonly onlyDoubles = signal(false);
  readonly shown = computed(() => shownGroups(this.groups(), this.closed(), this.onlyDoubles()));

  /** The customer has no photos at all. */
  readonly hasNone = computed(() => this.isTimeline() && this.state() === 'there' && !this.groups().length);

  /** The open album, as soon as the albums are known. */
  readonly album = computed((): Album | undefined => {
    const { kind, id } = this.view();
    return kind === 'album' || kind === 'sharedAlbum' ? this.findAlbum(kind, id) : undefined;
  });

  /** The requests for the photos of groups, by the group's id. */
  private readonly asked = new Map<string, Promise<void>>();
  private readonly rangesLoading = signal(0);
  /** Whether photos of a range are still loading, which will be ticked as well. */
  readonly isTicking = computed(() => this.rangesLoading() > 0);
  private lastClicked?: string;
  private pause?: ReturnType<typeof setTimeout>;
  /** Days whose photos couldn't be loaded. */
  readonly missed = signal<ReadonlySet<string>>(new Set());
  private readonly lacks = { albums: false, sharedAlbums: false };

  constructor() {
    retryWhenBack(
      () => this.state() === 'failed' || this.missed().size > 0 || this.lacks.albums || this.lacks.sharedAlbums,
      () => this.mend(),
    );
  }

  /** Requests everything again that couldn't be loaded. */
  async mend(): Promise<void> {
    const { albums, sharedAlbums } = this.lacks;
    await Promise.all([
      this.state() === 'failed' ? this.show(this.view()) : this.loadTogether([...this.missed()]),
      albums && this.loadAlbums(),
      sharedAlbums && this.loadSharedAlbums(),
    ]);
  }

  /** Shows a view. If several views are chosen in quick succession, only the answer for the last one counts. */
  async show(view: LibraryView): Promise<void> {
    this.view.set(view);
    this.state.set('loading');
    this.groups.set([]);
    this.closed.set(new Set());
    this.onlyDoubles.set(false);
    this.lastClicked = undefined;
    await this.reload();
  }

  /** Reloads the current view, which stays visible meanwhile. */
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
        return asSingleGroup(kind, this.chosen());
      case 'taken':
      case 'imported':
        return (
          (await this.library.days(kind))?.map(({ date, count }) => ({
            id: date,
            count,
            days: knownDayOf(date) ? [date, date] : undefined,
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
        // The project's name is in the list of projects, which isn't loaded yet when the customer opens a project by
        // its address.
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
    return photos ? asSingleGroup(id, photos) : 'failed';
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

  /** The photos that are in any album. Returns undefined if the shop doesn't answer for one of them. */
  async imagesInAlbums(): Promise<ReadonlySet<string> | undefined> {
    if (!(await Promise.all([this.loadAlbums(), this.loadSharedAlbums()])).every(Boolean)) return undefined;
    const shelves: Shelf[] = [
      ...this.albums()!.map(({ ID: id }) => ({ kind: 'album', id }) as const),
      ...this.sharedAlbums()!
        .filter(isAccepted)
        .map(({ ID: id }) => ({ kind: 'sharedAlbum', id }) as const),
    ];
    const photos = await Promise.all(shelves.map((shelf) => this.library.photos(shelf)));
    return photos.every((some) => some !== undefined)
      ? new Set(photos.flatMap((some) => some.map(({ Image }) => Image)))
      : undefined;
  }

  private async loadProjects(): Promise<boolean> {
    const projects = await this.library.projects();
    if (projects) this.projects.set(projects);
    return !!projects;
  }

  /** Collapses or expands a day. */
  fold({ id }: GridGroup): void {
    this.closed.update((closed) => {
      const next = new Set(closed);
      if (!next.delete(id)) next.add(id);
      return next;
    });
  }

  /**
   * Loads the photos of these days, each day only once. Days that failed are requested again when they come back into
   * view.
   */
  async load(groups: readonly GridGroup[]): Promise<void> {
    await Promise.all(groups.map(({ id }) => this.loadTogether([id])));
  }

  /** Loads days that have come into view. The delay skips days that are only scrolled past. */
  seen(groups: readonly GridGroup[]): void {
    clearTimeout(this.pause);
    this.pause = setTimeout(() => void this.load(groups), 80);
  }

  /** Loads the photos of all these days, or of the whole library. */
  async loadAll(groups: readonly GridGroup[] = this.groups()): Promise<void> {
    const view = this.view();
    const underway = groups.flatMap(({ id }) => this.asked.get(id) ?? []);
    const missing = groups.filter(({ id }) => !this.asked.has(id)).map(({ id }) => id);
    for (let start = 0; start < missing.length && this.view() === view; start += ASKED_AT_ONCE)
      await this.loadTogether(missing.slice(start, start + ASKED_AT_ONCE));
    await Promise.all(underway);
  }

  /** Loads several days as one change, because each change redraws the list. */
  private async loadTogether(ids: readonly string[]): Promise<void> {
    const wanted = this.groups().filter(({ id, photos }) => ids.includes(id) && !photos && !this.asked.has(id));
    if (!wanted.length) return;
    const loading = this.loadPhotos(wanted);
    for (const { id } of wanted) this.asked.set(id, loading);
    await loading;
  }

  private async loadPhotos(wanted: readonly PhotoGroup[]): Promise<void> {
    const view = this.view();
    const answers = new Map(
      await Promise.all(
        wanted.map(async ({ id, shelf }) => [id, shelf && (await this.library.photos(shelf))] as const),
      ),
    );
    if (this.view() !== view) return;
    for (const [id, photos] of answers) if (!photos) this.asked.delete(id);
    const failed = new Set([...answers].flatMap(([id, photos]) => (photos ? [] : id)));
    this.missed.update((before) => new Set([...[...before].filter((id) => !answers.has(id)), ...failed]));
    // Without new photos the groups stay untouched: a change would make the list request the failed days again at once.
    if (failed.size === answers.size) return;
    this.groups.update((all) =>
      all.map((group) => {
        const photos = answers.get(group.id);
        return photos ? { ...group, photos, count: photos.length } : group;
      }),
    );
  }

  /** Ticks or unticks a photo. With `isRange`, also ticks the photos between it and the one clicked before. */
  click(photo: PhotoRecord, isRange = false): void {
    this.tick([photo], !this.selected().has(photo.Image));
    if (isRange && this.lastClicked) void this.tickRange(photo);
    else this.lastClicked = photo.Image;
  }

  /** Ticks the photos between the last two clicks. First loads the days in between that nobody has scrolled to. */
  private async tickRange(photo: PhotoRecord): Promise<void> {
    const [view, from] = [this.view(), this.lastClicked];
    const groups = this.shown().filter(({ isClosed }) => !isClosed);
    const holds = (image?: string) => groups.findIndex((group) => group.photos?.some(({ Image }) => Image === image));
    const [first, last] = [holds(from), holds(photo.Image)].toSorted((a, b) => a - b) as [number, number];
    if (first < 0) return;
    const range = groups.slice(first, last + 1);
    if (range.some(({ photos }) => !photos)) {
      this.rangesLoading.update((count) => count + 1);
      await this.loadAll(range).finally(() => this.rangesLoading.update((count) => count - 1));
      if (this.view() !== view) return;
    }
    const ids = new Set(range.map(({ id }) => id));
    const shown = this.shown().flatMap(({ id, photos = [] }) => (ids.has(id) ? photos : []));
    const others = between(shown, from, photo.Image);
    const selected = this.selected();
    if (!others.length || !selected.has(photo.Image)) return this.tick(others, true);
    // The click has ticked its photo at once. Now the photo gets its place among the others.
    const before = tick(selected, [photo], false, (image) => this.uses().has(image));
    this.selected.set(tick(before, rangeOf(shown, from, photo.Image), true));
  }

  /**
   * Starts ticking or unticking photos, beginning with this one. The returned function takes each photo that is reached
   * next: it changes all photos up to there and restores those that were only passed over.
   */
  tickFrom(image: string): (reached: string) => void {
    const before = this.selected();
    const isTicked = !before.has(image);
    const tickTo = (reached: string) => {
      const shown = this.shown().flatMap(({ photos = [] }) => photos);
      const range = rangeOf(shown, image, reached);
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

  /** Makes the list of imported photos open at its top again. Called when new photos arrive. */
  showNewest(): void {
    this.listTops.delete('imported');
  }

  untickAll(): void {
    this.selected.set(new Map());
  }

  /** Updates the records of photos that are shown. */
  replace(photos: readonly PhotoRecord[]): void {
    const updated = new Map(photos.map((photo) => [photo.Image, photo]));
    const renew = (photo: PhotoRecord) => updated.get(photo.Image) ?? photo;
    this.changePhotos((shown) => (shown.some(({ Image }) => updated.has(Image)) ? shown.map(renew) : shown));
    this.selected.update(
      (selected) => new Map([...selected].map(([image, photo]) => [image, updated.get(image) ?? photo])),
    );
  }

  /** Removes photos that no longer exist from the view, and days without any photos left. */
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
