import type { Router } from '@angular/router';
import type { PageKey } from '#editions/pages';
import { addressInLanguage, AppGlobals, getStaticPagesUrls, reloadAt, pageRoute } from '#web/core/edition/globals';
import { showUploadInProgress } from '#web/photos/upload/upload-progress';
import type { ProjectSession } from './project-session';

/** Links in the menus of all editors. */
const links: readonly { page: PageKey; text: string; icon: string }[] = [
  { page: 'PROJECTS_PREVIEW', text: 'topmenu.home_my_project', icon: 'book-2' },
  { page: 'ORDERS_PREVIEW', text: 'topmenu.home_myorders', icon: 'package' },
  { page: 'PHOTOS_PREVIEW', text: 'topmenu.home_myphotos', icon: 'photo' },
  { page: 'ACCOUNT_PREVIEW', text: 'topmenu.home_myaccount', icon: 'settings' },
];

/** The links to screens that exist in this program. */
export const linksOf = ({ router }: ProjectSession) =>
  links
    .filter(({ page }) => router.config.some(({ path }) => path === `app/${getStaticPagesUrls()[page]}`))
    .map((link) => ({ ...link, route: pageRoute(link.page) }));

/** Each language has an address of its own. The program reloads there and opens the project again. */
export async function changeLanguage(
  router: Router,
  language: string,
  mayLeave: () => Promise<boolean>,
): Promise<void> {
  if (language === AppGlobals.lang.toUpperCase() || !(await mayLeave())) return;
  const here = router.parseUrl(router.url);
  for (const name of ['sessionId', 'lang']) delete here.queryParams[name];
  reloadAt(addressInLanguage(router.serializeUrl(here), language));
}

/**
 * Leaves the project first, which asks about unsaved work. Not possible during an upload, which needs the owner of the
 * photos.
 */
export async function signOut({ user, router, modals }: ProjectSession): Promise<void> {
  if (await user.mustWait()) return showUploadInProgress(modals);
  if (await router.navigateByUrl('/')) user.signOut();
}
