import type { PhotoRecord } from '#web/document/photo-record';

type LostPhoto = Pick<PhotoRecord, 'Image' | 'albumCode' | 'imageName'>;

const storageKey = 'lostPhotos';

const read = (): readonly LostPhoto[] => JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as LostPhoto[];
const write = (photos: readonly LostPhoto[]): void => sessionStorage.setItem(storageKey, JSON.stringify(photos));

/**
 * Notes what is still on its way when the page is loaded anew: its files are gone then. Phones end a page in the background
 * without a word, so that it is noted as soon as nobody sees the page.
 */
export function noteLostPhotos(underway: () => Iterable<PhotoRecord>): void {
  let noted = new Set<string>();
  const note = () => {
    const photos = [...underway()].map(({ Image, albumCode, imageName }) => ({ Image, albumCode, imageName }));
    if (photos.length || noted.size) write([...read().filter(({ Image }) => !noted.has(Image)), ...photos]);
    noted = new Set(photos.map(({ Image }) => Image));
  };
  addEventListener('pagehide', note);
  document.addEventListener('visibilitychange', () => document.hidden && note());
}

/** Photos that never arrived in an album since it was last asked for, unless the shop has got them after all. */
export function takeLostPhotos(albumCode: string, isThere: (image: string) => boolean): readonly LostPhoto[] {
  const all = read();
  write(all.filter((photo) => photo.albumCode !== albumCode));
  return all.filter((photo) => photo.albumCode === albumCode && !isThere(photo.Image));
}
