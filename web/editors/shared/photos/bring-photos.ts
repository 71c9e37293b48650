import { withPhotos } from '#web/document/changes';
import type { PhotoRecord } from '#web/document/photo-record';
import type { PageObject } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Photos that another project has to know to show the objects. */
export function photosOf({ photos }: ProjectSession, objects: readonly PageObject[]): PhotoRecord[] {
  const names = objects.flatMap((object) => ('currentImageName' in object && object.currentImageName) || []);
  return names.flatMap((name) => photos.photo(name) ?? []);
}

/** Makes photos known to the project. Of those that it has, it knows more than whoever brings them. */
export function bringPhotos({ editor, photos }: ProjectSession, records: readonly PhotoRecord[]): void {
  photos.put(...records.filter(({ Image }) => !photos.photo(Image)));
  editor.amend((project) => withPhotos(project, records));
}
