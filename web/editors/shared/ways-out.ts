import type { Router } from '@angular/router';
import type { PageKey } from '#editions/pages';
import { addressInLanguage, AppGlobals, getStaticPagesUrls, loadAnew, pageRoute } from '#web/core/edition/globals';
import { showUploadInProgress } from '#web/photos/upload/upload-progress';
import type { ProjectSession } from './project-session';

/** Where the menus of all editors lead. */
const links: readonly { page: PageKey; text: string; icon: string }[] = [
  { page: 'PROJECTS_PREVIEW', text: 'topmenu.home_my_project', icon: 'book-2' },
  { page: 'ORDERS_PREVIEW', text: 'topmenu.home_myorders', icon: 'package' },
  { page: 'PHOTOS_PREVIEW', text: 'topmenu.home_myphotos', icon: 'photo' },
  { page: 'ACCOUNT_PREVIEW', text: 'topmenu.home_myaccount', icon: 'settings' },
];

/** The links that lead to screens of this program. */
export const linksOf = ({ router }: ProjectSession) =>
  links
    .filter(({ page }) => router.config.some(({ path }) => path === `app/${getStaticPagesUrls()[page]}`))
    .map((link) => ({ ...link, route: pageRoute(link.page) }));

/** Another language is another address, under which the program loads anew and the project is opened again. */
export async function changeLanguage(
  router: Router,
  language: string,
  mayLeave: () => Promise<boolean>,
): Promise<void> {
  if (language === AppGlobals.lang.toUpperCase() || !(await mayLeave())) return;
  const here = router.parseUrl(router.url);
  delete here.queryParams['sessionId'];
  loadAnew(addressInLanguage(router.serializeUrl(here), language));
}

/** The project is left first, which asks about unsaved work. Photos on their way need their owner. */
export async function signOut({ user, router, modals }: ProjectSession): Promise<void> {
  if (await user.mustWait()) return showUploadInProgress(modals);
  if (await router.navigateByUrl('/')) user.signOut();
}
