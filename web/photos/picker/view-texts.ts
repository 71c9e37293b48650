/*
 * Gives the photo picker its wording for each kind of view, as translation keys rather than
 * finished text. The picker looks up an entry by the kind of the view being shown, so its texts
 * change together with the view. Because the table is a `Record` over the kinds, a new kind in
 * `LibraryView` doesn't compile until it gets an entry here or is excluded.
 */
import type { LibraryView } from '../library/library-store';

interface ViewTexts {
  readonly heading: string;
  /**
   * Missing for `upload` and `selected`, so code that reads it must cope with undefined.
   */
  readonly loading?: string;
  /**
   * Only `upload` goes without this one.
   */
  readonly empty?: string;
  /** Shown before the day of a group. */
  readonly before?: string;
}

/**
 * Puts the shared prefix before a key: `upload_heading` becomes `my_photos.upload_heading`.
 */
const text = (key: string) => `my_photos.${key}`;

/** The picker is opened from a project, so it doesn't list projects. */
type PickerView = Exclude<LibraryView['kind'], 'projects' | 'project'>;

/** Texts for each view of the photo picker. */
export const viewTexts: Readonly<Record<PickerView, ViewTexts>> = {
  upload: { heading: text('upload_heading') },
  selected: { heading: text('show_projects_photos'), empty: text('myphotos_by_import_no_images_found_text') },
  taken: {
    heading: text('myphotos_by_date_heading'),
    loading: text('myphotos_by_date_loading_text'),
    empty: text('myphotos_by_date_no_images_found_text'),
    before: text('myphotos_photo_taken_on'),
  },
  imported: {
    heading: text('myphotos_by_import_heading'),
    loading: text('myphotos_by_import_loading_text'),
    empty: text('myphotos_by_import_no_images_found_text'),
    before: text('myphotos_by_import_Imported_on'),
  },
  favourites: {
    heading: text('myphotos_by_favourite_heading'),
    loading: text('myphotos_favorite_loading_text'),
    empty: text('myphotos_favorite_no_images_found_text'),
  },
  albums: {
    heading: text('myphotos_by_album_list_heading'),
    loading: text('myphotos_by_album_list_loading_text'),
    empty: text('myphotos_no_albums_found_text'),
  },
  sharedAlbums: {
    heading: text('myphotos_by_shared_album_list_heading'),
    loading: text('myphotos_shared_album_list_loading_text'),
    empty: text('myphotos_no_shared_albums_found_text'),
  },
  album: {
    heading: text('myphotos_by_album_detail_heading'),
    loading: text('myphotos_album_loading_text'),
    empty: text('myphotos_no_album_images_text'),
  },
  sharedAlbum: {
    heading: text('myphotos_by_shared_album_detail_heading'),
    loading: text('myphotos_by_shared_album_detail_loading_text'),
    empty: text('myphotos_shared_album_no_images_found_text'),
  },
};
