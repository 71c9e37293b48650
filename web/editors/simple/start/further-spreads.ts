/*
 * Asks whether photos that arrived later should get new pages, then adds these in one change and
 * shows them.
 */
import { withFurtherSpreads } from '#web/document/layout/automatic/further-spreads';
import type { PhotoRecord } from '#web/document/photo-record';
import { growing } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Offers pages of their own for photos that came to a book which has others on its pages. */
export async function addFurtherSpreads(
  session: ProjectSession,
  photos: readonly PhotoRecord[],
  random: () => number = Math.random,
): Promise<void> {
  const { editor, context, layouts, toasts } = session;
  if (!photos.length) return;
  const answer = await session.ask({
    title: 'lite.editor_import_mode.append_title',
    text: 'lite.editor_import_mode.append_message',
    values: { value1: photos.length },
    buttons: [
      { answer: 'by-hand', text: 'lite.editor_import_mode.cta_add_manually' },
      { answer: 'append', text: 'lite.editor_right_panel.add_pages' },
    ],
  });
  // Closing the dialog without an answer counts like choosing to add the photos by hand.
  if (answer !== 'append') return;
  editor.settle();
  const longer = withFurtherSpreads(editor.project(), context(), layouts(), photos, random);
  if (!longer) return toasts.info('toaster.max_page_count_reached');
  // `longer` is a complete project computed beforehand, and it replaces the current one. An edit
  // made between the two steps would be lost, so nothing may wait or change the project there.
  const added = growing(session, (step) => editor.change('add_page', () => longer, step));
  if (added) session.page.set(added);
}
