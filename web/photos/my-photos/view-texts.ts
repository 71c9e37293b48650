/*
 * Maps each kind of view to the text keys for its heading, its empty state and its groups. The
 * `Record` type makes the compiler demand an entry for every kind, so a new view can't be
 * forgotten here.
 */
import type { LibraryView } from '../library/library-store';

/**
 * Every field is optional, so code that reads an entry has to cope with a missing text.
 */
interface ViewTexts {
  /** Albums and projects have their names as headings instead. */
  readonly heading?: string;
  /**
   * Shown if the view has nothing to list. The upload view and both timelines have none.
   */
  readonly empty?: string;
  /** Read out before the day of a group. */
  readonly before?: string;
}

/** Texts for each view of the page. */
export const viewTexts: Readonly<Record<LibraryView['kind'], ViewTexts>> = {
  upload: { heading: 'web.myphotos_click_to_upload' },
  selected: { empty: 'web.myphotos_none_selected' },
  taken: { heading: 'web.myphotos_lp_photos_sort_by_date', before: 'web.myphotos_by_photo_taken_on' },
  imported: { heading: 'web.myphotos_lp_photos_sort_by_import', before: 'web.myphotos_by_import_Imported_on' },
  favourites: { heading: 'web.myphotos_favorite_heading', empty: 'web.myphotos_no_favourites' },
  albums: { heading: 'web.myphotos_my_albums_heading', empty: 'web.myphotos_no_albums_found_text' },
  album: { empty: 'web.myphotos_album_no_images_found_text' },
  sharedAlbums: {
    heading: 'web.myphotos_lp_albums_shared_albums_title',
    empty: 'web.myphotos_no_shared_albums_found',
  },
  sharedAlbum: { empty: 'web.myphotos_album_no_images_found_text' },
  projects: { heading: 'web.myphotos_lp_project_photos', empty: 'web.myphotos_no_projects' },
  project: { empty: 'web.myphotos_album_no_images_found_text' },
};
