import type { ProjectContext } from '#web/document/context';
import { canBeSeen } from '#web/document/photo-record';
import type { Page, Project } from '#web/document/project';

/** Everything that the picture of a page depends on. The same values give the same picture. */
export function looksOf(page: Page, project: Project, context: ProjectContext): readonly unknown[] {
  const { pages, calendar, cover, orientation } = project;
  // A photo looks different once its rotation or format changes, and some photos are visible only once the shop has
  // them.
  const photos = page.objects.map((object) => {
    if (!('currentImageName' in object) || !object.currentImageName) return '';
    const photo = context.photo(object.currentImageName);
    return photo ? `${photo.rotation} ${photo.width} ${canBeSeen(photo)}` : 'gone';
  });
  return [page, calendar, cover, orientation, pages.length, pages.indexOf(page), photos.join()];
}

export const sameLooks = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((value, index) => value === b[index]);
