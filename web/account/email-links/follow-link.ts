import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, NavigationEnd, NavigationSkipped, type Params, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { readUserInfo } from '#web/api/session/user-info';
import { afterPayment } from '#web/shop/payment/is-paying';
import { type MailLink, mailLinkNames } from './mail-link-names';

/** Guard for the routes of links in e-mails. Opens the home page and shows the result of the link there. */
export const followMailLink =
  (link: MailLink): CanActivateFn =>
  ({ queryParams }, { url }) => {
    const router = inject(Router);
    const injector = inject(EnvironmentInjector);
    void pageShown(router).then(async () => {
      if (window.desktopBridge || readUserInfo() || !(await openInProgram(url)))
        return showResult(injector, link, queryParams);
      const { tellOpenedInProgram } = await import('./mail-links');
      return runInInjectionContext(injector, tellOpenedInProgram);
    });
    return router.parseUrl('/');
  };

/**
 * Handles a link from an e-mail that was passed to the program. Shows the result above the current page, so that
 * customers don't have to leave their work, and after a payment that is under way. Returns false for other links.
 */
export function openMailLink(injector: EnvironmentInjector, link: string): boolean {
  const [, url, name] = /^\w+:\/(\/app\/([\w-]+)(?:[/?].*)?)$/.exec(link) ?? [];
  const known = mailLinkNames.find((each) => each === name);
  if (!known) return false;
  const router = injector.get(Router);
  const { queryParams } = router.parseUrl(url!);
  void (router.navigated ? Promise.resolve() : pageShown(router))
    .then(afterPayment)
    .then(() => showResult(injector, known, queryParams));
  return true;
}

/** Resolves when a page is shown, even if it is the one that was already open. */
const pageShown = (router: Router): Promise<unknown> =>
  firstValueFrom(
    router.events.pipe(filter((event) => event instanceof NavigationEnd || event instanceof NavigationSkipped)),
  );

async function showResult(injector: EnvironmentInjector, link: MailLink, query: Params): Promise<void> {
  const { mailLinks } = await import('./mail-links');
  await runInInjectionContext(injector, () => mailLinks[link](query));
}

/**
 * Customers open e-mails in a browser, but are signed in to the program. Only the program's own server accepts the
 * link.
 */
const openInProgram = (url: string): Promise<boolean> =>
  fetch('/open', { method: 'POST', body: url }).then(
    ({ status }) => status === 204,
    () => false,
  );
