import type { Area, Shop } from '../area';
import { isRecord, Refusal } from '../fields';
import { keepPhotos } from '../photos/project-photos';
import { albumCodeOf, existingProject, storedProject } from './access';
import { customerFolders } from './folders';

/** Writes the file that lists a project's photos. */
export async function writePhotoList(shop: Shop, albumCode: string): Promise<void> {
  const names = (storedProject(shop, albumCode)?.photos ?? '').split(',').filter(Boolean);
  const list = { images: Object.fromEntries(names.map((name) => [name, {}])), imagesSequence: names };
  await shop.files.write(photoListFile(albumCode), JSON.stringify(list));
}

const photoListFile = (albumCode: string) => `${customerFolders.photoLists}/${albumCode}/projectimages.json`;

export const photoLists: Area = {
  /** Sets the photos of a project that has no pages yet. */
  'album/setprojectimage': {
    token: 'user',
    async handle({ data, user }, shop) {
      const albumCode = albumCodeOf(data);
      const text = data.text('albumImageJson');
      const { images } = readList(text);
      const { id, userId } = existingProject(shop, user, albumCode, 'allowEdit');
      shop.database.update('projects', id, { photos: keepPhotos(shop, user, userId, Object.keys(images).join(',')) });
      await shop.files.write(photoListFile(albumCode), text);
      return {};
    },
  },
};

function readList(text: string): { images: Record<string, unknown> } {
  try {
    const list: unknown = JSON.parse(text);
    if (isRecord(list) && isRecord(list.images)) return { images: list.images };
  } catch {
    // Invalid JSON is refused below, like any other text that isn't a list.
  }
  throw new Refusal('"albumImageJson" is not a list of photos.');
}
