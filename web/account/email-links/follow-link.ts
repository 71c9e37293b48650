import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { CanActivateFn, NavigationEnd, Params, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import type { MailLink } from './mail-links';

/** Leads a link of one of the shop's mails to the home page, and shows there what came of it. */
export const followMailLink =
  (link: MailLink): CanActivateFn =>
  ({ queryParams }) => {
    const router = inject(Router);
    const injector = inject(EnvironmentInjector);
    void showResult(router, injector, link, queryParams);
    return router.parseUrl('/');
  };

async function showResult(router: Router, injector: EnvironmentInjector, link: MailLink, query: Params): Promise<void> {
  await firstValueFrom(router.events.pipe(filter((event) => event instanceof NavigationEnd)));
  const { mailLinks } = await import('./mail-links');
  await runInInjectionContext(injector, () => mailLinks[link]((name) => String(query[name] ?? '')));
}
