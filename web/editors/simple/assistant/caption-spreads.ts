import { mapPages } from '#web/document/changes';
import type { Place } from '#web/document/layout/page-side';
import { sidesOf } from '#web/document/layout/sides';
import type { Page, Project } from '#web/document/project';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import type { CaptionService } from './captions';
import { photosOn, withCaption, writeCaption } from './put-caption';

export type Stage = 'reading' | 'layout' | 'captions' | 'theme';

export interface Progress {
  readonly signal: AbortSignal;
  /** Reports the current stage and its progress. */
  readonly tell: (stage: Stage, done?: number, total?: number) => void;
}

/** How many captions are requested at once. If all of the first ones fail, the service counts as unavailable. */
const WRITTEN_AT_ONCE = 3;

/**
 * Adds one caption to each spread, on the side with more photos. Skips the last page, which may carry the
 * manufacturer's mark, and spreads for which the service has no caption.
 */
export async function captionSpreads(
  project: Project,
  writer: CaptionService,
  session: ProjectSession,
  { signal, tell }: Progress,
): Promise<Project> {
  const { context, pictures, product } = session;
  const places = project.pages.slice(0, -1).flatMap((page): Place | [] => {
    if (page.kind === 'cover') return [];
    const sides = sidesOf(project, page, product()).map((side) => ({ project, page, side, product: product() }));
    const [fullest] = sides.toSorted((one, other) => photosOn(other, session).length - photosOn(one, session).length);
    return fullest && photosOn(fullest, session).length ? fullest : [];
  });
  const waiting = places.values();
  let done = 0;
  const written = new Map<string, Page>();
  const write = async () => {
    for (const place of waiting) {
      if (signal.aborted || (done >= WRITTEN_AT_ONCE && !written.size)) return;
      tell('captions', done, places.length);
      const caption = await writeCaption(writer, pictures, photosOn(place, session), signal);
      if (caption) written.set(place.page.id, withCaption(place, caption, context().newText, layoutOptions(session)));
      done++;
    }
  };
  await Promise.all(Array.from({ length: WRITTEN_AT_ONCE }, write));
  return mapPages(project, (page) => written.get(page.id) ?? page);
}
