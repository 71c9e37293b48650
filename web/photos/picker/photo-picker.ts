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
import { similarPhotos, withOriginals } from '../library/doubles';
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
import { mayStopUpload } from '../upload/may-stop-upload';
import { UploadService } from '../upload/upload-service';
import { UploadStrip } from '../upload/upload-strip';
import { AlbumTiles } from './album-tiles';
import { viewTexts } from './view-texts';

/** How long the picker waits for the latest photos from a phone before it closes. */
const collectLimitMs = 5000;

/** The view that the customer saw last, and the day at its upper edge. */
export interface LibraryPlace {
  readonly view: LibraryView;
  readonly day?: string;
}

/** What the picker needs to know about the project that gets the photos. */
export interface PickerRequest {
  readonly albumCode: string;
  /** Returns the project's current photos. Those that the shop has are ticked. */
  photos(): readonly PhotoRecord[];
  /** Returns how often each photo is used on the pages. */
  uses(): ReadonlyMap<string, number>;
  /** The largest number of photos. */
  readonly most: number;
  /** Where the library opens again. If missing, it always opens with the photos imported last. */
  readonly place?: WritableSignal<LibraryPlace | undefined>;
  /** Analyses photos, to find those that look alike. Missing if duplicates don't matter. */
  analyse?(photos: readonly PhotoRecord[]): Promise<ReadonlyMap<string, PhotoAnalysis>>;
  /** Called with the duplicates that the customer wants to keep. */
  keep?(images: readonly string[]): void;
  /** Lets the customer put the ticked photos in order, turn and remove them. Returns the remaining photos. */
  arrange(photos: readonly PhotoRecord[]): Promise<readonly PhotoRecord[]>;
  /** Uploads files. `count` is the number of photos that the project will have without them. */
  take(files: readonly File[], count: number): Promise<void>;
  stopUpload(): Promise<void>;
  /** Lays out the pages with the photos after the picker has closed. Missing if this isn't offered. */
  design?(): void;
}

export const PICKER_REQUEST = new InjectionToken<PickerRequest>('what photos are picked for');

