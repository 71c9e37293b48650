/*
 * An effect follows the open project, collects the photos behind texts and month grids, and sends
 * those without a known brightness to an asynchronous analysis. When that is done, the pages with
 * these photos are amended, using the project of the previous run to tell what has changed.
 */
import { effect, untracked } from '@angular/core';
import { mapPages } from '#web/document/changes';
import { below, colourOfPicture, groundBehind, groundOf, readableAfterAll } from '#web/document/designs/readable-texts';
import type { PhotoRecord } from '#web/document/photo-record';
import type { Page, Project } from '#web/document/project';
import { ensureAnalysed } from '../auto-design/look-at';
import type { ProjectSession } from '../project-session';

/**
 * Analyses photos behind texts and months as soon as they are there, because their brightness decides the colours of
 * the words, whichever tool has put the photo or the words there.
 */
export function lookBehindWords(session: ProjectSession): void {
  // Brightness stays undefined while an analysis is running, so without this set another run of
  // the effect would start it again. A photo is handed over once per call of lookBehindWords.
  const seen = new Set<string>();
  let former: Project | undefined;
  effect(() => {
    const { editor, photos, view } = session;
    // Taken before `former` is replaced. It is undefined in the first run after the view has
    // shown, so photos found then are analysed but no text is recoloured.
    const before = former;
    former = view.hasShown() ? editor.project() : undefined;
    const isNew = ({ Image, analysis }: PhotoRecord) => analysis?.brightness === undefined && !seen.has(Image);
    const found = new Set(former?.pages.flatMap(photosBehindWords));
    // Photos that the store doesn't know yet drop out here without being marked as seen, so a
    // later run can still pick them up.
    const unknown = [...found].flatMap((image) => photos.photo(image) ?? []).filter(isNew);
    if (!unknown.length) return;
    for (const { Image } of unknown) seen.add(Image);
    // Signals that lookAt reads before its first await would otherwise become dependencies of the
    // effect.
    untracked(() => void lookAt(session, unknown, before));
  });
}

/** Analyses photos, and makes texts readable that didn't lie on them `before`. */
async function lookAt(session: ProjectSession, photos: readonly PhotoRecord[], before?: Project): Promise<void> {
  await ensureAnalysed(session, photos);
  if (!before) return;
  const images = photos.map(({ Image }) => Image);
  const former = new Map(before.pages.map((page) => [page.id, page]));
  const colourOf = colourOfPicture(session.context());
  // Works on the project as it is after the analysis, which may differ from the one that started
  // it. A page added since `before` has no former version.
  session.editor.amend((project) =>
    mapPages(project, (page) =>
      photosBehindWords(page).some((image) => images.includes(image))
        ? readableAfterAll(page, former.get(page.id), colourOf)
        : page,
    ),
  );
}

const photosBehindWords = ({ objects }: Page): readonly string[] =>
  objects.flatMap((object) => {
    const ground =
      object.elementType === 'text'
        ? groundOf(object, objects)
        : object.elementType === 'calendar-grid' && groundBehind(object, below(object, objects));
    return (typeof ground === 'object' && ground.currentImageName) || [];
  });
