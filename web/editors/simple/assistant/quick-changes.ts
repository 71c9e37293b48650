/*
 * Carries out small design changes on the open project: borders, zoom, layouts and packs. The
 * functions work out which photos or sides are meant and hand the edit to a shared command or to
 * the editor. The caller's token is passed along with each edit, so that several edits from one
 * request stay together in the history. Some wait for an answer or for fonts first, so the project
 * is read again when the edit is applied.
 */
import { loadFaces } from '#web/canvas/texts/faces';
import { mapObjects } from '#web/document/changes';
import { borderColours } from '#web/document/designs/packs/palette';
import type { Pack } from '#web/document/designs/packs/read-pack';
import type { Known } from '#web/document/layout/automatic/choosing/choose-photos';
import { contentOf } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import { photoSize } from '#web/document/photo-record';
import { isShaped, withBorder } from '#web/document/placement/looks';
import { zoomToFaces } from '#web/document/placement/zoom-to-faces';
import { isContentLocked, type Project } from '#web/document/project';
import { mixPhotosOnSide, shufflePageLayout } from '#web/editors/shared/layouts/layout-tools';
import { changePages } from '#web/editors/shared/pages/asked-changes';
import { objectFilter } from '#web/editors/shared/pages/page-selection';
import { changeLooks } from '#web/editors/shared/photos/borders';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { coloursIn } from './automatic-project';
import { dressBook } from './dress-book';
import { DEFAULT_BORDER_WIDTH, withMatchingBorders } from './matching-borders';

/** The changes that the assistant offers. Each one is a single undo step, identified by the `step` token. */

export type Scope = 'all' | 'page';
export type Sides = 'both' | 'left' | 'right';

/** Gives photos a border in one color. Asks before it replaces masks and frames. */
export async function colourBorders(
  session: ProjectSession,
  stroke: string,
  scope: Scope,
  step: object,
): Promise<void> {
  const meant = objectFilter(session, scope);
  // Only masks and frames within the chosen scope lead to a question. If there is no filter,
  // nothing counts as dressed.
  const isDressed = session.editor
    .project()
    .pages.some((page) =>
      page.objects.some((object) => object.elementType === 'image' && isShaped(object) && meant?.(object, page)),
    );
  const answer = isDressed
    ? await session.ask({
        title: 'lite.editor_assistant.masks_title',
        buttons: [
          { answer: 'keep', text: 'lite.editor_assistant.masks_keep' },
          { answer: 'replace', text: 'lite.editor_assistant.masks_replace' },
        ],
      })
    : 'keep';
  // A question closed without an answer cancels the whole change, including photos that have no
  // mask or frame.
  if (!answer) return;
  await changeLooks(session, {
    step: 'border',
    // Shaped photos are skipped unless the customer chose to replace them. An existing width is
    // kept: a border of 10 points stays at 10, while a width of 0 or none becomes 6.
    next: (photo) =>
      answer !== 'replace' && isShaped(photo)
        ? photo
        : withBorder(photo, { stroke, borderWidth: photo.borderWidth || DEFAULT_BORDER_WIDTH }),
    reach: scope,
    group: step,
  });
}

/** Gives each photo a border that matches both its own colors and the design. */
export function matchBorders(
  session: ProjectSession,
  { colours }: Pack,
  known: Known,
  scope: Scope,
  step: object,
): Promise<boolean> {
  // With `overwrite`, existing borders are recolored as well, but masks and frames are left alone,
  // so no question is needed here. A pack without colors gives no accent.
  const matching = {
    palette: borderColours(colours),
    accent: colours[0]?.fill,
    coloursOf: coloursIn(known),
    overwrite: true,
    pageId: scope === 'page' ? session.view.page() : undefined,
  };
  return changePages(session, 'border', (project) => withMatchingBorders(project, matching), { group: step });
}

/** Zooms photos in to the faces that were found in them. Returns the number of changed photos. */
export async function zoomIn(session: ProjectSession, scope: Scope, step: object): Promise<number | undefined> {
  const { view, photos } = session;
  // Holds element ids, so a photo counts once even if the function below runs repeatedly.
  const closer = new Set<string>();
  const zoomed = (project: Project) =>
    mapObjects(project, (object, { id }) => {
      if (object.elementType !== 'image' || (scope === 'page' && id !== view.page())) return object;
      const photo = photos.photo(object.currentImageName ?? '');
      // Photos without detected faces and those with locked content keep their current crop.
      if (!photo?.analysis?.faces || isContentLocked(object)) return object;
      const next = zoomToFaces(object, photo.analysis.faces, photoSize(photo).width);
      // Compares by identity: only a photo for which `zoomToFaces` returns a different object
      // counts as changed.
      if (next !== object) closer.add(object.elementId);
      return next;
    });
  // The count is read after the change has run. Undefined means that the change was not made,
  // whereas 0 means that no photo needed zooming.
  return (await changePages(session, 'image_zoom', zoomed, { group: step })) ? closer.size : undefined;
}

/** Returns the chosen sides of the open page. For "both", only those with photos. */
const chosenSides = ({ editor, product }: ProjectSession, wanted: Sides) => {
  const [project, page] = [editor.project(), editor.page()];
  if (!page) return [];
  // A side named explicitly is returned even if it has no photos. With "both", a spread with
  // photos only on the left yields just the left side.
  return sidesOf(project, page, product()).filter((side) =>
    wanted === 'both' ? contentOf({ page, side, product: product() }).photos.length : side === wanted,
  );
};

/**
 * The sides are chosen before the first one is shuffled. Both calls get the same token, so one
 * undo takes back both sides.
 */
export function shuffleLayouts(session: ProjectSession, wanted: Sides, step: object): void {
  for (const side of chosenSides(session, wanted)) shufflePageLayout(session, side, step);
}

export function swapPhotosOfSides(session: ProjectSession, wanted: Sides, step: object): void {
  for (const side of chosenSides(session, wanted)) mixPhotosOnSide(session, side, step);
}

export async function applyPackQuietly(session: ProjectSession, pack: Pack, known: Known, step: object): Promise<void> {
  const { editor, product } = session;
  const dressed = (project: Project) => dressBook(project, pack, product(), coloursIn(known));
  // Dresses the book once just to learn which texts it will contain, and loads their fonts before
  // anything is shown. The result is then dropped: the pack is applied afresh below, so edits made
  // during loading are not lost.
  await loadFaces(dressed(editor.project()).pages.flatMap(({ objects }) => objects));
  editor.change('apply_pack', dressed, step);
}
