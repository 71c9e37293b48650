/*
 * Carries out what the customer does with selected photos: it narrows them to those allowed, asks
 * where needed, sends the request and then updates the view, the photos set aside and the album
 * lists. Requests for lists of photos mostly go through `send`, which returns the photos that
 * succeeded, and later steps work with these alone. Marking and rotating show their result first
 * and restore the earlier photos on failure. The shop knows photos by `ID`, while the view removes
 * them by `Image`.
 */
import { computed, inject, Injectable, signal } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import type { Reply } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { shortList } from '#web/core/language/short-list';
import { Toasts } from '#web/core/toasts';
import type { PhotoRecord } from '#web/document/photo-record';
import { KeptPhotos } from '../kept-photos';
import { LibraryStore } from '../library/library-store';
import { isSureAboutPhotos } from '../sure-about-photos';
import { type AlbumKind, AlbumTasks, typeOf } from './album-tasks';
import { chooseAlbum } from './dialogs/choose-album';
import { askForName } from './dialogs/library-name-dialog';
import { LibrarySpace } from './library-space';
import { ownAmong } from './own-photos';
import { sendPhotos } from './send-photos';

const LONGEST_NAME = 50;

const idsOf = (photos: readonly PhotoRecord[]): string => photos.map(({ ID }) => ID).join(',');

/** Everything the customer can do with photos of the library. The view changes once the shop has confirmed. */
@Injectable()
export class PhotoTasks {
  private readonly shop = inject(DataService);
  private readonly store = inject(LibraryStore);
  private readonly kept = inject(KeptPhotos);
  private readonly albums = inject(AlbumTasks);
  private readonly space = inject(LibrarySpace);
  private readonly customer = inject(UserSessionService);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  /**
   * The user is read at each call, so a login in between counts. Without a user, all photos pass
   * as own.
   */
  private own = (photos: readonly PhotoRecord[]) => ownAmong(photos, { userId: this.customer.user()?.userId });

  /** Sends a request for photos, and names those that the shop no longer has. Returns the others. */
  private async send(
    photos: readonly PhotoRecord[],
    request: (imageId: string) => Promise<Reply>,
  ): Promise<readonly PhotoRecord[]> {
    // The callback may get only some of the photos, so the ids are joined for each request anew.
    const { done, gone, problem } = await sendPhotos(photos, (some) => request(idsOf(some)));
    const names = shortList(gone.map(({ imageName }) => imageName));
    if (names) this.toasts.info('web.myphotos_no_longer_there', { d: names });
    if (problem) this.albums.isDone(problem);
    return done;
  }

  /** Adds photos to an album that the customer chooses or creates. `preset` is chosen at first. */
  async addToAlbum(photos: readonly PhotoRecord[], kind: AlbumKind, preset?: string): Promise<void> {
    const own = this.own(photos);
    // The list may not have been loaded yet; an empty one is fetched before the dialog opens.
    if (!this.albums.albums(kind).length) await this.albums.reload(kind);
    const id = await chooseAlbum(this.modals, {
      kind,
      preset,
      count: own.length,
      // Passed as a function, so the dialog can read the list again after an album was created.
      albums: () => this.albums.albums(kind),
      create: () => this.albums.create(kind),
    });
    // If the dialog is closed without a choice or nothing was added, the photos stay ticked for
    // another try.
    if (id && (await this.putInto(id, kind, own))) this.store.untickAll();
  }

  private readonly lastFilled = signal('');
  /** The album to which photos were added last, unless it is gone or open. Further photos often go there, too. */
  readonly lastAlbum = computed(() =>
    this.albums.albums('album').find(({ ID }) => ID === this.lastFilled() && ID !== this.store.album()?.ID),
  );

  async addAgain(photos: readonly PhotoRecord[]): Promise<void> {
    if (await this.putInto(this.lastFilled(), 'album', this.own(photos))) this.store.untickAll();
  }

  /**
   * Returns whether at least one photo was added. Callers pass own photos, as nothing is filtered
   * here.
   */
  async putInto(id: string, kind: AlbumKind, photos: readonly PhotoRecord[]): Promise<boolean> {
    const done = await this.send(photos, (imageId) =>
      this.shop.addphotostophotoalbum({ photoAlbumId: id, imageId, type: typeOf(kind) }),
    );
    if (!done.length) return false;
    if (kind === 'album') this.lastFilled.set(id);
    // Must come before the name is looked up, so that the message uses the current list.
    await this.albums.reload(kind);
    const name = this.albums.albums(kind).find(({ ID }) => ID === id)?.albumName ?? '';
    const text = kind === 'album' ? 'web.myphotos_toaster_added_to_album' : 'web.myphotos_toaster_added_to_shared';
    this.toasts.success(text, { d: done.length, e: name });
    const { kind: shown, id: shownId } = this.store.view();
    // Only the album being shown needs its photos loaded again.
    if (shown === kind && shownId === id) await this.store.reload();
    return true;
  }

