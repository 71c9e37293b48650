import type { ProjectContext } from '#web/document/context';
import type { Page, Project } from '#web/document/project';

/** All that a page's picture is made of: the same values mean the same picture. */
export function looksOf(page: Page, project: Project, context: ProjectContext): readonly unknown[] {
  const { pages, calendar, cover, orientation } = project;
  // A photo shows by its turn and its shape: a new turn is another picture.
  const photos = page.objects
    .flatMap((object) => ('currentImageName' in object && object.currentImageName) || [])
    .map((image) => {
      const photo = context.photo(image);
      return photo ? `${photo.rotation} ${photo.width}` : 'gone';
    });
  return [page, calendar, cover, orientation, pages.length, pages.indexOf(page), photos.join()];
}

export const sameLooks = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((value, index) => value === b[index]);
