/*
 * Copies projects and deletes them. A copy gets its own database row, photos, thumbnails and photo
 * list and belongs to the customer who made it, even if the source was shared by somebody else.
 * Deleting only sets a time in the row, so the project's code stays taken. The formats of a print
 * order are separate projects with one main project, which deletion has to keep consistent.
 */
import type { Area, Shop, User } from '../area';
import { timeText } from '../dates';
import { Refusal } from '../fields';
import { copyPhotosTo, photosInProject } from '../photos/project-photos';
import { ownProject } from '../sharing/projects';
import { albumCodeOf, existingProject, openProject } from './access';
import { customerFolders } from './folders';
import { writePhotoList } from './photo-list';
import type { StoredProject } from './tables';

export const copying: Area = {
  'album/copyproject': {
    token: 'user',
    isOnce: true,
    async handle({ data, user }, shop) {
      const albumCode = albumCodeOf(data, 'newAlbum');
      const source = existingProject(shop, user, albumCodeOf(data, 'oldAlbum'), 'allowDuplicate');
      // The check for a free code and the insertion belong together, so that a refusal or failure
      // leaves no partial copy in the database. Files follow once the row exists.
      shop.database.transaction(() => {
        // A taken code is refused either way: `openProject` itself throws if the customer may not
        // see that project.
        if (openProject(shop, user, albumCode, 'see')) throw new Refusal('The copy has the code of another project.');
        const productCode = data.text('productCode', '') || source.productCode;
        copy(shop, user, source, { albumCode, productCode, projectName: data.filled('projectName') });
      });
      // Pictures are stored under the project's code, so the copy needs its own. A missing one is
      // skipped.
      for (const name of ['1', 'frontcover']) {
        const file = (code: string) => `${customerFolders.thumbnails}/${code}/Thumb/${name}.jpg`;
        const picture = await shop.files.read(file(source.albumCode));
        if (picture) await shop.files.write(file(albumCode), picture);
      }
      await writePhotoList(shop, albumCode);
      return { data: { albumCode } };
    },
  },

  'album/deleteproject': {
    token: 'user',
    handle({ data, user }, shop) {
      const { database, now } = shop;
      const project = ownProject(shop, user, data.filled('projectId'));
      database.run('update projects set deleted = ? where id = ?', timeText(now()), project.id);
      const next = data.text('nextProjectId', '');
      if (next) {
        // The first format of a print order was deleted, so the next format becomes the main project and takes over the
        // name.
        const name = data.text('nextProjectNameUpdate', '') || project.projectName;
        const { id } = ownProject(shop, user, next);
        database.run('update projects set isMaster = 1, projectName = ? where id = ?', name, id);
      } else if (data.flag('isMasterDelete', false) || project.isMaster) {
        // Without a successor, the other formats go with the main project. The conditions spare
        // other customers' projects and any format that is a main project itself.
        for (const { AlbumId } of JSON.parse(project.related) as { AlbumId?: string }[])
          database.run(
            'update projects set deleted = ? where albumCode = ? and userId = ? and isMaster = 0',
            ...[timeText(now()), AlbumId ?? '', user.id],
          );
      }
      return {};
    },
  },
};

function copy(
  shop: Shop,
  user: User,
  source: StoredProject,
  changed: Pick<StoredProject, 'albumCode' | 'productCode' | 'projectName'>,
): void {
  const { database, now } = shop;
  const photos = photosInProject(shop, source);
  copyPhotosTo(shop, user.id, photos);
  const time = timeText(now());
  // The order of the spreads matters: the source's values come first, then the requested changes,
  // then what a copy must not inherit, such as the id, the owner and the sharing rights. The photo
  // list is a union without duplicates: "a,b" with the project photos b and c becomes "a,b,c".
  database.insert('projects', {
    ...source,
    ...changed,
    id: null,
    userId: user.id,
    // Photos may have been uploaded to the project without being listed, or be listed while they are still being
    // uploaded.
    photos: [...new Set([...source.photos.split(','), ...photos.map(({ image }) => image)])].filter(Boolean).join(','),
    related: '[]',
    isMaster: 1,
    clientSaveTime: 0,
    allowEdit: 'No',
    allowDuplicate: 'No',
    allowOrder: 'No',
    textMessages: '',
    created: time,
    changed: time,
    deleted: null,
  });
}
