/*
 * Decides whether an order may go ahead, first by checking the prints and holders and then by
 * asking the customer.
 */
import { productKind } from '#web/document/product-traits';
import { isEmptyHolder } from '#web/document/project';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { usual } from '#web/editors/shared/usual';
import { hasAllPrints } from './retro/prints-of-one';

/** Wall pictures and retro prints can only be ordered if every holder has its photo. */
export async function mayOrder(session: ProjectSession): Promise<boolean> {
  const { editor, product, ask } = session;
  const type = productKind(product().preview);
  // Other products pass without any check or question here.
  if (type !== 'RETRO' && type !== 'INPAGE') return true;
  // The usual check runs only after all prints are found to be there. Wall pictures skip both.
  if (type === 'RETRO' && !((await hasAllPrints(session)) && (await usual.mayOrder(session)))) return false;
  if (editor.project().pages.some(({ objects }) => objects.some(isEmptyHolder))) {
    await ask({
      title: 'blank_page_checker.modal_title',
      text: 'blank_page_checker.modal_description',
      buttons: [{ answer: 'ok', text: 'blank_page_checker.modal_close' }],
    });
    // The message offers no way to order anyway, so its answer doesn't matter.
    return false;
  }
  const answer = await ask({
    title: 'se.modal.add_to_cart_confirmation_title',
    text: 'se.modal.add_to_cart_confirmation_discription_text',
    buttons: [
      { answer: 'no', text: 'se.modal.add_to_cart_confirmation_cancel_cta' },
      { answer: 'order', text: 'se.modal.add_to_cart_confirmation_ok_cta' },
    ],
  });
  // Any other answer counts as a no.
  return answer === 'order';
}
