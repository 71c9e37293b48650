import { DestroyRef, inject } from '@angular/core';
import { CanDeactivateFn } from '@angular/router';
import { ASK } from './ask';

/** A screen that may hold work which leaving would lose. */
export interface HoldsWork {
  /** True when nothing would be lost. */
  canDeactivate(): boolean | Promise<boolean>;
}

/** Guard of routes whose screen may hold unsaved work: asks before it is lost. */
export const askBeforeLeaving: CanDeactivateFn<Partial<HoldsWork> | null> = async (screen) => {
  const ask = inject(ASK);
  if ((await screen?.canDeactivate?.()) ?? true) return true;
  const answer = await ask({
    title: 'web.leave_before_popup_title',
    text: 'web.leave_before_popup_message',
    buttons: [
      { answer: 'stay', text: 'web.leave_before_popup_cancel_cta' },
      { answer: 'leave', text: 'web.leave_before_popup_ok_cta' },
    ],
  });
  return answer === 'leave';
};

/** Lets the window ask before it closes or reloads, for as long as the calling screen lives and `isAtRisk` holds. */
export function warnBeforeUnload(isAtRisk: () => boolean): void {
  const warn = (event: BeforeUnloadEvent) => isAtRisk() && event.preventDefault();
  window.addEventListener('beforeunload', warn);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('beforeunload', warn));
}
