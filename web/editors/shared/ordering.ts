import { problemOf } from '#web/api/reply';
import { isLeaving } from '#web/core/leaving';
import { isAdventCalendar } from '#web/document/advent';
import type { Finding } from '#web/document/order-check';
import { replacedOptions } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { photosNotThere } from '#web/projects/missing-photos';
import { cartRoute, confirmOrder, putIntoCart } from '#web/projects/order-project';
import { confirmTitle } from './dialogs/cover-title';
import { PageCheckDialog } from './dialogs/page-check';
import { occupy, runOnce } from './occupy';
import { openPage } from './pages/page-commands';
import { leaveOutPrints } from './prints/leave-out-prints';
import type { ProjectSession } from './project-session';
import { hasStored } from './saves';
import { prepareSave, save } from './saving';
import { canChoose, changeOption } from './settings/change-options';

/**
 * Saves the project and puts it into the cart, after a warning about pages that may print badly. If the customer stops
 * the order or leaves the editor, the shop keeps its version, which may be in the cart. Further calls are ignored while
 * it is running.
 */
export const order = (session: ProjectSession): Promise<void> => runOnce(session, 'ordering', () => orderNow(session));

async function orderNow(session: ProjectSession): Promise<void> {
  const { kind, toasts } = session;
  if (session.isUploading()) {
    // The customer may have paused the upload for other photos.
    session.uploads.pause(false);
    return toasts.info('toaster.toastr_upload_in_progress');
  }
  if (!(await chooseOptions(session))) return;
  if (!kind.maySave(session, false) || !(await confirmTitle(session)) || !(await prepareSave(session))) return;
  const isHere = () => !session.isOver && !isLeaving(session.router);
  // The shop lists the photos only of projects that it has.
  const isFirst = !hasStored(session.saves);
  if (isFirst && !(await save(session))) return;
  if (!(await knowsMissing(session)) || !(await leaveOutPrints(session))) return;
  const findings = await occupy(session, 'ordering', () =>
    confirmOrder(session, kind.albums(session), {
      needsAllPhotos: kind.needsAllPhotos,
      confirm: (findings) => confirmPages(session, findings),
      show: ({ productCode, pageId }) => {
        kind.showAlbum(session, productCode!);
        if (pageId) openPage(session, pageId);
      },
    }),
  );
  // Saves an older project even without changes, to notice if it was changed elsewhere.
  if (!findings || ((!isFirst || session.unsaved()) && !(await save(session))) || !isHere()) return;
  const isInCart = await occupy(session, 'ordering', () => putIntoCart(session, kind.albums(session), findings));
  // The customer may have left in the meantime, or stay for the unsaved changes of another tab.
  if (isInCart && !(isHere() && (await session.router.navigateByUrl(cartRoute))))
    toasts.info('toaster.in_cart', { value1: session.projectName() });
}

/** Shows the pages that may not print as intended, and asks whether to order anyway. */
async function confirmPages(session: ProjectSession, findings: readonly Finding[]): Promise<boolean> {
  const { ask, kind, product } = session;
  // Calendars that have begun are left out, because the editor asks about their months when it opens them.
  const onPages = kind.ratesPhotos ? [] : findings.filter(({ pageId }) => pageId);
  if (onPages.length) {
    const show = (dialog: PageCheckDialog) => dialog.findings.set(onPages);
    return !!(await session.dialog(PageCheckDialog, { scrollable: true }, show));
  }
  if (!kind.confirmsOrder || ['BOOK', 'CALENDAR'].includes(productKind(product().preview))) return true;
  const answer = await ask({
    title: 'se.modal.add_to_cart_confirmation_title',
    text: 'se.modal.add_to_cart_confirmation_discription_text',
    buttons: [
      { answer: 'no', text: 'se.modal.add_to_cart_confirmation_cancel_cta' },
      { answer: 'order', text: 'se.modal.add_to_cart_confirmation_ok_cta' },
    ],
  });
  return answer === 'order';
}

/**
 * Forgets photos that were deleted in the shop since the project was opened, so that the customer is told that they are
 * missing.
 */
async function knowsMissing(session: ProjectSession): Promise<boolean> {
  const { shop, photos, saves, toasts } = session;
  const missing = await photosNotThere(shop, session.kind.albums(session), (code) => saves.stored.has(code));
  if ('success' in missing) {
    toasts.error(problemOf(missing));
    return false;
  }
  photos.remove(missing.flatMap(({ image }) => (photos.photo(image)?.upload === 'done' ? image : [])));
  return true;
}

/**
 * Asks for the chocolate of an advent calendar, if there is a choice, and for options that the product no longer has.
 * Returns whether everything is chosen. Prints have a paper for each format, which is always visible.
 */
async function chooseOptions(session: ProjectSession): Promise<boolean> {
  const { editor, product } = session;
  const words = { title: 'modal.enevelop_pop_up_title', button: 'modal.envelope_pop_up_cta_text' };
  const hasChocolate = isAdventCalendar(product()) && product().envelopes.length > 0;
  if (hasChocolate && !(await changeOption(session, 'envelope', words))) return false;
  if (productKind(product().preview) === 'PRINT') return true;
  for (const kind of replacedOptions(product(), editor.project()))
    if (canChoose(session, kind) && !(await changeOption(session, kind))) return false;
  return true;
}
