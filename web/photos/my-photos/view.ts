import type { LibraryView } from '../library/library-store';

/** Query parameters of the page, so that "back" and a reload restore the view. */
export interface PhotosAddress {
  readonly view?: string;
  readonly id?: string;
  /** Stored name of the photo that fills the window, and the day of the list it belongs to. */
  readonly photo?: string;
  readonly day?: string;
  /** Set in links of the shop that start an upload. */
  readonly action?: string;
}

const ofCollections = ['album', 'sharedAlbum', 'project'] as const;
const others = ['upload', 'selected', 'taken', 'imported', 'favourites', 'albums', 'sharedAlbums', 'projects'] as const;

const isOneOf = <Name extends string>(names: readonly Name[], name?: string): name is Name =>
  (names as readonly (string | undefined)[]).includes(name);

/** Returns the view that an address names. Unknown views show the last uploaded photos. */
export function readView({ view, id, action }: PhotosAddress): LibraryView {
  if (isOneOf(ofCollections, view) && id) return { kind: view, id };
  if (isOneOf(others, view)) return { kind: view };
  return { kind: action === 'upload' || action === 'upload-window' ? 'upload' : 'imported' };
}

/** Returns the query parameters for a view, and optionally for one of its photos. */
export const queryOf = ({ kind, id }: LibraryView, photo?: string, day?: string): PhotosAddress => ({
  view: kind,
  id,
  photo,
  day,
});

/** Returns the parent view, such as the albums for an album. */
export function viewAbove({ kind }: LibraryView): LibraryView | undefined {
  const above = { album: 'albums', sharedAlbum: 'sharedAlbums', project: 'projects', selected: 'imported' } as const;
  return kind in above ? { kind: above[kind as keyof typeof above] } : undefined;
}
