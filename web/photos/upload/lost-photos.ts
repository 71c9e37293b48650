import type { PhotoRecord } from '#web/document/photo-record';

type LostPhoto = Pick<PhotoRecord, 'Image' | 'albumCode' | 'imageName'>;

const storageKey = 'lostPhotos';

const read = (): readonly LostPhoto[] => JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as LostPhoto[];
const write = (photos: readonly LostPhoto[]): void => sessionStorage.setItem(storageKey, JSON.stringify(photos));

/**
 * Records the photos that are still being uploaded when the page is reloaded, because their files are lost then. Phones
 * close pages in the background without notice, so photos are also recorded as soon as the page is hidden.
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

/**
 * Returns the photos whose upload to an album was cut off since the last call, except those that the shop has received
 * after all.
 */
export function takeLostPhotos(albumCode: string, isThere: (image: string) => boolean): readonly LostPhoto[] {
  const all = read();
  write(all.filter((photo) => photo.albumCode !== albumCode));
  return all.filter((photo) => photo.albumCode === albumCode && !isThere(photo.Image));
}
