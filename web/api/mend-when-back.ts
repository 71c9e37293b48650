import { DestroyRef, effect, inject, type ResourceRef, untracked } from '@angular/core';
import { askAgain } from './ask-again';

/**
 * Requests missing content again when the shop is back, and when the customer returns to the window. Ends with the
 * calling component. `isMissing` has to be false during a request.
 */
export function retryWhenBack(isMissing: () => boolean, ask: () => unknown): void {
  let isAsking = false;
  const mend = () =>
    untracked(async () => {
      if (isAsking || !isMissing()) return;
      isAsking = true;
      await Promise.resolve(ask()).finally(() => (isAsking = false));
    });
  effect(() => void (askAgain.back() && mend()));
  const end = new AbortController();
  inject(DestroyRef).onDestroy(() => end.abort());
  for (const event of ['focus', 'online']) addEventListener(event, mend, { signal: end.signal });
}

/** Reloads a resource when the shop is back, if its loader returned undefined because the shop didn't answer. */
export function reloadWhenBack<Kind extends ResourceRef<unknown>>(list: Kind): Kind {
  retryWhenBack(
    () => list.status() === 'resolved' && list.value() === undefined,
    () => list.reload(),
  );
  return list;
}
