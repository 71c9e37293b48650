import type { PhotoRecord } from '#web/document/photo-record';

type LostPhoto = Pick<PhotoRecord, 'Image' | 'albumCode' | 'imageName'>;

const storageKey = 'lostPhotos';

const read = (): readonly LostPhoto[] => JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as LostPhoto[];

/** Notes what is still on its way when the page is loaded anew: its files are gone then. */
export function noteLostPhotos(underway: () => Iterable<PhotoRecord>): void {
  addEventListener('pagehide', () => {
    const news = [...underway()].map(({ Image, albumCode, imageName }) => ({ Image, albumCode, imageName }));
    if (news.length) sessionStorage.setItem(storageKey, JSON.stringify([...read(), ...news]));
  });
}

/** Photos that never arrived in an album since it was last asked for, unless the shop has got them after all. */
export function takeLostPhotos(albumCode: string, isThere: (image: string) => boolean): readonly LostPhoto[] {
  const all = read();
  sessionStorage.setItem(storageKey, JSON.stringify(all.filter((photo) => photo.albumCode !== albumCode)));
  return all.filter((photo) => photo.albumCode === albumCode && !isThere(photo.Image));
}
