import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';

/** The little that distant screens share and no room owns. */
@Injectable({ providedIn: 'root' })
export class GlobalService {
  /** Products in the cart, as the badge of the header shows it; whoever learns a new number from the shop sets it. */
  readonly cartLength = signal(0);

  /** The way to this page. A step back shortens it, so that the next one leads further and not here again. */
  private readonly way: string[] = [];

  constructor() {
    const router = inject(Router);
    const { way } = this;
    if (router.navigated) way.push(router.url);
    router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      const { trigger, extras } = router.currentNavigation() ?? {};
      // The router says so of every address that it has from the window, too.
      if (trigger === 'imperative' && extras?.replaceUrl) way.pop();
      const url = event.urlAfterRedirects;
      if (url === way.at(-2)) way.pop();
      else if (url !== way.at(-1)) way.push(url);
    });
  }

  /** Where the customer was before this page. */
  getPreviousUrl(): string | undefined {
    return this.way.at(-2);
  }
}
