import { DestroyRef, inject } from '@angular/core';
import type { Router } from '@angular/router';

/** A screen whose unsaved work would be lost on leaving. */
export interface HoldsWork {
  /** True when nothing would be lost. */
  canDeactivate(): boolean | Promise<boolean>;
}

/** Marks a navigation that only updates the address of the open project. Nothing is closed or opened. */
export const STAYS_OPEN = 'stays-open';

/** Whether the current navigation only updates the address of the open project. */
export const staysOpen = (router: Router): boolean => router.currentNavigation()?.extras.info === STAYS_OPEN;

/** The part of an address that names the page. */
export const pathOf = (url: string): string => url.split(/[?#]/)[0]!;

/** Whether the customer is on the way to another page. */
export function isLeaving(router: Router): boolean {
  const next = router.currentNavigation();
  return !!next && !staysOpen(router) && pathOf(String(next.finalUrl ?? next.extractedUrl)) !== pathOf(router.url);
}

/**
 * Returns a function that tells whether the customer still stays on the current page. After a wait, nothing that was
 * started on a page may open another page or a dialog if the customer has left, or is about to leave.
 */
export function watchPage(router: Router): () => boolean {
  const page = pathOf(router.url);
  return () => pathOf(router.url) === page && !isLeaving(router);
}

/** Makes the window ask before it closes or reloads while `isAtRisk` returns true. Ends with the calling component. */
export function warnBeforeUnload(isAtRisk: () => boolean): void {
  const warn = (event: BeforeUnloadEvent) => isAtRisk() && event.preventDefault();
  window.addEventListener('beforeunload', warn);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('beforeunload', warn));
}

/** What would be lost. Each value has a text `leave_…`. */
export type Loss = 'entries' | 'photo' | 'dates' | 'choice' | 'payment';

const held = new Map<() => boolean, Loss>();

/**
 * Asks before the customer leaves by Back, a link or closing the window while `isAtRisk` returns true. Ends with the
 * calling dialog. A payment can only be left for the bank's page.
 */
export function holdWork(loss: Loss, isAtRisk: () => boolean): void {
  if (loss !== 'payment') warnBeforeUnload(isAtRisk);
  held.set(isAtRisk, loss);
  inject(DestroyRef).onDestroy(() => held.delete(isAtRisk));
}

/** What would be lost if the open dialogs closed. */
export const heldWork = (): Loss | undefined => [...held].find(([isAtRisk]) => isAtRisk())?.[1];

/** Whether the window would ask before it reloads. */
export const hasWorkAtRisk = (): boolean => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
