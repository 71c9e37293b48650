import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { SharedPhotoAlbum } from '#web/api/records/photos';
import { evenIfLost, problemOf, type Reply } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { type Album, LibraryStore, type LibraryView } from '../library/library-store';
import { askForName } from './dialogs/library-name-dialog';
import { shareAlbum } from './dialogs/share-dialog';
import { queryOf } from './view';

export type AlbumKind = 'album' | 'sharedAlbum';

/** Names of albums are no longer than this, so that cards and lists can show them. */
const LONGEST_NAME = 25;

export const albumKindOf = (album: Album): AlbumKind => ('Owner' in album ? 'sharedAlbum' : 'album');
export const isOwn = (album: Album): boolean => !('Owner' in album) || album.Owner === 'Yes';
/** Returns the shop's name for a kind of album. */
export const typeOf = (kind: AlbumKind) => (kind === 'album' ? 'photoalbum' : 'sharedphotoalbum');

/**
 * Everything the customer can do with whole albums. Reloads the lists after each change, so that they show what the
 * shop has.
 */
@Injectable()
export class AlbumTasks {
  private readonly shop = inject(DataService);
  private readonly store = inject(LibraryStore);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);
  private readonly customer = inject(UserSessionService);
  private readonly doors = inject(DOORS, { optional: true });
  /** Changes of an album's order are sent to the shop one after the other. */
  private ordering: Promise<unknown> = Promise.resolve();

  open(view: LibraryView): Promise<boolean> {
    return this.router.navigate([], { queryParams: queryOf(view) });
  }

  albums = (kind: AlbumKind): readonly Album[] =>
    (kind === 'album' ? this.store.albums() : this.store.sharedAlbums()) ?? [];

  reload = (kind: AlbumKind): Promise<boolean> =>
    kind === 'album' ? this.store.loadAlbums() : this.store.loadSharedAlbums();

  /**
   * Returns whether the shop has done something, and otherwise shows the reason. A refusal may mean that another window
   * has changed the album, so the view is reloaded.
   */
  isDone(reply: Reply): boolean {
    if (reply.success) return true;
    this.toasts.error(problemOf(reply));
    if (reply.reason === 'refused') void this.store.reload();
    return false;
  }

  /** Returns the new album, or undefined if the customer cancels. */
  async create(kind: AlbumKind): Promise<Album | undefined> {
    if (!this.customer.user()) {
      await this.doors?.signIn({ reason: 'photos' });
      if (!this.customer.user() || !(await this.reload(kind))) return undefined;
    }
    const known = new Set(this.albums(kind).map(({ ID }) => ID));
    const added = async () =>
      (await this.reload(kind)) ? this.albums(kind).find(({ ID }) => !known.has(ID)) : undefined;
    const isMade = async (name: string) => (await added())?.albumName === name;
    const isNamed = kind === 'album' ? await this.nameNew(isMade) : await shareAlbum(this.modals, undefined, isMade);
    return isNamed ? added() : undefined;
  }

  private nameNew(isMade: (name: string) => Promise<boolean>): Promise<boolean> {
    return askForName(this.modals, {
      title: 'web.myphotos_album_add_pop_up_title',
      label: 'web.myphotos_enter_album_add_placeholder',
      ok: 'web.myphotos_album_add_pop_up_ok_cta',
      longest: LONGEST_NAME,
      save: async (albumName) => evenIfLost(await this.shop.setmyPhotoAlbum({ albumName }), () => isMade(albumName)),
    });
  }

  async rename(album: Album): Promise<void> {
    const kind = albumKindOf(album);
    const isNamed = await askForName(this.modals, {
      title:
        kind === 'album' ? 'web.myphotos_album_rename_rename_pop_up_title' : 'web.myphotos_shared_album_rename_title',
      label: 'web.myphotos_enter_album_rename_placeholder',
      ok: 'web.myphotos_album_rename_pop_up_ok_cta',
      name: album.albumName,
      longest: LONGEST_NAME,
      save: (albumName) =>
        kind === 'album'
          ? this.shop.setmyPhotoAlbum({ albumName, id: album.ID })
          : this.shop.addupdateSharedalbum({ albumName, id: album.ID }),
    });
    if (isNamed) await this.reload(kind);
  }

  /** Deletes the customer's own album, or leaves somebody else's. */
  async remove(album: Album): Promise<void> {
    const kind = albumKindOf(album);
    const texts = !isOwn(album)
      ? { title: 'web.myphotos_unsubscribe_shared_title', ok: 'web.myphotos_unsubscribe_shared_yes' }
      : kind === 'album'
        ? {
            title: 'web.myphotos_album_delete_title',
            text: 'web.myphotos_remove_photos_text',
            ok: 'web.myphotos_album_delete_ok_cta',
          }
        : {
            title: 'web.myphotos_shared_album_delete_title',
            text: 'web.myphotos_shared_album_delete_description',
            ok: 'web.myphotos_shared_album_delete_ok_cta',
          };
    const answer = await this.ask({
      title: texts.title,
      text: texts.text,
      buttons: [
        { answer: 'no', text: 'web.myphotos_album_delete_cancel_cta' },
        { answer: 'remove', text: texts.ok, isDanger: true },
      ],
    });
    if (answer !== 'remove') return;
    const reply = await (isOwn(album)
      ? this.shop.deletePhotoAlbum({ id: album.ID, type: typeOf(kind) })
      : this.shop.unsubscribephotoalbum({ albumId: album.ID }));
    const isGone = this.isDone(reply);
    await this.reload(kind);
    if (isGone) await this.open({ kind: kind === 'album' ? 'albums' : 'sharedAlbums' });
  }

  async share(album: SharedPhotoAlbum): Promise<void> {
    if (!(await shareAlbum(this.modals, album))) return;
    await this.reload('sharedAlbum');
    // The photos of removed members may no longer be in the album.
    if (this.store.view().id === album.ID) await this.store.reload();
  }

  /**
   * Accepts an invitation, which may already have happened in another window. If the invitation was withdrawn
   * meanwhile, the album disappears from the list.
   */
  async accept({ ID, referenceCode }: SharedPhotoAlbum): Promise<void> {
    const reply = await this.shop.subscribephotoalbum({ referenceCode });
    await this.reload('sharedAlbum');
    const album = this.store.sharedAlbums()?.find((each) => each.ID === ID);
    if (album?.status === 'Accepted') return this.store.reload();
    this.isDone(reply);
    if (!album) await this.open({ kind: 'sharedAlbums' });
  }

  /** Shows and stores the photos of the open album in another order. */
  order(photos: readonly PhotoRecord[]): void {
    const { kind, id = '' } = this.store.view();
    if (kind !== 'album' && kind !== 'sharedAlbum') return;
    this.store.order(photos);
    const request = { type: typeOf(kind), photoAlbumId: id, imageId: photos.map(({ ID }) => ID).join(',') } as const;
    this.ordering = this.ordering.then(async () => {
      if (!this.isDone(await this.shop.sequenceAlbumPhotos(request)) && this.store.view().id === id)
        await this.store.reload();
    });
  }
}