/** The whole photo library in the full window, where the customer ticks the photos for a project. */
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
  private readonly phone = inject(PhonePhotos);
  protected readonly isReading = computed(() => this.uploads.isReading(this.request.albumCode));
  protected readonly isUploading = computed(() => this.uploads.isBusyWith(this.request.albumCode));
  protected readonly isAnyUploading = this.uploads.isAnyBusy;
  private readonly customer = inject(UserSessionService);
  protected readonly isGuest = this.customer.isGuest;
  protected readonly doors = inject(DOORS, { optional: true });
  private readonly ask = inject(ASK);
  private readonly grid = viewChild(PhotoGrid);
  /** Photos of the project that were being uploaded at any time since the picker opened. */
  private readonly underway = new Set<string>();
  protected readonly sent = computed(() => {
    for (const { Image, upload } of this.request.photos()) if (upload !== 'done') this.underway.add(Image);
    return this.request.photos().filter(({ Image }) => this.underway.has(Image));
  });

  /** Photos that the project will have: the ticked ones and those being uploaded, but none that the shop refused. */
  private readonly future = computed(() => {
    const selected = this.store.selected();
    const coming = this.request
      .photos()
      .filter(({ Image, upload }) => upload !== 'done' && upload !== 'failed' && !selected.has(Image));
    return [...selected.values(), ...coming];
  });
  protected readonly count = computed(() => this.future().length);

  protected readonly longDays = longDays;
  protected readonly texts = computed(() => viewTexts[this.store.view().kind as keyof typeof viewTexts]);
  /** The day at the upper edge, which the lists of days highlight. */
  protected readonly currentDay = computed(() => this.grid()?.current()?.id);
  protected readonly currentYear = computed(() => {
    const year = this.currentDay()?.slice(0, 4) ?? '';
    return Number(year) ? year : '–';
  });
  /** The name of the open album. */
  protected readonly heading = computed(() => this.store.album()?.albumName ?? '');
  /** Whether the open album's invitation must first be accepted, which is possible in My Photos. */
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
  /** Ticked photos that look nearly the same as others. */
  private readonly alike = signal<readonly PhotoRecord[]>([]);
  protected readonly extras = computed(() =>
    this.alike().filter(({ Image }) => this.store.selected().has(Image) && !this.request.uses().has(Image)),
  );
  private looks: ReadonlyMap<string, PhotoAnalysis> = new Map();
  /** Photos that look nearly the same, all of which the customer wants to keep. */
  private readonly wanted = new Set<string>();
  /** Ticks all photos up to the one that a finger has reached. */
  protected tickTo: (image: string) => void = () => {};
  private readonly known = new Set<string>();

  constructor() {
    holdWork('choice', () => [...this.store.selected().keys()].some((image) => !this.known.has(image)));
    this.uploads.addProgressDisplay(inject(DestroyRef), () => this.request.albumCode);
    // Photos of the project are ticked as soon as the shop has them. Once the customer has unticked one, it stays
    // unticked.
    effect(() => {
      const arrived = this.request.photos().filter(({ Image, upload }) => upload === 'done' && !this.known.has(Image));
      for (const { Image } of arrived) this.known.add(Image);
      if (arrived.length) this.store.selected.update((selected) => tick(selected, arrived, true));
    });
    this.store.uses = () => this.request.uses();
    this.store.chosen = this.future;
    this.phone.take = (photos) => this.receive(photos);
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

  /** Opens the view that was shown last, at the same day. */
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
      // If the customer leaves before the list is loaded, the last day is kept.
      const day = this.currentDay() ?? (view === last?.view ? last.day : undefined);
      this.request.place?.set(isList ? { view, day } : undefined);
    });
  }

  private async open(view: LibraryView = { kind: 'imported' }): Promise<void> {
    await this.store.show(view);
    if (this.store.state() === 'gone') return this.open();
    // Customers without any photos are asked for the first ones.
    if (this.store.hasNone()) await this.store.show({ kind: 'upload' });
  }

  /** New photos appear where the customer would look for them. */
  private async showUploaded(): Promise<void> {
    const { kind } = this.store.view();
    this.store.showNewest();
    // If none of the chosen files was a photo, there may still be nothing to show.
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
    this.looks = known;
    this.alike.set(similarPhotos(photos, known, mustStay));
  }

  protected keepDoubles(): void {
    const chosen = [...this.store.selected().values()];
    const images = withOriginals(this.extras(), chosen, this.looks).map(({ Image }) => Image);
    for (const image of images) this.wanted.add(image);
    this.request.keep?.(images);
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
    // If a photo had to stay ticked, the checkbox returns to its previous state.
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
    this.store.showNewest();
    this.store.selected.update((selected) => tick(selected, photos, true));
    void this.findDoubles();
  }

  /**
   * Closes the picker. Photos sent from a phone count as chosen, so they are kept even if the customer just closes the
   * window.
   */
  protected async close(): Promise<void> {
    if (!this.hasFromPhone) await this.collectFromPhone();
    if (this.hasFromPhone) await this.proceed();
    else this.modal.dismiss();
  }
  private hasFromPhone = false;

  private collectFromPhone(): Promise<unknown> {
    const limit = new Promise((resolve) => setTimeout(resolve, collectLimitMs));
    return Promise.race([this.phone.collect(), limit]);
  }

  protected paste(event: ClipboardEvent): void {
    const pictures = event.clipboardData ? pastedPictures(event.clipboardData) : [];
    if (!pictures.length) return;
    event.preventDefault();
    void this.request.take(pictures, this.count());
  }

  protected async stopOtherUploads(): Promise<void> {
    if (await mayStopUpload(this.ask, () => !this.uploads.isAnyBusy())) this.uploads.stop();
  }

  protected async signIn(): Promise<void> {
    const outcome = await this.doors?.signIn({ reason: 'photos' });
    if (outcome && outcome !== 'closed') await this.open();
  }

  protected async arrange(): Promise<void> {
    const before = this.store.selected();
    const arranged = await this.request.arrange([...before.values()]);
    // Photos may have arrived from a phone in the meantime.
    const newPhotos = [...this.store.selected().values()].filter(({ Image }) => !before.has(Image));
    this.store.selected.set(selectionOf([...arranged, ...newPhotos]));
    await this.store.reload();
  }

  protected design(): void {
    void this.proceed().then((isDone) => isDone && this.request.design?.());
  }

  /**
   * Closes the picker with the chosen photos, or with the first ones if there are too many. Returns false if the
   * customer cancels.
   */
  protected async proceed(): Promise<boolean> {
    await this.collectFromPhone();
    // Includes photos that have only just reached the shop and aren't ticked yet.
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
    // Photos that are used on a page always stay.
    const inUse = photos.filter(({ Image }) => uses.has(Image));
    const others = photos.filter(({ Image }) => !uses.has(Image));
    this.modal.close(photos.length > most ? [...inUse, ...others].slice(0, most) : photos);
    return true;
  }
}
