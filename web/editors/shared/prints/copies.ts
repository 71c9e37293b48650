import { withCopies } from '#web/document/prints/prints';
import type { Page } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Changes the number of copies of some prints. Refused if there would be more prints than can be ordered. */
export function setCopies(
  { editor, product, toasts }: ProjectSession,
  prints: readonly Page[],
  copies: number,
  format = product(),
): boolean {
  const ids = prints.map(({ id }) => id);
  const changed = withCopies(editor.project(), ids, copies, format);
  if (!changed) toasts.info('se.toastr.print_notification_maxpage_reached');
  else editor.change('print_quantity', () => changed);
  return !!changed;
}
