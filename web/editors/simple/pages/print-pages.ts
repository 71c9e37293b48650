import type { PhotoRecord } from '#web/document/photo-record';
import { joinAlbums } from '#web/document/prints/formats';
import { addPrints, photoOf } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import { showPage } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';
import type { OpenProject } from '#web/projects/open-project';

/** Photo prints have a page for each photo, and nothing else on it. */
export const hasPhotoPrints = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'PRINT';

/** A command or panel for whatever isn't a photo print. */
export const besidePrints = <Tool extends { readonly applies?: (session: ProjectSession) => boolean }>(
  tool: Tool,
): Tool => ({
  ...tool,
  applies: (session: ProjectSession) => !hasPhotoPrints(session) && (tool.applies?.(session) ?? true),
});

/** Prints each photo on a page of its own, unless it is printed already. */
export function printPhotos(session: ProjectSession, photos: readonly PhotoRecord[]): void {
  const { editor, product, toasts } = session;
  const { pages, ...others } = editor.project();
  // The page that waited for the first photo has done so.
  const printed = { ...others, pages: pages.filter((page) => photoOf(page)?.currentImageName) };
  const { project, left } = addPrints(printed, photos, product());
  if (left.length) toasts.info('se.toastr.print_notification_maxpage_reached');
  const first = project.pages[printed.pages.length];
  if (!first) return left.length || !photos.length ? undefined : toasts.info('se.prints.already_there');
  editor.change('add_prints', () => project);
  showPage(session, first.id);
}

/** The shop keeps the format of a print with its album, not with its pages. */
export async function withPrintFormat(_session: ProjectSession, opened: OpenProject): Promise<OpenProject> {
  const { project, context } = opened;
  if (productKind(context.product.preview) !== 'PRINT') return opened;
  const joined = joinAlbums(opened);
  return { ...opened, project: { ...joined, packageIds: project.packageIds ?? joined.packageIds } };
}
