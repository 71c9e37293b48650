import { productKind } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { addToEnd, canAddPage } from './page-commands';

export const isBook = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'BOOK';

/** Books can only have certain numbers of pages. Adds the missing pages at the end, if the customer agrees. */
export async function confirmPageCount(session: ProjectSession): Promise<boolean> {
  const { toAdd } = session.pageRange();
  if (!isBook(session) || toAdd <= 0) return true;
  return !canAddPage(session) || addToEnd(session, 'modal.add_white_page_at_bottom_title');
}
