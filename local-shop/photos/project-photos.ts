import type { Shop, User } from '../area';
import type { StoredProject } from '../projects/tables';
import type { StoredPhoto } from './tables';

/** The photos that a project lists or that were uploaded into it. All are its owner's: `handPhotosTo` sees to that. */
export const photosInProject = (
  { database }: Shop,
  { albumCode, photos, userId }: Pick<StoredProject, 'albumCode' | 'photos' | 'userId'>,
): StoredPhoto[] =>
  database.all<StoredPhoto>(
    `select * from photos where imageType = 'PHOTO' and userId = ?3
     and (album = ?1 or id in (select cast(value as integer) from json_each(?2)) or image in (select value from json_each(?2)))
     order by taken, id`,
    ...[albumCode, JSON.stringify(photos.split(',').filter(Boolean)), userId],
  );

/**
 * Gives a customer records of their own of these photos, which their library doesn't show: what a project or an order was
 * once given stays with it, whoever brought it, and whatever they delete or no longer share.
 */
export function handPhotosTo({ database }: Shop, userId: number | string, photos: readonly StoredPhoto[]): void {
  const columns = 'album, image, imageName, imageType, width, height, rotation, taken, imported, added, exif';
  const give = `insert or ignore into photos (userId, isDeleted, ${columns}) select ?, 1, ${columns} from photos where id = ?`;
  for (const photo of photos) if (String(photo.userId) !== String(userId)) database.run(give, userId, photo.id);
}

/**
 * The list of photos with which a customer saves a project, by stored name: the photos become its owner's. Those that are
 * still on their way are listed already. A number that says nothing to the customer is left out, as it may be a stranger's.
 */
export function keepPhotos(shop: Shop, user: User, ownerId: number | string, listed: string): string {
  const names = listed.split(',').filter(Boolean);
  const found = photosNamed(shop, user, names);
  handPhotosTo(shop, ownerId, [...found.values()]);
  return names.flatMap((name) => found.get(name)?.image ?? (/^\d+$/.test(name) ? [] : name)).join(',');
}

/** Photos by number or stored name: the customer's own, and those of albums and projects that others share with them. */
export function photosNamed(shop: Shop, user: User, names: readonly string[]): ReadonlyMap<string, StoredPhoto> {
  const found = shop.database.all<StoredPhoto>(
    `select * from photos where id in (select cast(value as integer) from json_each(?1))
     or image in (select value from json_each(?1))`,
    JSON.stringify(names),
  );
  const foreign = found.some((photo) => String(photo.userId) !== user.id) ? sharedWith(shop, user) : undefined;
  const byName = new Map<string, StoredPhoto>();
  for (const photo of found) {
    const isOwn = String(photo.userId) === user.id;
    if (!isOwn && !foreign?.has(photo.id)) continue;
    byName.set(String(photo.id), photo);
    // A copied project has its own records of the same files.
    if (isOwn || !byName.has(photo.image)) byName.set(photo.image, photo);
  }
  return byName;
}

/** Numbers of the photos in every album that the customer shares with somebody, and in every project shared with them. */
function sharedWith(shop: Shop, user: User): Set<number> {
  const projects = shop.database.all<StoredProject>(
    `select albumCode, photos, userId from projects where deleted is null
     and id in (select sharedId from invitations where kind = 'project' and userId = ?)`,
    user.id,
  );
  const inAlbums = shop.database.all<{ photoId: number }>(
    `select photoId from albumPhotos join photoAlbums on photoAlbums.id = albumId
     where isShared = 1 and (photoAlbums.userId = ?1
     or albumId in (select sharedId from invitations where kind = 'album' and invitations.userId = ?1))`,
    user.id,
  );
  return new Set([
    ...projects.flatMap((project) => photosInProject(shop, project)).map(({ id }) => id),
    ...inAlbums.map(({ photoId }) => photoId),
  ]);
}
