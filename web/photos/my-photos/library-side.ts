/*
 * Supplies the side navigation with data from the library's services and reports to the parent
 * what to open and where photos were dropped. Apart from `target`, the album under the current
 * drag, it keeps no changing state of its own. During a drag, `over` has to accept an album before
 * `drop` emits anything for it. Adding the dropped photos is left to whoever listens to `dropped`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { DOORS } from '#web/core/doors';
import { dateLocale } from '#web/core/edition/globals';
import { AlbumCover } from '../library/album-cover';
import { type Album, LibraryStore, type LibraryView, turnOfCover } from '../library/library-store';
import { UploadService } from '../upload/upload-service';
import { UploadStrip } from '../upload/upload-strip';
import { type AlbumKind, AlbumTasks } from './album-tasks';
import { LibrarySpace } from './library-space';
import { LibraryUploads } from './library-uploads';
import { PhotoArranging } from './photo-arranging';

/** Side panel of the photo library with its days, albums and projects. Photos can be dropped on albums. */
@Component({
  selector: 'app-library-side',
  imports: [AlbumCover, IconButton, Icon, TranslatePipe, UploadStrip],
  templateUrl: './library-side.html',
  styleUrl: './library-side.css',
  host: { class: 'nav nav-pills', role: 'navigation' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LibrarySide {
  protected readonly store = inject(LibraryStore);
  protected readonly tasks = inject(AlbumTasks);
  protected readonly uploads = inject(LibraryUploads);
  protected readonly isAnyUploading = inject(UploadService).isAnyBusy;
  protected readonly isGuest = inject(UserSessionService).isGuest;
  /**
   * Null where nothing provides `DOORS`, instead of an injection error.
   */
  protected readonly doors = inject(DOORS, { optional: true });
  private readonly arranging = inject(PhotoArranging);
  readonly opened = output<LibraryView>();
  readonly dropped = output<{ kind: AlbumKind; id: string }>();
  protected readonly turnOfCover = turnOfCover;
  /** ID of the album that photos are being dragged over. */
  protected readonly target = signal('');
  protected readonly space = inject(LibrarySpace).count;
  /**
   * Groups digits as usual in the edition's locale: 12345 becomes "12,345" in English.
   */
  protected readonly number = (count: number) => count.toLocaleString(dateLocale);

  /**
   * `as const` keeps each `kind` a literal type instead of a plain string, so that it can be
   * compared with the kinds of a `LibraryView`.
   */
  protected readonly lists = [
    { kind: 'taken', icon: 'calendar', text: 'web.myphotos_lp_photos_sort_by_date' },
    { kind: 'imported', icon: 'file-import', text: 'web.myphotos_lp_photos_sort_by_import' },
    { kind: 'favourites', icon: 'heart', text: 'web.myphotos_lp_photos_sort_by_favourite' },
  ] as const;
  /**
   * Gives both sorts of album the same shape. `kind` names the shelf, `opens` the view of a single
   * album on it. While the store has no list yet, the shelf is simply empty.
   */
  protected readonly shelves = computed(() => [
    {
      kind: 'albums' as const,
      opens: 'album' as const,
      text: 'web.myphotos_lp_albums_my_albums_title',
      create: 'web.myphotos_create_new_album',
      albums: this.store.albums() ?? [],
    },
    {
      kind: 'sharedAlbums' as const,
      opens: 'sharedAlbum' as const,
      text: 'web.myphotos_lp_albums_shared_albums_title',
      create: 'web.myphotos_create_new_shared_album',
      albums: this.store.sharedAlbums() ?? [],
    },
  ]);

  /**
   * Kind and ID must both match, so album A isn't marked while album B is open. For a view without
   * an ID, leave out `id`: undefined then equals undefined.
   */
  protected is(kind: LibraryView['kind'], id?: string): boolean {
    const view = this.store.view();
    return view.kind === kind && view.id === id;
  }

  protected async create(kind: AlbumKind): Promise<void> {
    const album = await this.tasks.create(kind);
    // A new album is opened right away. If none was created, the current view stays.
    if (album) this.opened.emit({ kind, id: album.ID });
  }

  protected over(event: DragEvent, album: Album): void {
    // Browsers refuse drops unless `dragover` is cancelled, so returning early is enough to turn
    // the photos away.
    if (!this.arranging.mayDropOn(album)) return;
    event.preventDefault();
    event.dataTransfer!.dropEffect = 'copy';
    this.target.set(album.ID);
  }

  protected drop(event: DragEvent, kind: AlbumKind, id: string): void {
    // Only the album that `over` accepted last takes the drop. For another ID the event is left
    // alone.
    if (this.target() !== id) return;
    event.preventDefault();
    // No `dragleave` follows a drop, so the mark has to be removed here.
    this.target.set('');
    this.dropped.emit({ kind, id });
  }
}
