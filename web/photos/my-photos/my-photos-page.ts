import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import type { MenuPlace } from '#web/core/controls/menu-at';
import { Person } from '#web/core/controls/person';
import { TryAgain } from '#web/core/controls/try-again';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import type { HoldsWork } from '#web/core/leaving';
import type { PhotoRecord } from '#web/document/photo-record';
import { takeFiles } from '../intake/chosen-files';
import { FileDrop } from '../intake/file-drop';
import { photoEndings } from '../intake/photo-files';
import { KeptPhotos } from '../kept-photos';
import { DayList } from '../library/day-list';
import { longDay, longDays } from '../library/days';
import { KeepsPlace } from '../library/keeps-place';
import { isAccepted, LibraryStore, type LibraryView } from '../library/library-store';
import { PhotoGrid } from '../library/photo-grid';
import type { ShownGroup } from '../library/photo-groups';
import { PhotoTile } from '../library/photo-tile';
import { PhotoViewer } from '../library/photo-viewer';
import { PhonePhotos } from '../sources/phone-photos';
import { UploadStart } from '../sources/upload-start';
import { UploadTiles } from '../sources/upload-tiles';
import { AlbumCards } from './album-cards';
import { AlbumOverview } from './album-overview';
import { type AlbumKind, AlbumTasks, isOwn, albumKindOf } from './album-tasks';
import { DoublesView } from './doubles-view';
import { Invitation } from './invitation';
import { LargePhoto } from './large-photo';
import { LibrarySide } from './library-side';
import { LibrarySpace } from './library-space';
import { LibraryUploads } from './library-uploads';
import { LibraryVisit } from './library-visit';
import { NewPhotos } from './new-photos';
import { ownAmong } from './own-photos';
import { OwnProjects } from './own-projects';
import { actionsFor, type PhotosPlace } from './photo-actions';
import { PhotoArranging } from './photo-arranging';
import { PhotoMenu } from './photo-menu';
import { PhotoTasks } from './photo-tasks';
import { ProductKinds } from './product-kinds';
import { SelectionBar } from './selection-bar';
import { TickedPhotos } from './ticked-photos';
import { type PhotosAddress, readView, viewAbove } from './view';
import { viewTexts } from './view-texts';
import { YearLine } from './year-line';

/** Minimum tile widths for the steps of the slider. */
const TILE_SIZES = [88, 116, 148, 208, 300];

