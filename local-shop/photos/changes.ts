import type { Area, Shop, User } from '../area';
import { daysBefore, timeText } from '../dates';
import { isRecord, Refusal, yes } from '../fields';
import { customerFolders } from '../projects/folders';
import { message } from '../store/texts';
import { openAlbum } from './albums';
import { ownPhotos } from './own-photos';
import type { StoredPhoto } from './tables';

export const photoChanges: Area = {
  /** With the type "library", deletes photos. The other types only remove photos from an album. */
  'album/removephotos': {
    token: 'user',
    isOnce: true,
    async handle({ data, user, language }, shop) {
      const type = data.word('type', ['library', 'photoalbum', 'sharedphotoalbum']);
      const ids = data.codes('imageId');
      if (type === 'library') await deletePhotos(shop, user, ids);
      else shop.database.transaction(() => removeFromAlbum(shop, user, data.text('photoAlbumId'), ids));
      return { message: message(language, 'photosRemoved') };
    },
  },

  'album/setfavorite': {
    token: 'user',
    handle({ data, user }, shop) {
      const isFavourite = yes(data.word('action', ['mark', 'unmark']) === 'mark');
      for (const { id } of ownPhotos(shop, user, data.codes('imageId')))
        shop.database.run('update photos set isFavourite = ? where id = ?', isFavourite, id);
      return {};
    },
  },

  'album/updateimagename': {
    token: 'user',
    handle({ data, user }, { database }) {
      const key = { album: data.text('albumCode'), image: data.text('Image') };
      const { id } = database.owned<{ id: number }>(user, 'photos', key);
      database.run('update photos set imageName = ? where id = ?', data.filled('imageName').slice(0, 100), id);
      return {};
    },
  },

  'album/rotateimages': {
    token: 'user',
    handle({ data, user }, shop) {
      for (const photo of data.list('selectedPhotos')) turn(shop, user, photo.text('ID'), photo.raw.angle);
      return {};
    },
  },

  /** The only key of the request is the photo's id. */
  'album/updateimages': {
    token: 'user',
    handle({ data, user }, shop) {
      for (const [id, photo] of Object.entries(data.raw))
        if (isRecord(photo)) turn(shop, user, id, photo.rotationAngle);
      return {};
    },
  },
};

function turn(shop: Shop, user: User, id: string, angle: unknown): void {
  const turned = ((Number(angle) % 360) + 360) % 360;
  if (turned % 90 !== 0) throw new Refusal('Photos turn by quarters only.');
  const photo = ownPhotos(shop, user, [id])[0]!;
  shop.database.run('update photos set rotation = ? where id = ?', turned, photo.id);
}

/** Removes photos from an album. Members can remove their own photos, the album's owner can remove any. */
function removeFromAlbum(shop: Shop, user: User, albumId: string, ids: readonly string[]): void {
  const album = openAlbum(shop, user, albumId);
  if (String(album.userId) !== user.id) ownPhotos(shop, user, ids);
  for (const id of ids)
    shop.database.run('delete from albumPhotos where albumId = ? and photoId = ?', album.id, Number(id));
}

/** Days for which a deleted photo can still be restored by a project that was open when it was deleted. */
const daysKept = 30;

/**
 * Deletes photos from the library and its albums. Projects and orders keep their photos. Photos that aren't used there
 * are removed for good after `daysKept` days.
 */
async function deletePhotos(shop: Shop, user: User, ids: readonly string[]): Promise<void> {
  const { database, files, now } = shop;
  const unused = database.transaction(() => {
    const deleted = timeText(now());
    for (const { id } of ownPhotos(shop, user, ids)) {
      database.run('delete from albumPhotos where photoId = ?', id);
      database.update('photos', id, { isDeleted: 1, isFavourite: 'No', deleted });
    }
    const before = timeText(daysBefore(now(), daysKept));
    return database
      .all<StoredPhoto>('select * from photos where deleted < ?', before)
      .filter((photo) => !isShown(shop, photo))
      .filter(({ id, image }) => {
        database.run('delete from photos where id = ?', id);
        return !database.get('select 1 from photos where image = ?', image);
      });
  });
  for (const { album, image } of unused) await files.remove(`${customerFolders.photos}/${album}/${image}`);
}

const isShown = ({ database }: Shop, { id, album, image }: StoredPhoto): boolean =>
  database.get(
    `select 1 from projects where albumCode = ?1 or instr(document, ?2)
     or instr(',' || photos || ',', ',' || ?2 || ',') or instr(',' || photos || ',', ',' || ?3 || ',')
     union select 1 from orderLines where instr(document, ?2) limit 1`,
    ...[album, image, String(id)],
  ) !== undefined;
