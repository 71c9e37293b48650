/*
 * Asks the customer to confirm steps that affect many prints. The functions change nothing
 * themselves: they return whether the confirming button was chosen, and the caller then acts. Any
 * other answer counts as a refusal.
 */
import type { ProductInfo } from '#web/document/context';
import { mostPrints } from '#web/document/prints/prints';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { PrintFormats } from './print-formats';

/** Asks whether to print only the first photos when not all of them fit into the format. */
export async function mayTakeFirst(
  session: ProjectSession,
  product: ProductInfo,
  count: number,
  left: number,
): Promise<boolean> {
  // When not even one photo fits there is nothing to choose, so a message replaces the question.
  if (!count) {
    session.toasts.info('se.toastr.print_notification_maxpage_reached');
    return false;
  }
  // Adding as many prints as the format can hold means that it was empty. With a limit of 100, 120
  // photos for an empty format give the values 100 and 120; if only 30 still fit, the other text
  // appears with 30 and 120.
  const isFirst = count === mostPrints(product);
  const answer = await session.ask({
    title: 'se.modal.print_continue_with_max_photo_count_title',
    text: isFirst ? 'se.modal.print_continue_with_max_photo_count_text' : 'se.prints.room_left',
    values: { value1: count, value2: count + left },
    buttons: [
      { answer: 'no', text: 'se.modal.print_continue_with_max_photo_cancel_cta' },
      { answer: 'first', text: 'se.modal.print_continue_with_max_photo_ok_cta' },
    ],
  });
  return answer === 'first';
}

export async function mayCopyToAll({ ask }: ProjectSession, copies: number): Promise<boolean> {
  const answer = await ask({
    title: 'se.modal.copy_print_quantity_title',
    text: 'se.modal.copy_print_quantity_text',
    values: { value1: copies },
    buttons: [
      { answer: 'no', text: 'se.modal.copy_print_quantity_cancel_cta' },
      { answer: 'all', text: 'se.modal.copy_print_quantity_ok_cta' },
    ],
  });
  return answer === 'all';
}

/** Asks before a format is removed with its prints. The only format stays and just loses its prints. */
export async function mayDropFormat({ ask, get }: ProjectSession): Promise<boolean> {
  // Has to match the test in `dropFormat`, or the question would announce a different result from
  // the one that follows.
  const isOnly = get(PrintFormats).all().length < 2;
  const answer = await ask({
    title: isOnly ? 'se.prints.clear_title' : 'se.modal.delete_print_project_title',
    text: isOnly ? 'se.prints.clear_text' : 'se.modal.delete_print_project_text',
    buttons: [
      { answer: 'no', text: 'se.modal.delete_print_project_cancel_cta' },
      {
        answer: 'yes',
        text: isOnly ? 'se.prints.clear_button' : 'se.modal.delete_print_project_ok_cta',
        isDanger: true,
      },
    ],
  });
  return answer === 'yes';
}
