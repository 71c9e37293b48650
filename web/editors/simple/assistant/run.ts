import type { SimpleSession } from '../tab/simple-session';
import { showDraft } from './draft';
import { type Finished, RunDialog } from './run-dialog';

/** Lets the program make a whole book of the project's photos, for the customer to keep or to take back. */
export async function designByItself(session: SimpleSession): Promise<void> {
  const { busy, draft, editor, layouts, toasts } = session;
  if (busy()) return;
  if (!layouts().all.length) return toasts.info('ie_layout_loading_notification');
  editor.settle();
  const finished = await session.dialog<Finished>(RunDialog, { keyboard: false });
  if (finished) session.made.set(showDraft(session, finished.designed, finished.name, draft()));
}
