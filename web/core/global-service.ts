import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';

/** State that unrelated screens share. */
@Injectable({ providedIn: 'root' })
export class GlobalService {
  /** Number of products in the cart, for the badge in the header. Set whenever the shop returns a new number. */
  readonly cartLength = signal(0);

  /** The pages that led to the current one. Going back shortens the list, so that the next step back leads further. */
  private readonly way: string[] = [];

  constructor() {
    const router = inject(Router);
    const { way } = this;
    if (router.navigated) way.push(router.url);
    router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      const { trigger, extras } = router.currentNavigation() ?? {};
      // The router also sets `replaceUrl` on navigations that the browser started.
      if (trigger === 'imperative' && extras?.replaceUrl) way.pop();
      const url = event.urlAfterRedirects;
      if (url === way.at(-2)) way.pop();
      else if (url !== way.at(-1)) way.push(url);
    });
  }

  /** Address of the page before the current one. */
  getPreviousUrl(): string | undefined {
    return this.way.at(-2);
  }
}
