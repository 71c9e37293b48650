import { lackOfPrints, printsIn } from '#web/document/prints/prints';
import type { ProjectSession } from '../project-session';

/**
 * Checks whether this number of prints can be ordered. Tells the customer how many are missing, and which packs have
 * room for more at the same price. Products that aren't sold by the print always pass.
 */
export async function mayOrderPrints(session: ProjectSession): Promise<boolean> {
  const { texts, toasts, ask } = session;
  const albums = session.kind.albums(session);
  const lack = lackOfPrints(albums);
  if (lack) {
    toasts.error(lack.text, lack.values);
    return false;
  }
  const rows = albums.flatMap((album) => {
    const { count, free = 0, paid = 0 } = printsIn(album) ?? {};
    const values = { value1: album.context.product.shortName, value2: count, value3: paid };
    return free ? String(texts.instant('se.prints.package_row', values)) : [];
  });
  if (!rows.length) return true;
  const answer = await ask({
    title: 'se.modal.prints_pacakge_not_matched_title',
    text: [texts.instant('se.modal.prints_pacakge_not_matched_text'), ...rows].join('\n'),
    buttons: [
      { answer: 'more', text: 'se.modal.prints_pacakge_not_matched_cancel_cta' },
      { answer: 'order', text: 'se.modal.prints_pacakge_not_matched_ok_cta' },
    ],
  });
  return answer === 'order';
}
