/*
 * Tries the new number on the current project first, and stops with a message if it doesn't fit.
 * Otherwise the change runs through `changeLength`, and new pages are dressed only if that reports
 * a change.
 */
import { withSamePackage } from '#web/document/layout/automatic/one-for-each';
import { withCopies } from '#web/document/prints/prints';
import type { Page, Project } from '#web/document/project';
import { changeLength } from '../pages/asked-changes';
import { layoutOptions } from '../pages/box-photos';
import { dressNewPages } from '../pages/page-commands';
import type { ProjectSession } from '../project-session';

/** Changes the number of copies of some prints. Refused if there would be more prints than can be ordered. */
export async function setCopies(
  session: ProjectSession,
  prints: readonly Page[],
  copies: number,
  format = session.product(),
): Promise<boolean> {
  const { context, editor, toasts } = session;
  const ids = prints.map(({ id }) => id);
  const before = editor.project();
  if (!withCopies(before, ids, copies, format)) {
    toasts.info('se.toastr.print_notification_maxpage_reached');
    return false;
  }
  // Calculates again from the project it is given, and keeps that project's prints if the number
  // no longer fits.
  const copied = (project: Project): Project =>
    withSamePackage(withCopies(project, ids, copies, format) ?? project, project, context(), layoutOptions(session));
  // One object for both steps below, which puts them in the same group.
  const group = {};
  const isChanged = await changeLength(session, 'print_quantity', copied, { group });
  if (isChanged) dressNewPages(session, before, group);
  return isChanged;
}
