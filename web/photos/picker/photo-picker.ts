import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  InjectionToken,
  signal,
  untracked,
  viewChild,
  type WritableSignal,
} from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { TryAgain } from '#web/core/controls/try-again';
import { DOORS } from '#web/core/doors';
import { holdWork } from '#web/core/leaving';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { PhotoRecord } from '#web/document/photo-record';
import { pastedPictures } from '../intake/chosen-files';
import { DayList } from '../library/day-list';
import { longDays } from '../library/days';
import { alikeIn } from '../library/doubles';
import { HoldToTick } from '../library/hold-to-tick';
import { KeepsPlace } from '../library/keeps-place';
import { type Album, isAccepted, LibraryStore, type LibraryView } from '../library/library-store';
import { PhotoGrid } from '../library/photo-grid';
import type { PhotoGroup } from '../library/photo-groups';
import { PhotoTile } from '../library/photo-tile';
import { PhotoViewer } from '../library/photo-viewer';
import { selectionOf, tick } from '../library/selection';
import { PhonePhotos } from '../sources/phone-photos';
import { UploadStart } from '../sources/upload-start';
import { UploadTiles } from '../sources/upload-tiles';
import { UploadService } from '../upload/upload-service';
import { UploadStrip } from '../upload/upload-strip';
import { AlbumTiles } from './album-tiles';
import { viewTexts } from './view-texts';

/** What the customer looked at last, and the day that was at the upper edge. */
export interface LibraryPlace {
  readonly view: LibraryView;
  readonly day?: string;
}

/** What the picker needs to know of the project that photos are picked for. */
export interface PickerRequest {
  readonly albumCode: string;
  /** The project's photos as they are now: those that the shop has are ticked. */
  photos(): readonly PhotoRecord[];
  /** How often each photo lies on the pages. */
  uses(): ReadonlyMap<string, number>;
  /** The largest number of photos. */
  readonly most: number;
  /** Where the library opens again. Missing where it always begins with what was imported last. */
  readonly place?: WritableSignal<LibraryPlace | undefined>;
  /** What the pictures of photos tell. Missing where nobody asks about doubles. */
  analyse?(photos: readonly PhotoRecord[]): Promise<ReadonlyMap<string, PhotoAnalysis>>;
  /** Lets the customer put the ticked photos in order. Answers those that are left; nothing when all stays. */
  arrange(photos: readonly PhotoRecord[]): Promise<readonly PhotoRecord[] | undefined>;
  /** `count`: photos that the project will have without them. */
  take(files: readonly File[], count: number): Promise<void>;
  stopUpload(): Promise<void>;
  /** Once the library is closed, the pages are laid out with the photos. Missing where nobody offers that. */
  design?(): void;
}

export const PICKER_REQUEST = new InjectionToken<PickerRequest>('what photos are picked for');

