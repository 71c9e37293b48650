import type { PhotoRecord } from '#web/document/photo-record';
import { addPrints, photoOf } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import { showPage } from '../pages/page-commands';
import type { ProjectSession } from '../project-session';

/** Whether the product consists of photo prints, which have a page for each photo and nothing else on it. */
export const hasPhotoPrints = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'PRINT';

/** Adds a page for each photo, unless the photo already has one. */
export function printPhotos(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { editor, product, toasts } = session;
  const { pages, ...others } = editor.project();
  // Drops the empty page that was waiting for the first photo.
  const printed = { ...others, pages: pages.filter((page) => photoOf(page)?.currentImageName) };
  const { project, left } = addPrints(printed, photos, product());
  if (left.length) toasts.info('se.toastr.print_notification_maxpage_reached');
  const first = project.pages[printed.pages.length];
  if (!first) return left.length || !photos.length ? undefined : toasts.info('se.prints.already_there');
  editor.change('add_prints', () => project);
  showPage(session, first.id);
}
