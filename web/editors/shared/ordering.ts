import { problemOf } from '#web/api/reply';
import { isAdventCalendar } from '#web/document/advent';
import { issuesToConfirm } from '#web/document/order-check';
import { photosNotThere } from '#web/projects/missing-photos';
import { cartRoute, orderProject } from '#web/projects/order-project';
import { confirmTitle } from './dialogs/cover-title';
import { PageCheckDialog } from './dialogs/page-check';
import { occupy } from './occupy';
import { isBook } from './pages/length-of-product';
import type { ProjectSession } from './project-session';
import { save } from './saving';
import { changeOption } from './settings/change-options';
import { Underway } from './underway';

/**
 * Saves the project and puts it into the cart, after a warning about pages that may print badly. Further calls are
 * ignored while it is running.
 */
export const order = (session: ProjectSession): Promise<void> =>
  session.get(Underway).once('ordering', () => orderNow(session));

async function orderNow(session: ProjectSession): Promise<void> {
  const { shop, toasts } = session;
  if (session.isUploading()) return toasts.info('toaster.toastr_upload_in_progress');
  const { allowed, nearestValues } = session.pageRange();
  if (isBook(session) && !allowed && nearestValues[1] === undefined)
    return toasts.info('toaster.max_page_count_reached');
  if (isAdventCalendar(session.product()) && !(await chooseChocolate(session))) return;
  if (!session.kind.maySave(session, false) || !(await confirmTitle(session)) || !(await save(session))) return;
  if (!(await knowsMissing(session)) || !(await session.kind.mayOrder(session))) return;
  // Prints without a photo may have been removed.
  if (session.unsaved() && !(await save(session))) return;
  const albums = session.kind.albums(session);
  if (issuesToConfirm(session.issues()).length && !(await session.dialog(PageCheckDialog, { scrollable: true })))
    return;
  const reply = await occupy(session, 'ordering', () => orderProject(shop, albums));
  if (!reply) return;
  if (!reply.success) return toasts.error(problemOf(reply));
  await session.router.navigateByUrl(cartRoute);
}

/**
 * Forgets photos that were deleted in the shop since the project was opened, so that the customer is told that they are
 * missing.
 */
async function knowsMissing(session: ProjectSession): Promise<boolean> {
  const { shop, photos, toasts } = session;
  const missing = await photosNotThere(shop, session.kind.albums(session));
  if ('success' in missing) {
    toasts.error(problemOf(missing));
    return false;
  }
  photos.remove(missing.flatMap(({ image }) => (photos.photo(image)?.upload === 'done' ? image : [])));
  return true;
}

/** Asks for the chocolate of an advent calendar, if there is a choice. */
const chooseChocolate = async (session: ProjectSession): Promise<boolean> =>
  !session.product().envelopes.length ||
  changeOption(session, 'envelope', {
    title: 'modal.enevelop_pop_up_title',
    button: 'modal.envelope_pop_up_cta_text',
  });
