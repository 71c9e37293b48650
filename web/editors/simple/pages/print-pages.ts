import type { PhotoRecord } from '#web/document/photo-record';
import { addPrints, photoOf } from '#web/document/prints/prints';
import { showPage } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** Prints each photo on a page of its own, unless it is printed already. */
export function printPhotos(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { editor, product, toasts } = session;
  const { pages, ...others } = editor.project();
  // The page that waited for the first photo has done so.
  const printed = { ...others, pages: pages.filter((page) => photoOf(page)?.currentImageName) };
  const { project, left } = addPrints(printed, photos, product());
  if (left.length) toasts.info('se.toastr.print_notification_maxpage_reached');
  const first = project.pages[printed.pages.length];
  if (!first) return;
  editor.change('add_prints', () => project);
  showPage(session, first.id);
}