/** The page of the customer's photo library. The address determines what it shows. */
@Component({
  selector: 'app-my-photos',
  imports: [
    AlbumCards,
    DayList,
    Hint,
    IconButton,
    Invitation,
    Icon,
    KeepsPlace,
    LibrarySide,
    NgbDropdownModule,
    OwnProjects,
    Person,
    PhotoGrid,
    PhotoMenu,
    PhotoTile,
    PhotoViewer,
    ProductKinds,
    SelectionBar,
    TranslatePipe,
    UploadStart,
    UploadTiles,
    YearLine,
    TryAgain,
  ],
  providers: [
    AlbumOverview,
    AlbumTasks,
    DoublesView,
    LargePhoto,
    LibrarySpace,
    LibraryStore,
    LibraryVisit,
    NewPhotos,
    PhonePhotos,
    PhotoArranging,
    PhotoTasks,
    TickedPhotos,
  ],
  hostDirectives: [FileDrop],
  templateUrl: './my-photos-page.html',
  styleUrl: './my-photos-page.css',
  host: { '(document:keydown)': 'press($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyPhotosPage implements HoldsWork {
  readonly view = input<string>();
  readonly id = input<string>();
  readonly photo = input<string>();
  readonly day = input<string>();
  readonly action = input<string>();
  /** "doubles" shows only photos that exist more than once. */
  readonly only = input<string>();
  /** Project whose photos are to be set aside for another product. */
  readonly projectId = input<string>();
  /** Code of an invitation to an album, sent by email. */
  readonly invitation = input<string>();

  protected readonly store = inject(LibraryStore);
  protected readonly kept = inject(KeptPhotos);
  protected readonly tasks = inject(PhotoTasks);
  protected readonly albums = inject(AlbumTasks);
  protected readonly overview = inject(AlbumOverview);
  protected readonly ticked = inject(TickedPhotos);
  protected readonly arranging = inject(PhotoArranging);
  protected readonly doubles = inject(DoublesView);
  protected readonly large = inject(LargePhoto);
  protected readonly uploads = inject(LibraryUploads);
  private readonly phone = inject(PhonePhotos);
  protected readonly isOver = inject(FileDrop).isOver;
  protected readonly doors = inject(DOORS, { optional: true });
  private readonly customer = inject(UserSessionService);
  private readonly grid = viewChild(PhotoGrid);

  /** The view that the address names. Stays the same when only the open photo changes. */
  private readonly wanted = computed(
    () => readView({ view: this.view(), id: this.id(), action: this.action() } satisfies PhotosAddress),
    { equal: (a, b) => a.kind === b.kind && a.id === b.id },
  );
  protected readonly kind = computed(() => this.store.view().kind);
  protected readonly text = computed(() => viewTexts[this.kind()]);
  protected readonly above = computed(() => viewAbove(this.store.view()));
  protected readonly heading = computed(() => {
    const { kind, id } = this.store.view();
    if (kind === 'project') return this.store.projects()?.find((project) => project.id === id)?.name ?? '';
    return this.store.album()?.albumName ?? '';
  });
  protected readonly place = computed((): PhotosPlace => {
    const album = this.store.album();
    return { kind: this.kind(), isOwner: !!album && isOwn(album), userId: this.customer.user()?.userId };
  });
  protected readonly shared = computed(() => {
    const album = this.store.album();
    return album && 'Owner' in album ? album : undefined;
  });
  protected readonly invited = computed(() => {
    const album = this.shared();
    return album && !isAccepted(album) ? album : undefined;
  });
  /** The open album, if the customer may see it and add photos. */
  protected readonly openAlbum = computed(() => (this.invited() ? undefined : this.store.album()));
  /** Whether the page asks for photos, as it does for customers who don't have any yet. */
  protected readonly bringsPhotos = computed(() => this.kind() === 'upload' || this.store.hasNone());

  protected readonly actions = computed(() => {
    const actions = actionsFor(this.ticked.targets(), this.place());
    // Turning photos changes them in the whole library, so it only applies to photos that the customer has ticked.
    return this.ticked.photos().length ? actions : actions.filter(({ id }) => id !== 'rotate');
  });
  protected readonly menu = signal<{ photos: readonly PhotoRecord[]; place: MenuPlace } | undefined>(undefined);

  /** In a narrow window the side panel opens over the photos. */
  protected readonly isUnfolded = signal(false);
  protected readonly size = signal(3);
  protected readonly tileWidth = computed(() => TILE_SIZES[this.size() - 1]!);
  protected readonly currentDay = computed(() => this.grid()?.current()?.id);

  constructor() {
    inject(NewPhotos);
    inject(FileDrop).filesDropped.subscribe((files) => void this.upload(files));
    // A view or an action in the address takes precedence over the project.
    const project = computed(() => (this.view() || this.action() ? undefined : this.projectId()));
    inject(LibraryVisit).follow(this.invitation, project);
    this.store.chosen = this.kept.photos;
    effect(() => {
      const view = this.wanted();
      if (this.customer.user()) untracked(() => void this.show(view));
    });
    // Reloads the list of photos that are set aside whenever these change.
    effect(() => {
      if (this.kept.photos() && this.kind() === 'selected') untracked(() => void this.store.reload());
    });
    this.doubles.follow(this.only);
    this.large.follow(this.photo, this.day);
  }

  protected async go(view: LibraryView): Promise<void> {
    if (!(await this.ticked.mayUntick())) return;
    this.store.untickAll();
    const shown = this.store.view();
    await this.albums.open(view);
    // The chosen view is already in the address, so it appears after the visitor has signed in.
    if (!this.customer.user() && view.kind !== 'upload') await this.doors?.signIn({ reason: 'photos' });
    // Choosing the current list again reloads it, for example to show new photos from a phone.
    else if (view.kind === shown.kind && view.id === shown.id) await this.store.reload();
  }

  /** Shows another view. The browser's "back" doesn't ask about ticked photos first, so they are handled here. */
  private async show(view: LibraryView): Promise<void> {
    const left = this.store.view() === view ? [] : this.ticked.loose();
    if (left.length) this.store.untickAll();
    await Promise.all([this.store.show(view), this.ticked.mayUntick(left)]);
  }

  /** Asks about ticked photos before the customer leaves for another page. */
  canDeactivate(): boolean | Promise<boolean> {
    return !this.customer.user() || this.ticked.mayUntick();
  }

  /** Continues to the products with the photos that are set aside and those that are ticked. */
  protected async design(): Promise<void> {
    this.kept.keep(this.ticked.photos());
    this.store.untickAll();
    void this.phone.collect();
    await this.albums.open({ kind: 'selected' });
  }

  protected readonly takeFiles = takeFiles;

  /** Uploads files, and adds their photos to the open album if there is one. */
  protected upload(files: readonly File[]): Promise<void> {
    const album = this.openAlbum();
    return this.uploads.take(files, album && { kind: albumKindOf(album), id: album.ID });
  }

  protected actionsFor = (photo: PhotoRecord) => actionsFor([photo], this.place());
  protected canRename = (photo: PhotoRecord): boolean => this.actionsFor(photo).some(({ id }) => id === 'rename');
  protected isMine = (photo: PhotoRecord): boolean =>
    this.kind() !== 'sharedAlbum' && ownAmong([photo], this.place()).length > 0;

  /** Opens the menu of a photo. For one of several ticked photos, the menu applies to all of them. */
  protected openMenu(event: MouseEvent, photo: PhotoRecord): void {
    event.preventDefault();
    const photos = this.store.selected().has(photo.Image) ? this.ticked.photos() : [photo];
    if (actionsFor(photos, this.place()).length)
      this.menu.set({ photos, place: { left: event.clientX, top: event.clientY } });
  }

  protected menuActions = (photos: readonly PhotoRecord[]) => actionsFor(photos, this.place());

  protected press(event: KeyboardEvent): void {
    const { key, target, ctrlKey, metaKey, altKey } = event;
    if (
      (target as Element).closest?.('.modal:not(.large-photo), input:not([type=checkbox]), textarea') ||
      ctrlKey ||
      metaKey ||
      altKey
    )
      return;
    const looked = this.large.looked();
    if (!looked && this.store.isTicking()) return;
    const photos = looked ? [looked.photos[looked.index]!] : this.ticked.targets();
    const action = actionsFor(photos, this.place()).find((each) => each.key === key);
    if (!action) return;
    event.preventDefault();
    void action.run(this.tasks, photos);
  }

  protected showDay(id: string): void {
    this.grid()?.show(id);
  }

  protected tickGroup({ target }: Event, group: ShownGroup): void {
    this.store.tickGroup(group, (target as HTMLInputElement).checked);
  }

  protected readonly longDay = longDay;
  protected readonly longDays = longDays;
  protected readonly photoEndings = photoEndings;

  /**
   * Returns undefined while a photo is loading, and null between duplicates. "?." in a template would return null for
   * both.
   */
  protected readonly photoAt = ({ places }: ShownGroup, index: number): PhotoRecord | null | undefined =>
    places && places[index];

  protected dropOnAlbum({ kind, id }: { kind: AlbumKind; id: string }): void {
    void this.tasks.addToAlbum(this.arranging.dragged(), kind, id);
  }

  protected async create(): Promise<void> {
    const view = await this.overview.create();
    if (view) await this.go(view);
  }

  protected help(): void {
    void this.doors?.showPage(pageRoute('PHOTOS_PREVIEW'));
  }
}
