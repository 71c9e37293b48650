import { inject, Injectable, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';

/** The little that distant screens share and no room owns. */
@Injectable({ providedIn: 'root' })
export class GlobalService {
  /** Products in the cart, as the badge of the header shows it; whoever learns a new number from the shop sets it. */
  readonly cartLength = signal(0);

  private currentUrl = inject(Router).url;
  private previousUrl?: string;

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      this.previousUrl = this.currentUrl;
      this.currentUrl = event.urlAfterRedirects;
    });
  }

  /** Where the customer was before this page. */
  getPreviousUrl(): string | undefined {
    return this.previousUrl;
  }
}
