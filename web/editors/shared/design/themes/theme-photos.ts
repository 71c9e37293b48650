import type { ThemeResource } from '#web/api/records/themes';
import type { ProjectPhotos } from '../../photos/project-photos';
import type { ProjectSession } from '../../project-session';
import type { DesignStore } from '../design-store';

/**
 * Adds the theme's sample photos to the project, for designers to try out the theme. They are uploaded like photos from
 * the computer, so that they are still there when the project is opened again.
 */
export async function bringThemePhotos(
  session: ProjectSession,
  store: DesignStore,
  photos: ProjectPhotos,
): Promise<void> {
  const { albumCode, product } = session.context();
  const known = new Set(photos.all().map(({ imageName }) => imageName));
  const wanted = (await store.photosOf(store.themeId())).filter((photo) => !known.has(nameOf(photo)));
  const files = await Promise.all(wanted.map((photo) => fileOf(session, photo).catch(() => [])));
  await session.uploads.take(files.flat(), { albumCode, product }, (taken) => photos.add(taken));
}

const nameOf = ({ originalName, thumbImage }: ThemeResource): string => originalName ?? thumbImage;

async function fileOf({ pictures }: ProjectSession, photo: ThemeResource): Promise<File[]> {
  const reply = await fetch(pictures.address({ kind: 'ornament', name: photo.thumbImage }, Infinity));
  if (!reply.ok) return [];
  const picture = await reply.blob();
  return [new File([picture], nameOf(photo), { type: picture.type })];
}
