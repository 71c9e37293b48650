import { computed, InjectionToken, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';

/** The block, and the entry within it, that a link may ask for. */
export type AskedFor = Readonly<Partial<Record<'id' | 'item', string>>>;

/** The block and entry that the page's link asked for. A page in a dialog has its own link. */
export const ASKED_FOR = new InjectionToken<Signal<AskedFor>>('what the link asked for', {
  providedIn: 'root',
  factory: () => {
    const navigation = inject(Router).lastSuccessfulNavigation;
    return computed(() => (navigation()?.finalUrl?.queryParams as AskedFor | undefined) ?? {});
  },
});
