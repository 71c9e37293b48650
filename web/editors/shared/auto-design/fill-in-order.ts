import { mapPages } from '#web/document/changes';
import { sortImageObjects } from '#web/document/layout/add-photos';
import { putInto } from '#web/document/layout/fill-slots';
import { Photo } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Puts the project's photos into all holders, page by page and in reading order, until either runs out. */
export function fillImageBySequence({ editor, photos }: ProjectSession): void {
  editor.change('auto_design', (project) => {
    const left = project.photos.flatMap((image) => photos.photo(image) ?? []);
    return mapPages(project, (page) => {
      const holders = sortImageObjects(
        page.objects.filter((object): object is Photo => object.elementType === 'image'),
      );
      const filled = new Map(holders.slice(0, left.length).map((holder) => [holder, putInto(holder, left.shift()!)]));
      if (!filled.size) return page;
      return { ...page, objects: page.objects.map((object) => filled.get(object as Photo) ?? object) };
    });
  });
}
