import { withoutBlankSpreads } from '#web/document/pages/blank-pages';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { ProjectSession } from '../project-session';
import { addToEnd, canAddPage } from './page-commands';

export const isBook = ({ product }: ProjectSession): boolean => productKind(product().preview) === 'BOOK';

const title = 'modal.add_white_page_at_bottom_title';

/**
 * Books can only have certain numbers of pages. Adds the missing pages at the end, if the customer agrees. If there are
 * enough blank pages, the customer can remove them instead.
 */
export async function confirmPageCount(session: ProjectSession): Promise<boolean> {
  const { ask, context, editor } = session;
  const { toAdd, toDelete } = session.pageRange();
  if (!isBook(session) || toAdd <= 0) return true;
  const shorter = (project: Project) => withoutBlankSpreads(project, toDelete / 2, context());
  if (!toDelete || !shorter(editor.project())) return !canAddPage(session) || addToEnd(session, title);
  const answer = await ask({
    title,
    text: 'topmenu.page_range_not_matched',
    values: { value1: toAdd, value2: toDelete },
    buttons: [
      { answer: 'add', text: 'se.modal.confirmation_add_extra_page_ok_cta' },
      { answer: 'remove', text: 'modal.remove_blank_pages' },
    ],
  });
  if (answer === 'remove') editor.change('delete_single_page', (project) => shorter(project) ?? project);
  return answer === 'add' ? addToEnd(session) : answer === 'remove';
}
