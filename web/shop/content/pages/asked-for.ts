import { computed, InjectionToken, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';

/** Block and entry of it that a link may ask for. */
export type AskedFor = Readonly<Partial<Record<'id' | 'item', string>>>;

/** What the link asked for that led to the page. A page in a dialog has a link of its own. */
export const ASKED_FOR = new InjectionToken<Signal<AskedFor>>('what the link asked for', {
  providedIn: 'root',
  factory: () => {
    const navigation = inject(Router).lastSuccessfulNavigation;
    return computed(() => (navigation()?.finalUrl?.queryParams as AskedFor | undefined) ?? {});
  },
});
