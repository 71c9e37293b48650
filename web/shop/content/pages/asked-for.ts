import { afterRenderEffect, computed, InjectionToken, inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, Scroll } from '@angular/router';
import { filter } from 'rxjs';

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

/** Scrolls to the element that a link asks for, also when the same link is followed again. */
export function scrollToAsked(find: () => Element | null | undefined): void {
  // The router scrolls to the top after each link, also when only the query changes.
  const scrolled = toSignal(inject(Router).events.pipe(filter((event) => event instanceof Scroll)));
  afterRenderEffect(() => {
    scrolled();
    const place = find();
    if (!place) return;
    // Stops the router's scrolling to the top, which would continue if the element is already in view.
    scrollBy({ top: -1, behavior: 'instant' });
    place.scrollIntoView({ behavior: 'instant' });
  });
}
