import { textSize } from '#web/canvas/texts/text-layout';
import { withPage } from '#web/document/changes';
import { styleNewText } from '#web/document/designs/packs/apply-pack';
import { addRoleText } from '#web/document/layout/add-role-text';
import { contentOf } from '#web/document/layout/page-side';
import { newText } from '#web/document/templates';
import { isWritten } from '#web/document/texts/is-printed';
import { textsOf } from '#web/document/texts/text-roles';
import { openPlace } from '#web/editors/shared/layouts/layout-tools';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { textInLayout } from '#web/editors/shared/texts/add-text';
import { openTextDialog } from '#web/editors/shared/texts/text-dialog';

/**
 * Opens the selected text or an unwritten one in a dialog. If the side has none, adds a text where the layout has a
 * place for it, or above the photos, and removes it again if it stays empty.
 */
export function writeOnPage(session: ProjectSession): Promise<void> | void {
  const { editor, context, layouts, toasts } = session;
  const [selected] = editor.selected();
  if (selected?.elementType === 'text') return openTextDialog(session, selected);
  editor.settle();
  const place = openPlace(session);
  if (!place) return;
  const { page, side, product } = place;
  // Sample texts that the design prints count as unwritten, too.
  const { blankTexts, texts } = contentOf(place);
  const waiting = [...blankTexts, ...texts].find((text) => !isWritten(text));
  if (waiting) return openTextDialog(session, waiting);
  const inLayout = textInLayout(session, place);
  const [heading] = inLayout ? [] : textsOf(page, side, product, 'heading');
  if (heading) return openTextDialog(session, heading);
  const automatic = { layouts: layouts(), random: Math.random, measure: textSize };
  const { fontFamily, fill } = styleNewText(newText('', { ...page, left: 0, top: 0 }), page, editor.project());
  const lookThere = { fontFamily, fill };
  const written = inLayout
    ? { ...page, objects: [...page.objects, inLayout] }
    : addRoleText(place, 'heading', context().newText, automatic, lookThere);
  if (typeof written === 'string') return toasts.info('toaster.layout_not_changed_msg');
  const known = new Set(page.objects.map(({ elementId }) => elementId));
  const text = written.objects.find((each) => each.elementType === 'text' && !known.has(each.elementId));
  const undoGroup = {};
  editor.change('objectadd', (project) => withPage(project, page.id, () => written), undoGroup);
  if (text?.elementType === 'text') return openTextDialog(session, text, undoGroup);
}
