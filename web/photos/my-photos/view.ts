import type { LibraryView } from '../library/library-store';

/** What stands in the address of the page, so that going back and loading it anew find the same. */
export interface PhotosAddress {
  readonly view?: string;
  readonly id?: string;
  /** Stored name of the photo that fills the window, and the day in whose list it stands. */
  readonly photo?: string;
  readonly day?: string;
  /** Links of the shop begin an upload with it. */
  readonly action?: string;
}

const ofCollections = ['album', 'sharedAlbum', 'project'] as const;
const others = ['upload', 'selected', 'taken', 'imported', 'favourites', 'albums', 'sharedAlbums', 'projects'] as const;

const isOneOf = <Name extends string>(names: readonly Name[], name?: string): name is Name =>
  (names as readonly (string | undefined)[]).includes(name);

/** The list that an address names. What it doesn't name well shows what was uploaded last. */
export function readView({ view, id, action }: PhotosAddress): LibraryView {
  if (isOneOf(ofCollections, view) && id) return { kind: view, id };
  if (isOneOf(others, view)) return { kind: view };
  return { kind: action === 'upload' || action === 'upload-window' ? 'upload' : 'imported' };
}

/** The query of an address that shows a list, and maybe one of its photos. */
export const queryOf = ({ kind, id }: LibraryView, photo?: string, day?: string): PhotosAddress => ({
  view: kind,
  id,
  photo,
  day,
});

/** The list above: albums for an album. */
export function viewAbove({ kind }: LibraryView): LibraryView | undefined {
  const above = { album: 'albums', sharedAlbum: 'sharedAlbums', project: 'projects', selected: 'imported' } as const;
  return kind in above ? { kind: above[kind as keyof typeof above] } : undefined;
}
