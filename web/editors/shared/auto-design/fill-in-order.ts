import { mapObjects, mapPages, photoUses } from '#web/document/changes';
import { sortImageObjects } from '#web/document/layout/add-photos';
import { putInto } from '#web/document/layout/fill-slots';
import { isEmptyHolder, type PageObject, type Photo } from '#web/document/project';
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

const isOpen = (object: PageObject): object is Photo => isEmptyHolder(object) && !object.isContentLocked;

/** The project's photos that lie on no page yet. */
const unused = ({ editor, photos }: ProjectSession) => {
  const uses = photoUses(editor.project());
  return editor.project().photos.flatMap((image) => (uses.has(image) ? [] : (photos.photo(image) ?? [])));
};

export const canFillEmpty = (session: ProjectSession): boolean =>
  unused(session).length > 0 && session.editor.project().pages.some(({ objects }) => objects.some(isOpen));

/** Puts photos that aren't used yet into the holders that are still empty. What is designed already stays. */
export async function autoFillImages(session: ProjectSession): Promise<void> {
  const { editor, ask } = session;
  const answer = await ask({
    title: 'project_auto_fill.images_title',
    buttons: [
      { answer: 'no', text: 'project_auto_fill.cancel_btn' },
      { answer: 'fill', text: 'project_auto_fill.yes_btn' },
    ],
  });
  if (answer !== 'fill') return;
  editor.settle();
  const left = unused(session);
  editor.change('auto_design', (project) =>
    mapObjects(project, (object) => (isOpen(object) && left.length ? putInto(object, left.shift()!) : object)),
  );
}
