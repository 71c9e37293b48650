import { withPhotos } from '#web/document/changes';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Photos that another project needs in order to show the objects. */
export function photosOf({ photos }: ProjectSession, objects: readonly PageObject[]): PhotoRecord[] {
  const names = objects.flatMap((object) => ('currentImageName' in object && object.currentImageName) || []);
  return names.flatMap((name) => photos.photo(name) ?? []);
}

/**
 * Adds photos to the project. Records that the project already has stay, because they contain more than the given ones.
 */
export function bringPhotos({ editor, photos }: ProjectSession, records: readonly PhotoRecord[]): void {
  photos.put(...records.filter(({ Image }) => !photos.photo(Image)));
  editor.amend((project) => withPhotos(project, records));
}
