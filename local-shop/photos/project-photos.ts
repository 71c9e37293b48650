import type { Shop, User } from '../area';
import type { StoredProject } from '../projects/tables';
import type { StoredPhoto } from './tables';

/**
 * The photos that a project lists or that were uploaded to it. All of them belong to the project's owner, who gets
 * copies of the photos that other people add.
 */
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
 * Gives a customer copies of these photo records, which are hidden in the customer's library. A project or order thus
 * keeps its photos, even if the person who added them deletes them or stops sharing them.
 */
export function copyPhotosTo({ database }: Shop, userId: number | string, photos: readonly StoredPhoto[]): void {
  const columns = 'album, image, imageName, imageType, width, height, rotation, taken, imported, added, exif';
  const give = `insert or ignore into photos (userId, isDeleted, ${columns}) select ?, 1, ${columns} from photos where id = ?`;
  for (const photo of photos) if (String(photo.userId) !== String(userId)) database.run(give, userId, photo.id);
}

/**
 * Returns the stored names of the photos with which a customer saves a project, and gives copies to the project's
 * owner. Photos that are still being uploaded are listed as well. Ids of photos that the customer can't access are left
 * out, as they may belong to a stranger.
 */
export function keepPhotos(shop: Shop, user: User, ownerId: number | string, listed: string): string {
  const names = listed.split(',').filter(Boolean);
  const found = photosNamed(shop, user, names);
  copyPhotosTo(shop, ownerId, [...found.values()]);
  return names.flatMap((name) => found.get(name)?.image ?? (/^\d+$/.test(name) ? [] : name)).join(',');
}

/**
 * Finds photos by id or stored name, among the customer's own photos and those in albums and projects that are shared
 * with the customer.
 */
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
    // The owner of a copied project has their own records of the same files. The customer's own record takes
    // precedence.
    if (isOwn || !byName.has(photo.image)) byName.set(photo.image, photo);
  }
  return byName;
}

/**
 * Ids of the photos in all shared albums that the customer owns or has joined, and in all projects that are shared with
 * the customer.
 */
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
