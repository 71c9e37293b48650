import { photosToDesign } from '#web/editors/shared/auto-design/look-at';
import { noteHandwork } from '#web/editors/shared/auto-design/wish';
import { canChangeNow, occupy } from '#web/editors/shared/occupy';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { designProject } from './automatic-project';
import { projectBefore, showDraft } from './draft';
import { type Draft, Drafts } from './drafts';
import { type Finished, RunDialog } from './run-dialog';

/** Designs a whole book automatically from the project's photos. The customer can then keep or discard it. */
export async function designByItself(session: ProjectSession): Promise<void> {
  const { editor, layouts, toasts } = session;
  const { made, open } = session.get(Drafts);
  if (!(await canChangeNow(session))) return;
  if (!layouts().all.length) return toasts.info('ie_layout_loading_notification');
  noteHandwork(session);
  if (!photosToDesign(session, projectBefore(session)).length)
    return toasts.error('lite.editor_assistant.upload_failed');
  editor.settle();
  const finished = await session.dialog<Finished>(RunDialog, { keyboard: false });
  if (!finished) return;
  // A save that ended after this change would count as the customer's decision to keep it.
  await canChangeNow(session);
  made.set(showDraft(session, finished.designed, finished.wish, open()));
  if (finished.designed.lacksCaptions) toasts.info('lite.editor_assistant.captions_none');
}

/**
 * Designs the book again from the remaining photos, so that lost photos leave no gaps. Does nothing if the customer has
 * changed the draft.
 */
export async function designWithoutGaps(session: ProjectSession, draft: Draft): Promise<Draft | undefined> {
  const { editor, get } = session;
  const designed = await occupy(session, 'designing', async () => {
    if (editor.history.lastGroup() !== draft.step) return undefined;
    const run = { ...draft.wish, from: projectBefore(session), signal: new AbortController().signal, tell: () => {} };
    return designProject(session, run).catch(() => undefined);
  });
  if (!designed) return undefined;
  const next = showDraft(session, designed, draft.wish, draft);
  get(Drafts).made.set(next);
  return next;
}
