import { withCopies } from '#web/document/prints/prints';
import type { Page } from '#web/document/project';
import { changeLength } from '../pages/asked-changes';
import type { ProjectSession } from '../project-session';

/** Changes the number of copies of some prints. Refused if there would be more prints than can be ordered. */
export async function setCopies(
  session: ProjectSession,
  prints: readonly Page[],
  copies: number,
  format = session.product(),
): Promise<boolean> {
  const ids = prints.map(({ id }) => id);
  if (withCopies(session.editor.project(), ids, copies, format))
    return changeLength(session, 'print_quantity', (project) => withCopies(project, ids, copies, format) ?? project);
  session.toasts.info('se.toastr.print_notification_maxpage_reached');
  return false;
}
