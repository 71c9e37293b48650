import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, NavigationEnd, type Params, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { readUserInfo } from '#web/api/session/user-info';
import type { MailLink } from './mail-links';

/** Leads a link of one of the shop's mails to the home page, and shows there what came of it. */
export const followMailLink =
  (link: MailLink): CanActivateFn =>
  ({ queryParams }, { url }) => {
    const router = inject(Router);
    const injector = inject(EnvironmentInjector);
    void showResult(router, injector, { link, query: queryParams, url });
    return router.parseUrl('/');
  };

/** The route that a link of the program's own scheme names, where it is one of the mailed ones. */
export const mailRouteOf = (link: string): string | undefined =>
  /^\w+:\/(\/app\/(reset-password|register-confirmation|confirm-email)\/?\?.*)$/.exec(link)?.[1];

async function showResult(
  router: Router,
  injector: EnvironmentInjector,
  { link, query, url }: { link: MailLink; query: Params; url: string },
): Promise<void> {
  await firstValueFrom(router.events.pipe(filter((event) => event instanceof NavigationEnd)));
  const { mailLinks, tellOpenedInProgram } = await import('./mail-links');
  if (!window.desktopBridge && !readUserInfo() && (await openInProgram(url)))
    return runInInjectionContext(injector, () => tellOpenedInProgram());
  await runInInjectionContext(injector, () => mailLinks[link]((name) => String(query[name] ?? '')));
}

/** Mails are read in a browser, but the customer is signed in to the program. Only its own server takes the link. */
const openInProgram = (url: string): Promise<boolean> =>
  fetch('/open', { method: 'POST', body: url }).then(
    ({ status }) => status === 204,
    () => false,
  );