/** The whole photo library, to tick the photos that a project shall have. Fills the window. */
@Component({
  selector: 'app-photo-picker',
  imports: [
    AlbumTiles,
    DayList,
    DialogTitle,
    HoldToTick,
    IconButton,
    Icon,
    KeepsPlace,
    NgbDropdownModule,
    PhotoGrid,
    PhotoTile,
    PhotoViewer,
    TranslatePipe,
    UploadStart,
    UploadStrip,
    UploadTiles,
    TryAgain,
  ],
  providers: [LibraryStore, PhonePhotos],
  templateUrl: './photo-picker.html',
  styleUrl: './photo-picker.css',
  host: { id: 'myphotos-container', '(document:paste)': 'paste($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoPicker {
  protected readonly request = inject(PICKER_REQUEST);
  protected readonly modal = inject(NgbActiveModal);
  protected readonly store = inject(LibraryStore);
  private readonly uploads = inject(UploadService);
  protected readonly isReading = computed(() => this.uploads.isReading(this.request.albumCode));
  protected readonly isUploading = computed(() => this.uploads.isBusyWith(this.request.albumCode));
  protected readonly isAnyUploading = this.uploads.isAnyBusy;
  private readonly customer = inject(UserSessionService);
  protected readonly isGuest = this.customer.isGuest;
  protected readonly doors = inject(DOORS, { optional: true });
  private readonly ask = inject(ASK);
  private readonly grid = viewChild(PhotoGrid);
  /** Photos of the project that were on their way at some time while the picker was open. */
  private readonly underway = new Set<string>();
  protected readonly sent = computed(() => {
    for (const { Image, upload } of this.request.photos()) if (upload !== 'done') this.underway.add(Image);
    return this.request.photos().filter(({ Image }) => this.underway.has(Image));
  });

  /** What the project will have: those that are ticked, and those that are on their way. */
  private readonly future = computed(() => {
    const selected = this.store.selected();
    const coming = this.request.photos().filter(({ Image, upload }) => upload !== 'done' && !selected.has(Image));
    return [...selected.values(), ...coming];
  });
  protected readonly count = computed(() => this.future().length);

  protected readonly longDays = longDays;
  protected readonly texts = computed(() => viewTexts[this.store.view().kind as keyof typeof viewTexts]);
  /** The day at the upper edge, by which the lists of days show where the customer is. */
  protected readonly currentDay = computed(() => this.grid()?.current()?.id);
  protected readonly currentYear = computed(() => {
    const year = this.currentDay()?.slice(0, 4) ?? '';
    return Number(year) ? year : '–';
  });
  /** The name of the open album. */
  protected readonly heading = computed(() => this.store.album()?.albumName ?? '');
  /** The open album can only be seen once its invitation was accepted, which My Photos offers. */
  protected readonly isInvited = computed(() => {
    const album = this.store.album();
    return !!album && !isAccepted(album);
  });
  protected readonly shownAlbums = computed(
    (): readonly Album[] | undefined =>
      this.shelves.find(({ kind }) => kind === this.store.view().kind)?.albums() ?? undefined,
  );
  protected readonly timelines = [
    { kind: 'taken', icon: 'calendar', text: 'my_photos.myphotos_lp_photos_sort_by_date' },
    { kind: 'imported', icon: 'file-import', text: 'my_photos.myphotos_lp_photos_sort_by_import' },
  ] as const;
  protected readonly shelves = [
    {
      kind: 'albums',
      opens: 'album',
      icon: 'album',
      text: 'my_photos.myphotos_lp_albums_my_albums_title',
      albums: this.store.albums,
    },
    {
      kind: 'sharedAlbums',
      opens: 'sharedAlbum',
      icon: 'users',
      text: 'my_photos.myphotos_lp_albums_shared_albums_title',
      albums: this.store.sharedAlbums,
    },
  ] as const;
  protected readonly viewed = signal<{ photos: readonly PhotoRecord[]; index: number } | undefined>(undefined);
  /** Ticked photos that show nearly the same as others. */
  private readonly alike = signal<readonly PhotoRecord[]>([]);
  protected readonly extras = computed(() =>
    this.alike().filter(({ Image }) => this.store.selected().has(Image) && !this.request.uses().has(Image)),
  );
  /** Doubles that the customer wants to keep. */
  private readonly wanted = new Set<string>();
  /** Ticks up to the photo that a finger has reached. */
  protected tickTo: (image: string) => void = () => {};
  private readonly known = new Set<string>();

  constructor() {
    holdWork('choice', () => [...this.store.selected().keys()].some((image) => !this.known.has(image)));
    this.uploads.showElsewhere(inject(DestroyRef));
    // Photos of the project are ticked as soon as the shop has them; a tick that was taken away stays so.
    effect(() => {
      const news = this.request.photos().filter(({ Image, upload }) => upload === 'done' && !this.known.has(Image));
      for (const { Image } of news) this.known.add(Image);
      if (news.length) this.store.selected.update((selected) => tick(selected, news, true));
    });
    this.store.uses = () => this.request.uses();
    this.store.chosen = this.future;
    inject(PhonePhotos).take = (photos) => this.receive(photos);
    this.returnTo(this.request.place?.());
    // A guest has no albums, but may sign in here.
    effect(() => {
      if (!this.customer.isSignedIn()) return;
      void untracked(() => this.store.loadAlbums());
      void untracked(() => this.store.loadSharedAlbums());
    });
    let wasBusy = this.isUploading();
    effect(() => {
      const isBusy = this.isUploading();
      if (wasBusy && !isBusy) untracked(() => void this.showUploaded());
      wasBusy = isBusy;
    });
  }

  /** Opens with the list that was shown last, at the same day. */
  private returnTo(last?: LibraryPlace): void {
    void this.open(last?.view);
    const isThere = afterRenderEffect(() => {
      if (!this.grid()?.isLaidOut()) return;
      if (last?.day && this.store.view() === last.view) this.showDay(last.day);
      isThere.destroy();
    });
    effect(() => {
      const view = this.store.view();
      const isList = !['upload', 'selected'].includes(view.kind);
      // Whoever leaves before the list has come finds it again as it was.
      const day = this.currentDay() ?? (view === last?.view ? last.day : undefined);
      this.request.place?.set(isList ? { view, day } : undefined);
    });
  }

  private async open(view: LibraryView = { kind: 'imported' }): Promise<void> {
    await this.store.show(view);
    if (this.store.state() === 'gone') return this.open();
    // Who has no photos yet brings the first ones.
    if (this.store.hasNone()) await this.store.show({ kind: 'upload' });
  }

  /** New photos appear where the customer would look for them. */
  private async showUploaded(): Promise<void> {
    const { kind } = this.store.view();
    // None of the chosen files was a photo: there may be none to see yet.
    if (kind === 'upload' && !this.sent().length) return;
    if (kind === 'upload' || kind === 'imported') await this.store.show({ kind: 'imported' });
    else if (kind === 'taken') await this.store.show({ kind });
    await this.findDoubles();
  }

  private async findDoubles(): Promise<void> {
    const photos = [...this.store.selected().values()];
    const known = await this.request.analyse?.(photos);
    if (!known) return;
    const mustStay = (image: string) => this.wanted.has(image) || this.request.uses().has(image);
    this.alike.set(alikeIn(photos, known, mustStay));
  }

  protected keepDoubles(): void {
    for (const { Image } of this.extras()) this.wanted.add(Image);
    this.alike.set([]);
  }

  protected is(kind: LibraryView['kind'], id?: string): boolean {
    const view = this.store.view();
    return view.kind === kind && (!id || view.id === id);
  }

  protected openAlbum({ ID: id }: Album): void {
    void this.store.show({ kind: this.is('albums') ? 'album' : 'sharedAlbum', id });
  }

  protected tickGroup({ target }: Event, group: PhotoGroup): void {
    const box = target as HTMLInputElement;
    this.store.tickGroup(group, box.checked);
    // Where a photo had to keep its tick, the box stands as before.
    const ticked = this.store.ticked(group);
    box.checked = ticked === 'all';
    box.indeterminate = ticked === 'some';
  }

  protected showDay(id: string): void {
    this.grid()?.show(id);
  }

  protected look(group: PhotoGroup, index: number): void {
    const photos = group.photos ?? [];
    this.viewed.set({ photos, index });
  }

  private receive(photos: readonly PhotoRecord[]): void {
    this.hasFromPhone = true;
    this.store.selected.update((selected) => tick(selected, photos, true));
    void this.findDoubles();
  }

  /** Closes the picker. Whoever has brought photos by phone has chosen them: they aren't lost with the window. */
  protected close(): void {
    if (this.hasFromPhone) void this.goOn();
    else this.modal.dismiss();
  }
  private hasFromPhone = false;

  protected paste(event: ClipboardEvent): void {
    const pictures = event.clipboardData ? pastedPictures(event.clipboardData) : [];
    if (!pictures.length) return;
    event.preventDefault();
    void this.request.take(pictures, this.count());
  }

  protected async signIn(): Promise<void> {
    const outcome = await this.doors?.signIn({ reason: 'photos' });
    if (outcome && outcome !== 'closed') await this.open();
  }

  protected async arrange(): Promise<void> {
    const ordered = await this.request.arrange([...this.store.selected().values()]);
    if (!ordered) return;
    this.store.selected.set(selectionOf(ordered));
    await this.store.show({ kind: 'selected' });
  }

  protected design(): void {
    void this.goOn().then((isDone) => isDone && this.request.design?.());
  }

  /** Answers whether the project has its photos now: the first ones, where it can't have that many. */
  protected async goOn(): Promise<boolean> {
    // Some may have reached the shop just now, and nobody has seen their tick yet.
    const arrived = this.request.photos().filter(({ Image, upload }) => upload === 'done' && !this.known.has(Image));
    const photos = [...this.store.selected().values(), ...arrived];
    const { most } = this.request;
    const uses = this.request.uses();
    if (photos.length > most) {
      const answer = await this.ask({
        title: 'se.modal.max_photo_notification_title',
        text: 'se.modal.max_photo_notification_text',
        values: { value1: most },
        buttons: [{ answer: 'first', text: 'se.modal.max_photo_notification_close_cta' }],
      });
      if (!answer) return false;
    }
    // What lies on a page stays.
    const inUse = photos.filter(({ Image }) => uses.has(Image));
    const others = photos.filter(({ Image }) => !uses.has(Image));
    this.modal.close(photos.length > most ? [...inUse, ...others].slice(0, most) : photos);
    return true;
  }
}
