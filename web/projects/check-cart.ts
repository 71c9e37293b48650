import { type Injector, runInInjectionContext } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { ASK } from '#web/core/ask';
import { loadEditorTexts } from '#web/core/language/texts';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { checkOrder } from '#web/document/order-check';
import { PhotoStore } from '#web/photos/photo-store';
import { acceptFindings, withoutAccepted } from './accepted-findings';
import { inWords } from './findings-in-words';
import { type AlbumAddress, openAlbum } from './open-albums';

/** A project in the cart, with the name that the customer sees there. */
export interface ProjectInCart extends AlbumAddress {
  readonly name: string;
}

/**
 * Checks the projects in the cart, because the customer or a friend may have changed them since they were ordered.
 * Shows what is new, and returns whether the customer can and wants to pay for the projects as they are.
 */
export async function checkCart(injector: Injector, projects: readonly ProjectInCart[]): Promise<boolean> {
  const [shop, texts, photos] = [injector.get(DataService), injector.get(TranslateService), new PhotoStore()];
  const [albums] = await Promise.all([
    Promise.all(projects.map((project) => openAlbum(shop, project, photos))),
    runInInjectionContext(injector, loadEditorTexts),
  ]);
  if (albums.includes('unanswered')) {
    injector.get(Toasts).error(noAnswer());
    return false;
  }
  const changed = albums.flatMap((album, index) => {
    if (typeof album === 'string') return [];
    const { albumCode, name } = projects[index]!;
    const findings = withoutAccepted(albumCode, checkOrder([album])).filter(({ level }) => level !== 'tells');
    return findings.length
      ? { albumCode, findings, list: { heading: name, names: inWords(findings, [album], texts) } }
      : [];
  });
  if (!changed.length) return true;
  const isStopped = changed.some(({ findings }) => findings.some(({ level }) => level === 'stops'));
  const answer = await injector.get(ASK)({
    title: 'topmenu.page_has_issues',
    lists: changed.map(({ list }) => list),
    buttons: isStopped
      ? [{ answer: 'stay', text: 'blank_page_checker.modal_close' }]
      : [{ answer: 'order', text: 'blank_info_popup.blank_pages_list_save_anyway' }],
  });
  if (answer !== 'order') return false;
  for (const { albumCode, findings } of changed) acceptFindings(albumCode, findings);
  return true;
}
