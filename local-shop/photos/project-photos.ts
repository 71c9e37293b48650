import type { Shop } from '../area';
import type { StoredProject } from '../projects/tables';
import type { StoredPhoto } from './tables';

/** Numbers of the photos in shared albums that a customer has made or accepted; `user` stands for the customer's number. */
export const photosSharedWith = (user: string): string =>
  `select photoId from albumPhotos join photoAlbums on photoAlbums.id = albumId
   where isShared = 1 and (photoAlbums.userId = ${user}
   or albumId in (select sharedId from invitations where kind = 'album' and invitations.userId = ${user}))`;

/**
 * The photos that a project lists or that were uploaded into it, as far as they belong to its owner or to somebody it is
 * shared with, or lie in an album that is shared with its owner: a list alone gives no right to other people's photos.
 */
export const photosInProject = ({ database }: Shop, project: StoredProject): StoredPhoto[] =>
  database.all<StoredPhoto>(
    `select * from photos where imageType = 'PHOTO'
     and (album = ?1 or id in (select cast(value as integer) from json_each(?2)) or image in (select value from json_each(?2)))
     and (userId = ?3 or userId in (select userId from invitations where kind = 'project' and sharedId = ?4)
     or (id in (${photosSharedWith('?3')})
         and not exists (select 1 from photos own where own.userId = ?3 and own.image = photos.image)))
     order by taken, id`,
    project.albumCode,
    JSON.stringify(project.photos.split(',').filter(Boolean)),
    project.userId,
    project.id,
  );
