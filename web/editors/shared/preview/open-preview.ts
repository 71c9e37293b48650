import { pagesAtOnce } from '#web/document/card-pages';
import { isLeafedThrough, previewKinds } from '#web/previews/preview-settings';
import type { PreviewRequest, PreviewResult } from '#web/previews/preview-window';
import type { Chosen } from '#web/previews/product-preview';
import { order } from '../ordering';
import { showPage } from '../pages/page-commands';
import type { ProjectSession } from '../project-session';
import { save } from '../saving';
import { photoDragging } from './photo-dragging';

/**
 * Shows the finished product: books and calendars in the whole window, everything else beside the page. The customer
 * can order there, unless the project has only just been begun (`isBegun`). `until` closes the preview.
 */
export async function showPreview(session: ProjectSession, isBegun = false, until?: AbortSignal): Promise<void> {
  const { editor, context, pictures, view } = session;
  const product = session.product();
  if (!isLeafedThrough(product)) {
    // Starts to load the 3D engine before the preview that needs it, because the engine takes longest. If loading
    // fails, the preview tells the customer.
    if (previewKinds(product).includes('3d')) import('#web/previews/model/product-scene').catch(() => undefined);
    until?.addEventListener('abort', () => view.hasPreview.set(false));
    return view.hasPreview.update((isOpen) => !isOpen);
  }
  editor.settle();
  const { PreviewWindow } = await import('#web/previews/preview-window');
  if (until?.aborted) return;
  const request: PreviewRequest = {
    project: editor.project,
    dragging: photoDragging(session),
    context: context(),
    pictures,
    name: session.projectName(),
    page: session.view.page(),
    canOrder: !isBegun && session.saves.mayBeOrdered(),
    save: () => save(session),
  };
  let opened: InstanceType<typeof PreviewWindow> | undefined;
  // Escape returns to the page that is shown in the preview, as the button does.
  const beforeDismiss = () => {
    opened?.close(false);
    return false;
  };
  const left = await session.dialog<PreviewResult, InstanceType<typeof PreviewWindow>>(
    PreviewWindow,
    { fullscreen: true, beforeDismiss },
    (preview) => {
      opened = preview;
      preview.request.set(request);
      until?.addEventListener('abort', () => preview.close(false));
    },
  );
  if (!left) return;
  // Doesn't change the view, so that customers who came from the overview return to it.
  if (left.page) showPage(session, left.page);
  if (left.isOrdered) await order(session);
}

/** Width in pixels that the floating preview takes beside the page. In a small window, the preview covers the page. */
export const roomForPreview = (): number => (innerWidth < 1200 ? 0 : 356);

/** Margin to the right of the page, with room for the preview if it is open. */
export const marginBeside = ({ view }: ProjectSession): number => 56 + (view.hasPreview() ? roomForPreview() : 0);

/**
 * Opens the preview at once for a new card or mug, so that the customer sees what it will look like. A new book or
 * calendar has nothing to leaf through yet.
 */
export function showFirstPreview(session: ProjectSession): void {
  const product = session.product();
  const isShown = !isLeafedThrough(product) && previewKinds(product).length > 0 && roomForPreview() > 0;
  if (session.saves.isNew && isShown && !session.view.hasPreview()) void showPreview(session);
}

/** Takes a material that the customer has chosen in a preview. */
export const chooseMaterial = ({ editor }: ProjectSession, option: Chosen): void =>
  editor.change('change_option', (project) => ({ ...project, ...option }));

/** Shows the product as a 3D model in a dialog of its own. */
export async function showModel(session: ProjectSession): Promise<void> {
  const { editor, context, pictures } = session;
  editor.settle();
  const { GlbDialog } = await import('#web/previews/glb-dialog');
  const { pages } = editor.project();
  const request = {
    project: editor.project,
    context: context(),
    pictures,
    page: Math.max(
      0,
      pages.findIndex(({ id }) => id === session.view.page()),
    ),
    pagesPerSet: pagesAtOnce(editor.project(), session.product()),
    choose: (option: Chosen) => chooseMaterial(session, option),
  };
  await session.dialog<never, InstanceType<typeof GlbDialog>>(GlbDialog, { size: 'xl' }, (dialog) =>
    dialog.request.set(request),
  );
}
