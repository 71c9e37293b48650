import { withCopies } from '#web/document/prints/prints';
import type { Page } from '#web/document/project';
import type { ProjectSession } from '../project-session';

/** Another number of copies for some prints; refused where these would be more than the product can be ordered in. */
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
