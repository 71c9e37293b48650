import { type Injector, runInInjectionContext } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { ASK } from '#web/core/ask';
import { loadEditorTexts } from '#web/core/language/texts';
import { watchPage } from '#web/core/leaving';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { checkOrder } from '#web/document/order-check';
import { PhotoStore } from '#web/photos/photo-store';
import { acceptFindings, withoutAccepted } from './accepted-findings';
import { inWords } from './findings-in-words';
import { type AlbumAddress, openAlbum } from './open-albums';

/** A stored project, with the name that the customer knows. */
export interface NamedProject extends AlbumAddress {
  readonly name: string;
}

/**
 * Why stored projects are checked. `cart`: the customer or a friend may have changed them since they were ordered, so
 * only new findings are shown. `reorder`: the customer ordered them long ago, so all findings are shown. `changed`:
 * they were saved while the customer was about to pay, so each of them is shown.
 */
export type CheckReason = 'cart' | 'reorder' | 'changed';

/**
 * Checks stored projects before they are ordered. Returns undefined if the customer can't or doesn't want to order them
 * as they are. Ordered projects can't be changed, so a `reorder` of `lineCount` products continues without those that
 * can't be ordered any more, which are returned.
 */
export async function confirmStored(
  injector: Injector,
  projects: readonly NamedProject[],
  reason: CheckReason,
  lineCount = projects.length,
): Promise<readonly NamedProject[] | undefined> {
  const [shop, texts, photos] = [injector.get(DataService), injector.get(TranslateService), new PhotoStore()];
  const isHere = watchPage(injector.get(Router));
  const [albums] = await Promise.all([
    Promise.all(projects.map((project) => openAlbum(shop, project, photos))),
    runInInjectionContext(injector, loadEditorTexts),
  ]);
  if (!isHere()) return undefined;
  if (albums.includes('unanswered')) {
    injector.get(Toasts).error(noAnswer());
    return undefined;
  }
  const checked = albums.flatMap((album, index) => {
    // Other programs may store their projects without a document, or with one that only they can read.
    if (typeof album === 'string' || album.isNew) return [];
    const all = checkOrder([album]).filter(({ level }) => level !== 'tells');
    const findings = reason === 'reorder' ? all : withoutAccepted(album, all);
    const project = projects[index]!;
    const { name: product } = album.context.product;
    const isClear = project.name === product || projects.filter(({ name }) => name === project.name).length === 1;
    const heading = isClear ? project.name : `${project.name} (${product})`;
    const list = { heading, names: inWords(findings, [album], texts) };
    return { album, all, findings, list, project };
  });
  const stopped = checked.flatMap(({ findings, project }) =>
    findings.some(({ level }) => level === 'stops') ? project : [],
  );
  const accept = () => {
    for (const { album, all, project } of checked) if (!stopped.includes(project)) acceptFindings(album, all);
    return stopped;
  };
  const shown = reason === 'changed' ? checked : checked.filter(({ findings }) => findings.length);
  if (!shown.length) return accept();
  const needsCopies = reason === 'reorder' && stopped.length > 0;
  const isStopped = stopped.length > 0 && (!needsCopies || stopped.length === lineCount);
  const answer = await injector.get(ASK)({
    title: reason === 'changed' && !isStopped ? 'web.cart_projects_changed' : 'topmenu.page_has_issues',
    text: needsCopies ? 'web.myorders_needs_copy' : undefined,
    values: {
      d: checked.flatMap(({ project, list }) => (stopped.includes(project) ? list.heading : [])).join(', '),
    },
    lists: shown.map(({ list }) => list),
    buttons: isStopped
      ? [{ answer: 'stay', text: 'blank_page_checker.modal_close' }]
      : [
          ...(reason === 'changed' ? [{ answer: 'look', text: 'web.checkout_back_button' } as const] : []),
          { answer: 'order', text: 'blank_info_popup.blank_pages_list_save_anyway' },
        ],
  });
  return answer === 'order' ? accept() : undefined;
}
