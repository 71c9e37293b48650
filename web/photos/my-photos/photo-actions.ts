/*
 * Holds one table of photo actions, each with its look, its key, a condition and the call that
 * carries it out. `actionsFor` filters the table by the selected photos and the place they are
 * shown in, and keeps the table's order. The conditions decide only what is offered; the work is
 * done by `PhotoTasks`, which for several actions narrows a mixed selection to the customer's own
 * photos.
 */
import type { PhotoRecord } from '#web/document/photo-record';
import type { LibraryView } from '../library/library-store';
import { ownAmong } from './own-photos';
import type { PhotoTasks } from './photo-tasks';

/** The view in which an action is applied to photos. */
export interface PhotosPlace {
  readonly kind: LibraryView['kind'];
  /** The open album belongs to the customer. */
  readonly isOwner: boolean;
  /**
   * If absent, `ownAmong` counts every photo as the customer's own.
   */
  readonly userId?: string;
}

export interface PhotoAction {
  readonly id: string;
  readonly icon: string;
  readonly text: string;
  /** Shorter text for the bar, if `text` is too long. */
  readonly short?: string;
  /** Keyboard key that triggers the action. */
  readonly key?: string;
  /**
   * Gets at least one photo, as `actionsFor` answers an empty selection itself.
   */
  readonly applies: (photos: readonly PhotoRecord[], place: PhotosPlace) => boolean;
  readonly run: (tasks: PhotoTasks, photos: readonly PhotoRecord[]) => Promise<void>;
}

const isLibrary = ({ kind }: PhotosPlace): boolean => ['taken', 'imported', 'favourites'].includes(kind);
const isAlbum = ({ kind }: PhotosPlace): boolean => kind === 'album' || kind === 'sharedAlbum';
/**
 * One own photo in a mixed selection is enough, so the task that runs must leave out the others.
 */
const hasOwn = (photos: readonly PhotoRecord[], place: PhotosPlace): boolean => ownAmong(photos, place).length > 0;
/**
 * A selection with even one unmarked photo counts as not favourite, so marking is offered and
 * unmarking is not.
 */
const areFavourites = (photos: readonly PhotoRecord[]): boolean => photos.every(({ isFavourite }) => isFavourite);
const mayMark = (photos: readonly PhotoRecord[], place: PhotosPlace): boolean =>
  place.kind !== 'sharedAlbum' && hasOwn(photos, place);

/** All that can be done with photos of the library, in the order of bars and menus. */
const photoActions: readonly PhotoAction[] = [
  {
    id: 'album',
    icon: 'album',
    text: 'web.myphotos_contextual_toalbum',
    applies: hasOwn,
    run: (tasks, photos) => tasks.addToAlbum(photos, 'album'),
  },
  {
    id: 'share',
    icon: 'users-plus',
    text: 'web.myphotos_contextual_share',
    applies: mayMark,
    run: (tasks, photos) => tasks.addToAlbum(photos, 'sharedAlbum'),
  },
  {
    id: 'favourite',
    icon: 'heart',
    text: 'web.myphotos_contextual_favorite',
    key: 'f',
    // This condition and that of `no-favourite` exclude each other, which lets both use the same
    // key.
    applies: (photos, place) => mayMark(photos, place) && !areFavourites(photos),
    run: (tasks, photos) => tasks.setFavourite(photos, true),
  },
  {
    id: 'no-favourite',
    icon: 'heart-off',
    text: 'web.myphotos_contextual_notfavorite',
    key: 'f',
    applies: (photos, place) => mayMark(photos, place) && areFavourites(photos),
    run: (tasks, photos) => tasks.setFavourite(photos, false),
  },
  {
    id: 'rotate',
    icon: 'rotate-clockwise',
    text: 'web.myphotos_bottom_menu_sec_rotate_selected_photos_title',
    // Every photo must be the customer's own, because `PhotoTasks.rotate` turns all it is given
    // without filtering.
    applies: (photos, place) => place.kind !== 'project' && ownAmong(photos, place).length === photos.length,
    run: (tasks, photos) => tasks.rotate(photos),
  },
  {
    id: 'rename',
    icon: 'pencil',
    text: 'web.myphotos_photo_edit_name_tooltip',
    key: 'F2',
    // The limit to one photo also guarantees that `run` finds a first element.
    applies: (photos, place) => photos.length === 1 && place.kind !== 'project' && hasOwn(photos, place),
    run: (tasks, [photo]) => tasks.rename(photo!),
  },
  {
    id: 'cover',
    icon: 'photo-star',
    text: 'web.myphotos_contextual_setalbumthumb',
    applies: (photos, place) => photos.length === 1 && isAlbum(place) && place.isOwner,
    run: (tasks, [photo]) => tasks.setCover(photo!),
  },
  {
    id: 'take-out',
    icon: 'photo-minus',
    text: 'web.myphotos_contextual_removeFromSharedAlbum',
    short: 'web.myphotos_contextual_remove',
    key: 'Delete',
    // The album's owner may take out any photo, others need at least one of their own in the
    // selection. For own photos in an album, `delete` applies as well and has the same key, but
    // comes later in the table.
    applies: (photos, place) => isAlbum(place) && (place.isOwner || hasOwn(photos, place)),
    run: (tasks, photos) => tasks.takeOut(photos),
  },
  {
    id: 'drop',
    icon: 'bookmark-off',
    text: 'web.myphotos_clear_from_selected_title',
    key: 'Delete',
    applies: (_, { kind }) => kind === 'selected',
    run: (tasks, photos) => tasks.drop(photos),
  },
  {
    id: 'delete',
    icon: 'trash',
    text: 'web.myphotos_contextual_delete',
    key: 'Delete',
    applies: (photos, place) => isLibrary(place) || (isAlbum(place) && hasOwn(photos, place)),
    run: (tasks, photos) => tasks.delete(photos),
  },
];

/**
 * Without the check for an empty list, `delete` would be offered in the library with nothing
 * selected, since its condition there looks only at the place.
 */
export const actionsFor = (photos: readonly PhotoRecord[], place: PhotosPlace): readonly PhotoAction[] =>
  photos.length ? photoActions.filter(({ applies }) => applies(photos, place)) : [];
