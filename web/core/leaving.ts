import { DestroyRef, inject } from '@angular/core';

/** A screen that may hold work which leaving would lose. */
export interface HoldsWork {
  /** True when nothing would be lost. */
  canDeactivate(): boolean | Promise<boolean>;
}

/** Marks a change of the address that only follows the open project: nobody leaves, and nothing is opened. */
export const STAYS_OPEN = 'stays-open';

/** Lets the window ask before it closes or reloads, for as long as the calling screen lives and `isAtRisk` holds. */
export function warnBeforeUnload(isAtRisk: () => boolean): void {
  const warn = (event: BeforeUnloadEvent) => isAtRisk() && event.preventDefault();
  window.addEventListener('beforeunload', warn);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('beforeunload', warn));
}

/** Whether the window would ask before it loads anew. */
export const hasWorkAtRisk = (): boolean => !dispatchEvent(new Event('beforeunload', { cancelable: true }));
