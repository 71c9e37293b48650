import { DestroyRef, inject, signal, type Signal } from '@angular/core';
import type { Toasts } from '#web/core/toasts';

/**
 * A phone in landscape, or a small window that is magnified. There is room for little more than the open page. Same
 * condition as in `editor.css`.
 */
const LOW = '(max-height: 499.98px)';

/** In a small window, panels beside the page stay closed until the customer opens them. */
export const isSmallWindow = (): boolean => matchMedia(`(max-width: 575.98px), ${LOW}`).matches;

/** Whether the window is low, also after a phone was turned. */
export function lowWindow(): Signal<boolean> {
  const query = matchMedia(LOW);
  const isLow = signal(query.matches);
  const follow = () => isLow.set(query.matches);
  query.addEventListener('change', follow);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', follow));
  return isLow.asReadonly();
}

/**
 * Recommends portrait to customers who hold a phone in landscape, for editors with photos and pages below each other.
 */
export function askToTurnPhone(toasts: Toasts): void {
  const query = matchMedia(`${LOW} and (orientation: landscape) and (pointer: coarse)`);
  const ask = () => {
    if (query.matches) toasts.info('se.modal.landscape_view_discription_text');
  };
  ask();
  query.addEventListener('change', ask);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', ask));
}