  /** Marks or unmarks favourites. The heart changes at once, and changes back if the shop refuses. */
  async setFavourite(photos: readonly PhotoRecord[], isFavourite: boolean): Promise<void> {
    // A missing mark counts as false. Photos already in the wanted state are left out, so they are
    // neither sent nor counted in the message.
    const changing = this.own(photos).filter((photo) => !!photo.isFavourite !== isFavourite);
    if (!changing.length) return;
    this.show(changing.map((photo) => ({ ...photo, isFavourite })));
    const action = isFavourite ? 'mark' : 'unmark';
    const done = await this.send(changing, (imageId) => this.shop.setFavorite({ imageId, action }));
    // `changing` still holds the photos as they were. If one of three is refused, that one gets
    // its old heart back. The comparison is by object, so `send` has to return the very objects it
    // was given.
    this.show(changing.filter((photo) => !done.includes(photo)));
    // For a single photo the changed heart is answer enough.
    if (done.length > 1) {
      const text = isFavourite
        ? 'web.myphotos_toaster_added_to_favorite'
        : 'web.myphotos_toaster_removed_from_favorite';
      this.toasts.success(text, { d: done.length });
    }
    // Unmarked photos no longer belong in the view of favourites.
    if (!isFavourite && this.store.view().kind === 'favourites') this.store.remove(imagesOf(done));
  }

  async rotate(photos: readonly PhotoRecord[]): Promise<void> {
    // Adds a quarter turn and wraps around: 270 + 90 = 360 becomes 0.
    const turned = photos.map((photo) => ({
      ...photo,
      rotation: ((photo.rotation + 90) % 360) as PhotoRecord['rotation'],
    }));
    this.show(turned);
    // `angle` is the rotation after the turn, whereas `rotationAngle` in the request is the turn
    // itself.
    const selectedPhotos = turned.map(({ ID, albumCode, rotation }) => ({ ID, Album: albumCode, angle: rotation }));
    if (!this.albums.isDone(await this.shop.rotateBulkImages({ rotationAngle: 90, selectedPhotos })))
      return this.show(photos);
    const ids = new Set(photos.map(({ ID }) => ID));
    // An album whose cover photo was rotated shows it rotated, too.
    if (this.albums.albums('album').some((album) => 'thumbId' in album && ids.has(album.thumbId)))
      void this.albums.reload('album');
  }

  async rename(photo: PhotoRecord): Promise<void> {
    const { Image, albumCode } = photo;
    let imageName = photo.imageName;
    const isNamed = await askForName(this.modals, {
      title: 'web.myphotos_image_rename_pop_up_title',
      label: 'web.myphotos_enter_image_rename_placeholder',
      ok: 'web.myphotos_image_rename_pop_up_ok_cta',
      name: imageName,
      longest: LONGEST_NAME,
      // Remembers the name last sent, because the dialog reports only whether saving worked. After
      // a failed attempt, a second name replaces the first.
      save: (name) => this.shop.updateImageName({ albumCode, Image, imageName: (imageName = name) }),
    });
    if (isNamed) this.show([{ ...photo, imageName }]);
  }

  async setCover({ ID: thumbId }: PhotoRecord): Promise<void> {
    const album = this.store.album();
    if (!album) return;
    const { ID: id, albumName } = album;
    // Only shared albums have the field `Owner`, which decides between the two requests and the
    // list to reload.
    const isShared = 'Owner' in album;
    const reply = await (isShared
      ? this.shop.addupdateSharedalbum({ id, albumName, thumbId })
      : this.shop.setmyPhotoAlbum({ id, albumName, thumbId }));
    if (this.albums.isDone(reply)) await this.albums.reload(isShared ? 'sharedAlbum' : 'album');
  }

  /** Removes photos from the album. The album's owner can remove any photo, everybody else only their own. */
  async takeOut(photos: readonly PhotoRecord[]): Promise<void> {
    const album = this.store.album();
    if (!album) return;
    const kind = 'Owner' in album ? 'sharedAlbum' : 'album';
    // In someone else's shared album the selection shrinks to the customer's own photos, and the
    // question then names that smaller number.
    const mine = 'Owner' in album && album.Owner === 'No' ? this.own(photos) : photos;
    if (
      !(await isSureAboutPhotos(this.ask, 'web.myphotos_remove_photos', mine.length, 'web.myphotos_contextual_remove'))
    )
      return;
    const type = typeOf(kind);
    const done = await this.send(mine, (imageId) => this.shop.removePhotos({ type, photoAlbumId: album.ID, imageId }));
    if (!done.length) return;
    this.store.remove(imagesOf(done));
    await this.albums.reload(kind);
  }

  async drop(photos: readonly PhotoRecord[]): Promise<void> {
    if (await this.kept.giveUp(photos)) this.store.untickAll();
  }

  /** Deletes photos. Those of others stay in their album. */
  async delete(photos: readonly PhotoRecord[]): Promise<void> {
    const own = this.own(photos);
    if (
      !(await isSureAboutPhotos(this.ask, 'web.myphotos_delete_photos', own.length, 'web.myphotos_contextual_delete'))
    )
      return;
    // The type `library` without an album deletes the photo itself, while `takeOut` names the
    // album it is removed from.
    const done = await this.send(own, (imageId) => this.shop.removePhotos({ type: 'library', imageId }));
    if (!done.length) return;
    this.store.remove(imagesOf(done));
    // Deleted photos must not remain among those set aside.
    this.kept.drop(done);
    void this.space.ask();
    // The photos may have been in albums of either kind, so both lists are refreshed, without
    // waiting for them.
    void this.albums.reload('album');
    void this.albums.reload('sharedAlbum');
  }

  /**
   * A photo can be in the view and among those set aside at once, so both copies are replaced to
   * keep them alike.
   */
  private show(photos: readonly PhotoRecord[]): void {
    this.store.replace(photos);
    this.kept.replace(photos);
  }
}

/**
 * Defined below the class, which works because the methods run only after the module has loaded.
 */
const imagesOf = (photos: readonly PhotoRecord[]): ReadonlySet<string> => new Set(photos.map(({ Image }) => Image));
