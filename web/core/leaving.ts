import { DestroyRef, inject } from '@angular/core';
import type { Router } from '@angular/router';

/** A screen that may hold work which leaving would lose. */
export interface HoldsWork {
  /** True when nothing would be lost. */
  canDeactivate(): boolean | Promise<boolean>;
}

/** Marks a change of the address that only follows the open project: nobody leaves, and nothing is opened. */
export const STAYS_OPEN = 'stays-open';

/** Whether the address is changing only to follow the open project. */
export const staysOpen = (router: Router): boolean => router.currentNavigation()?.extras.info === STAYS_OPEN;

/** Lets the window ask before it closes or reloads, for as long as the calling screen lives and `isAtRisk` holds. */
export function warnBeforeUnload(isAtRisk: () => boolean): void {
  const warn = (event: BeforeUnloadEvent) => isAtRisk() && event.preventDefault();
  window.addEventListener('beforeunload', warn);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('beforeunload', warn));
}

/** What would be lost; `leave_…` of the shop's texts says it. */
export type Loss = 'entries' | 'photo' | 'dates' | 'choice' | 'payment';

const held = new Map<() => boolean, Loss>();

/**
 * Whoever leaves is asked first, for as long as the calling dialog lives and `isAtRisk` holds: by Back, by a link, or with
 * the window. A payment isn't left at all, but for the bank's page.
 */
export function holdWork(loss: Loss, isAtRisk: () => boolean): void {
  if (loss !== 'payment') warnBeforeUnload(isAtRisk);
  held.set(isAtRisk, loss);
  inject(DestroyRef).onDestroy(() => held.delete(isAtRisk));
}

/** What the open dialogs would lose. */
export const heldWork = (): Loss | undefined => [...held].find(([isAtRisk]) => isAtRisk())?.[1];

/** Whether the window would ask before it loads anew. */
export const hasWorkAtRisk = (): boolean => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
