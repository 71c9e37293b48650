import { linkSync, mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Locator } from 'playwright';
import type { Program } from '../e2e/harness';

const aDay = 20;

/**
 * Adds copies of the demo customer's photos under new names, twenty per day. Puts the first `inAlbum` of them into an
 * album.
 */
export function fillLibrary({ shop }: Program, email: string, count: number, inAlbum = 0): void {
  const { database, files } = shop;
  const { id } = database.get<{ id: number }>('select id from users where email = ?', email)!;
  const albums = join(files.folder, 'el-normal');
  const [album] = readdirSync(albums) as [string];
  const pictures = readdirSync(join(albums, album)).slice(0, 12);
  mkdirSync(join(albums, 'bench'));
  database.transaction(() => {
    const albumId = inAlbum && database.insert('photoAlbums', { userId: id, albumName: 'Bench' });
    for (let index = 0; index < count; index++) {
      const image = `PHOTO_${index}.jpg`;
      linkSync(join(albums, album, pictures[index % pictures.length]!), join(albums, 'bench', image));
      const day = new Date(Date.UTC(2026, 0, 1) - Math.floor(index / aDay) * 86_400_000).toISOString().slice(0, 10);
      const time = `${day} 12:00:00`;
      const photo = { userId: id, album: 'bench', image, imageName: `IMG_${index}.jpg`, imageType: 'PHOTO' };
      const photoId = database.insert('photos', {
        ...photo,
        width: 1600,
        height: 1200,
        taken: time,
        imported: time,
        added: `${day}T12`,
      });
      if (index < inAlbum) database.insert('albumPhotos', { albumId, photoId, place: index });
    }
  });
}

/**
 * Returns the duration of the longest frame while a list scrolls by `step` pixels per frame. Always starts at the top.
 */
export const longestFrame = (list: Locator, step = 15): Promise<number> =>
  list.evaluate(async (moved, top) => {
    moved.scrollTo({ top: 0, behavior: 'instant' });
    await new Promise((resolve) => setTimeout(resolve, 500));
    let longest = 0;
    let last = performance.now();
    for (let frame = 0; frame < 90; frame++) {
      moved.scrollBy({ top, behavior: 'instant' });
      await new Promise(requestAnimationFrame);
      const now = performance.now();
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  }, step);
