import { DestroyRef, inject, signal, type Signal } from '@angular/core';
import type { Toasts } from '#web/core/toasts';

/** A phone held across, or a small window that is magnified: little more than the open page has room. As `editor.css`. */
const LOW = '(max-height: 499.98px)';

/** Panels beside the page wait there until somebody wants them. */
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

/** Whoever holds a phone across learns that upright is better, where photos and pages lie below each other. */
export function askToTurnPhone(toasts: Toasts): void {
  const query = matchMedia(`${LOW} and (orientation: landscape) and (pointer: coarse)`);
  const ask = () => {
    if (query.matches) toasts.info('se.modal.landscape_view_discription_text');
  };
  ask();
  query.addEventListener('change', ask);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', ask));
}
