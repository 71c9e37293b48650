import { withCopies } from '#web/document/prints/prints';
import type { Page } from '#web/document/project';
import { mayCostMore } from '../project-price';
import type { ProjectSession } from '../project-session';

/** Changes the number of copies of some prints. Refused if there would be more prints than can be ordered. */
export async function setCopies(
  session: ProjectSession,
  prints: readonly Page[],
  copies: number,
  format = session.product(),
): Promise<boolean> {
  const { editor, toasts } = session;
  const ids = prints.map(({ id }) => id);
  const changed = withCopies(editor.project(), ids, copies, format);
  if (!changed) toasts.info('se.toastr.print_notification_maxpage_reached');
  if (!changed || !(await mayCostMore(session, changed))) return false;
  editor.change('print_quantity', (project) => withCopies(project, ids, copies, format) ?? project);
  return true;
}
