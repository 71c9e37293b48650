import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { type CanActivateFn, NavigationEnd, NavigationSkipped, type Params, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { readUserInfo } from '#web/api/session/user-info';
import { type MailLink, mailLinkNames } from './mail-link-names';

/** Leads the address of a mailed link to the home page, and shows there what came of it. */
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
 * Takes a mailed link that was handed to the program. What came of it shows above whatever is open there, so that no work
 * has to be left for it. False for links that aren't of the mails.
 */
export function openMailLink(injector: EnvironmentInjector, link: string): boolean {
  const [, url, name] = /^\w+:\/(\/app\/([\w-]+)(?:[/?].*)?)$/.exec(link) ?? [];
  const known = mailLinkNames.find((each) => each === name);
  if (!known) return false;
  const router = injector.get(Router);
  const { queryParams } = router.parseUrl(url!);
  void (router.navigated ? Promise.resolve() : pageShown(router)).then(() => showResult(injector, known, queryParams));
  return true;
}

/** Settles when a page is shown, which may be the very one that was open. */
const pageShown = (router: Router): Promise<unknown> =>
  firstValueFrom(
    router.events.pipe(filter((event) => event instanceof NavigationEnd || event instanceof NavigationSkipped)),
  );

async function showResult(injector: EnvironmentInjector, link: MailLink, query: Params): Promise<void> {
  const { mailLinks } = await import('./mail-links');
  await runInInjectionContext(injector, () => mailLinks[link](query));
}

/** Mails are read in a browser, but the customer is signed in to the program. Only its own server takes the link. */
const openInProgram = (url: string): Promise<boolean> =>
  fetch('/open', { method: 'POST', body: url }).then(
    ({ status }) => status === 204,
    () => false,
  );
