import { DestroyRef, effect, inject, type ResourceRef, untracked } from '@angular/core';
import { askAgain } from './ask-again';

/**
 * Has a place that lacks an answer ask once more by itself, as long as it is there: when the shop is back, and when somebody
 * looks at it again. `isMissing` is false while it is being asked for.
 */
export function mendWhenBack(isMissing: () => boolean, ask: () => unknown): void {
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

/** A resource whose loader answers nothing where the shop didn't: `mendWhenBack` has it loaded again. */
export function mending<Kind extends ResourceRef<unknown>>(list: Kind): Kind {
  mendWhenBack(
    () => list.status() === 'resolved' && list.value() === undefined,
    () => list.reload(),
  );
  return list;
}
