import { productKind } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { addToEnd } from './page-commands';

export const isBook = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'BOOK';

/** Books can only have certain numbers of pages. Adds the missing pages at the end, if the customer agrees. */
export async function confirmPageCount(session: ProjectSession): Promise<boolean> {
  const { toAdd } = session.pageRange();
  if (!isBook(session) || toAdd <= 0) return true;
  const answer = await session.ask({
    title: 'modal.add_white_page_at_bottom_title',
    text: 'modal.add_white_page_at_bottom_text',
    values: { value1: toAdd },
    buttons: [{ answer: 'add', text: 'modal.add_white_page_at_bottom_ok' }],
  });
  if (!answer) return false;
  addToEnd(session);
  return true;
}
