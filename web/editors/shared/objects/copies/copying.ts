import { mapPages, withPage, withPhotos } from '#web/document/changes';
import { onHalf } from '#web/document/designs/dress-alike';
import { type PageGround, layGround } from '#web/document/designs/grounds';
import { sidesOf } from '#web/document/layout/sides';
import { newId } from '#web/document/new-id';
import type { PhotoRecord } from '#web/document/photo-record';
import { boundsOf, ontoPage } from '#web/document/placement/bounds';
import { resizeHolder } from '#web/document/placement/placement';
import { overlapOf } from '#web/document/placement/push-neighbours';
import { isLocked, type Page, type PageObject, type Point, POINT, SPINE_TEXT } from '#web/document/project';
import { newBackground, newOverlay, stickerName } from '#web/document/templates';
import { textRoleOf } from '#web/document/texts/text-roles';
import { mayChangeOthers, pickedPages } from '../../pages/page-selection';
import type { ProjectSession } from '../../project-session';
import { selectedObjects } from '../rights';

export const canCopy = ({ elementType, name }: PageObject): boolean =>
  elementType !== 'calendar-grid' && name !== SPINE_TEXT;

export function copySelected(session: ProjectSession): void {
  const { editor, clipboard } = session;
  editor.settle();
  const page = editor.page();
  const chosen = new Set(selectedObjects(session).filter(canCopy));
  if (!page || !chosen.size) return;
  const objects = page.objects.filter((object) => chosen.has(object));
  clipboard.copied.set({ objects, photos: photosOf(session, objects), pageId: page.id, times: 0 });
}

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

/** Copies that lie on the page of their originals are a little aside, each a little further. */
const ASIDE = 5 * POINT;

export const canDuplicate = (object: PageObject): boolean => canCopy(object) && !isDesign(object);

/** Puts copies of the selected objects beside them. What was copied before is still there to be pasted. */
export function duplicateSelected(session: ProjectSession): void {
  const { clipboard } = session;
  const former = clipboard.copied();
  copySelected(session);
  paste(session);
  clipboard.copied.set(former);
}

/** Puts copies of the selected objects onto all other pages, or onto those that are picked. */
export async function copyToPages(session: ProjectSession, which: 'all' | 'selected'): Promise<void> {
  const { editor, page } = session;
  editor.settle();
  const selected = selectedObjects(session);
  const objects = editor.page()!.objects.filter((object) => selected.includes(object) && canCopy(object));
  const picked = new Set(pickedPages(session).map(({ pageId }) => pageId));
  const targets = new Set(
    editor
      .project()
      .pages.map(({ id }) => id)
      .filter((id) => id !== page() && (which === 'all' || picked.has(id))),
  );
  if (!objects.length || !targets.size || !(await mayChangeOthers(session, [...targets]))) return;
  editor.change('object_copied', (project) =>
    mapPages(project, (each) => {
      if (!targets.has(each.id)) return each;
      return withCopies(
        session,
        each,
        objects.map((object) => copyOf(object, each, { x: 0, y: 0 })),
      );
    }),
  );
}

/** Pastes what was copied onto the open page, at a place that was pointed at or else where it lay. Answers whether it did. */
export function paste(session: ProjectSession, at?: Point): boolean {
  const { editor, clipboard, kind, toasts } = session;
  const copied = clipboard.copied();
  const page = editor.page();
  if (!copied || !page) return false;
  editor.settle();
  const times = copied.pageId === page.id ? copied.times + 1 : copied.times;
  const aside = copied.pageId === page.id ? times * ASIDE : 0;
  const held = (start: 'left' | 'top', length: 'width' | 'height') => {
    const first = Math.min(...copied.objects.map((object) => object[start]));
    const last = Math.max(...copied.objects.map((object) => object[start] + object[length]));
    return kind.pastesAround ? (first + last) / 2 : first;
  };
  const way = at ? { x: at.x - held('left', 'width'), y: at.y - held('top', 'height') } : { x: aside, y: aside };
  const copies = copied.objects.map((object) => copyOf(object, page, way));
  const hidden = copies.find((copy) => coversItsLike(session, copy, page));
  if (hidden) {
    const role = hidden.elementType === 'text' && textRoleOf(hidden);
    if (role === 'heading' || role === 'footer') toasts.info(`toaster.${role}_text_already_added`);
    return false;
  }
  bringPhotos(session, copied.photos);
  const ids = copies.map(({ elementId }) => elementId);
  editor.change('object_copied', (project) => withPage(project, page.id, (each) => withCopies(session, each, copies)));
  clipboard.copied.set({ ...copied, times });
  editor.selection.set(ids);
  return true;
}

/** Whether a copied text would lie on another of its kind for good, as the editor doesn't move texts. */
const coversItsLike = ({ editor }: ProjectSession, copy: PageObject, { objects }: Page): boolean =>
  copy.elementType === 'text' &&
  !isLocked(copy) &&
  !editor.handling(copy).move &&
  objects.some(
    (there) => there.elementType === 'text' && there.textType === copy.textType && !!overlapOf(copy, boundsOf(there)),
  );

const isDesign = (object: PageObject): object is PageGround =>
  object.elementType === 'background' || object.elementType === 'overlay';

/** A new object like another. Backgrounds and overlays cover the same part of the other page. */
export function copyOf(object: PageObject, page: Page, way: Point): PageObject {
  const elementId = newId();
  if (isDesign(object)) {
    const side = object.isSpread ? 'spread' : object.name.startsWith('right') ? 'right' : 'left';
    const { name, isSpread, left, top, width, height } =
      object.elementType === 'overlay' ? newOverlay(page, side, '') : newBackground(page, side);
    return { ...resizeHolder(object, width, height), elementId, name, isSpread, left, top };
  }
  const name = object.elementType === 'clipart' ? stickerName(elementId) : `${object.elementType}-${elementId}`;
  return ontoPage({ ...object, elementId, name, left: object.left + way.x, top: object.top + way.y }, page);
}

/**
 * The page with copies on it. It has one background and one overlay at a place: pasted ones go in where the old ones were, and
 * none goes on a half that isn't printed.
 */
export function withCopies({ editor, product }: ProjectSession, page: Page, copies: readonly PageObject[]): Page {
  const sides = page.kind === 'spread' ? sidesOf(editor.project(), page, product()) : [];
  const [side] = sides.length === 1 ? sides : [];
  const printed = copies.flatMap((copy) =>
    side && isDesign(copy) ? (onHalf(copy, page, side, product()) ?? []) : copy,
  );
  const laid = printed.filter(isDesign).reduce(layGround, page);
  return { ...laid, objects: [...laid.objects, ...printed.filter((copy) => !isDesign(copy))] };
}
