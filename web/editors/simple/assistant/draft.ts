import { mapObjects } from '#web/document/changes';
import { fillEmptied } from '#web/document/layout/automatic/later/fill-emptied';
import { takeOff } from '#web/document/layout/move-photos';
import type { PhotoRecord } from '#web/document/photo-record';
import { fillHolder } from '#web/document/placement/placement';
import type { Project } from '#web/document/project';
import { noteDesign } from '#web/editors/shared/auto-design/wish';
import { isUnnamed } from '#web/editors/shared/default-name';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import { showPage } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';
import type { Designed, Wanted } from './automatic-project';
import { type Draft, Drafts } from './drafts';

/**
 * Puts a designed book into the project as one undo step. Discards the former draft, unless the customer has changed it
 * since.
 */
export function showDraft(session: ProjectSession, designed: Designed, wish: Wanted, former?: Draft): Draft {
  const { editor, projectName, saves, view } = session;
  const isChanged = former && editor.history.lastGroup() !== former.step;
  if (former && !isChanged) discard(session, former);
  const { project, ...about } = designed;
  const draft = {
    ...about,
    step: {},
    wish,
    nameBefore: projectName(),
    savedBefore: saves.savedAt(),
    former: isChanged ? former : former?.former,
  };
  // Photos may have been added to the project while the book was being designed.
  const withAll = (now: Project) => ({ ...project, photos: [...new Set([...project.photos, ...now.photos])] });
  editor.history.undecided.add(draft.step);
  editor.change('auto_design', withAll, draft.step);
  noteDesign(session, draft.step);
  if (isUnnamed(session)) projectName.set(wish.name);
  view.mode.set('page');
  showPage(session, editor.project().pages[0]!.id);
  return draft;
}

/** Returns the project as it was before the drafts that the customer hasn't accepted yet. */
export function projectBefore({ editor, get }: ProjectSession): Project {
  const before = (open?: Draft): Project | undefined =>
    open && (before(open.former) ?? editor.history.before(open.step)?.project);
  return before(get(Drafts).open()) ?? editor.project();
}

/** Restores the project from before the draft, and its name unless the customer has changed it since. */
export function discard({ editor, projectName }: ProjectSession, { step, nameBefore, wish }: Draft): void {
  editor.history.undoTo(step);
  if (projectName() === wish.name) projectName.set(nameBefore);
}

/**
 * Returns the photos on pages that the shop doesn't have yet, divided into those still waiting and those that failed.
 */
export function photosToCome({ photos }: ProjectSession): Record<'waiting' | 'failed', readonly PhotoRecord[]> {
  const all = [...photos.uses().keys()].flatMap((image) => photos.photo(image) ?? []);
  return {
    waiting: all.filter(({ upload }) => upload === 'waiting' || upload === 'sending'),
    failed: all.filter(({ upload }) => upload === 'failed'),
  };
}

/**
 * Cleans up an open draft after the customer has stopped the upload: removes the lost photos, or discards the draft if
 * none of its photos are left.
 */
export function removeLostPhotos(session: ProjectSession, lost: readonly PhotoRecord[]): void {
  const draft = session.get(Drafts).open();
  const gone = new Set(lost.map(({ Image }) => Image));
  const isEmpty = [...session.photos.uses().keys()].every((image) => gone.has(image));
  if (draft && isEmpty) discard(session, draft);
  else if (draft) dropLost(session, lost);
}

/** Takes lost photos off their pages and lays out the remaining photos again. Covers get another photo instead. */
export function dropLost(session: ProjectSession, lost: readonly PhotoRecord[]): void {
  const { editor, photos } = session;
  const gone = new Set(lost.map(({ Image }) => Image));
  const stored = [...photos.uses().keys()].flatMap((image) => photos.photo(image) ?? []);
  const other = stored.find(({ upload }) => upload === 'done');
  editor.amend((project) => {
    const covered = mapObjects(project, (object, { kind }) =>
      kind === 'cover' && other && object.elementType === 'image' && gone.has(object.currentImageName ?? '')
        ? fillHolder(object, other)
        : object,
    );
    const left = covered.pages.flatMap(({ objects }) =>
      objects.filter((object) => 'currentImageName' in object && gone.has(object.currentImageName ?? '')),
    );
    const way = layoutOptions(session);
    const without = left.reduce((next, { elementId }) => takeOff(next, elementId, way), covered);
    return fillEmptied(without, new Set(left.map(({ elementId }) => elementId)), way);
  });
}
