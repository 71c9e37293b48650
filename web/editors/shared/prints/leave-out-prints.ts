import { printCount } from '#web/document/changes';
import { canDropBlankPages, withoutBlankPages } from '#web/document/layout/automatic/one-for-each';
import { isBlankPage } from '#web/document/pages/own-work';
import { isLost } from '#web/document/photo-record';
import { withoutPrints } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { mayOrderWithout } from '#web/projects/missing-photos';
import type { ProjectSession } from '../project-session';
import { hasPhotoPrints } from './print-photos';

/** Offers to leave out prints that have no photo. Returns whether the order can continue. */
export async function leaveOutPrints(session: ProjectSession): Promise<boolean> {
  if (productKind(session.product().preview) === 'RETRO') await offerFewerPrints(session);
  return !hasPhotoPrints(session) || leaveOutLostPrints(session);
}

/** Offers to leave out prints whose photos the shop doesn't have, or to upload the photos again. */
async function leaveOutLostPrints(session: ProjectSession): Promise<boolean> {
  const { editor, photos } = session;
  const project = editor.project();
  const without = (each: Project) => withoutPrints(each, (image) => isLost(photos.photo(image)));
  const count = printCount(project) - printCount(without(project));
  if (!count) return true;
  const canRetry = project.photos.some((image) => photos.photo(image)?.upload === 'failed');
  if (!(await mayOrderWithout(session, { text: 'se.prints.lost_text', values: { value1: count }, canRetry })))
    return false;
  editor.change('remove_print', without);
  return true;
}

/** Offers to delete the empty retro prints if the product can be ordered with fewer prints. */
export async function offerFewerPrints({ editor, context, ask }: ProjectSession): Promise<void> {
  const project = editor.project();
  if (!canDropBlankPages(project, context())) return;
  const answer = await ask({
    title: 'se.modal.confirmation_delete_empty_page_title',
    text: 'se.retro.empty_text',
    values: { value1: project.pages.filter(isBlankPage).length },
    buttons: [
      { answer: 'no', text: 'se.modal.confirmation_delete_empty_page_cancel_cta_txt' },
      { answer: 'delete', text: 'se.retro.delete_empty_button', isDanger: true },
    ],
  });
  if (answer === 'delete') editor.change('delete_single_page', (each) => withoutBlankPages(each, context()));
}
