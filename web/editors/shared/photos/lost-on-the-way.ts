import { shortList } from '#web/canvas/project/missing-photos';
import { photoUses } from '#web/document/changes';
import type { Project } from '#web/document/project';
import { takeLostPhotos } from '#web/photos/upload/lost-photos';
import type { ProjectSession } from '../project-session';

/**
 * Photos that were on their way when the project was saved, lie on no page and never reached the shop. While another window
 * uploads, they may still come.
 */
export function lostOnTheWay({ photos, user }: ProjectSession, project: Project): ReadonlySet<string> {
  if (user.isUploading()) return new Set();
  const uses = photoUses(project);
  return new Set(
    project.photos.filter((image) => image.startsWith('PHOTO_') && !photos.photo(image) && !uses.has(image)),
  );
}

/** Names what the project lacks, as far as names are known: `missing` by its pages, what this window lost by itself. */
export function tellMissing(session: ProjectSession, missing: readonly string[], lost: ReadonlySet<string>): void {
  const { photos, toasts } = session;
  const noted = takeLostPhotos(session.albumCode(), (image) => !!photos.photo(image));
  const names = [...new Set([...missing, ...noted.map(({ imageName }) => imageName)])];
  if (names.length) toasts.error('toaster.photos_missing', { value1: shortList(names) });
  const named = new Set(noted.map(({ Image }) => Image));
  const nameless = [...lost].filter((image) => !named.has(image));
  if (nameless.length) toasts.error('toaster.photos_never_arrived', { value1: nameless.length });
}
