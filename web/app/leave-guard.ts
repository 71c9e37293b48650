import { inject, Injectable } from '@angular/core';
import { type CanDeactivateFn, NavigationCancel, NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { ASK } from '#web/core/ask';
import { heldWork, type HoldsWork, pathOf, staysOpen } from '#web/core/leaving';
import { hasTyped, noticeTyping } from '#web/core/unsaved-entries';

/** The part of the Navigation API that the older History API lacks. */
interface History {
  readonly currentEntry: { readonly key: string } | null;
  traverseTo(key: string): { readonly finished: Promise<unknown> };
}

/** Asks before the customer leaves unsaved work. Asks only once, even if the customer goes back several times. */
@Injectable({ providedIn: 'root' })
export class Leaving {
  private readonly router = inject(Router);
  private readonly ask = inject(ASK);
  private readonly history = (window as { navigation?: History }).navigation;
  /** Key of the current page in the browser history. */
  private shown = this.history?.currentEntry?.key;
  private answer?: Promise<boolean>;

  constructor() {
    noticeTyping();
    addEventListener('beforeunload', (event) => hasTyped('page', true) && event.preventDefault());
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.shown = this.history?.currentEntry?.key;
    });
  }

  mayLeave(screen: Partial<HoldsWork> | null, isSamePage: boolean): boolean | Promise<boolean> {
    const isByProgram = this.router.currentNavigation()?.trigger === 'imperative';
    const loss = heldWork() ?? (hasTyped(isSamePage ? 'dialog' : 'page', isByProgram) ? 'entries' : undefined);
    if (!loss && !screen?.canDeactivate) return true;
    return (this.answer ??= this.decide(screen, loss).finally(() => (this.answer = undefined)));
  }

  private async decide(screen: Partial<HoldsWork> | null, loss: ReturnType<typeof heldWork>): Promise<boolean> {
    const mayGo = (!loss || (await this.accepts(loss))) && ((await screen?.canDeactivate?.()) ?? true);
    if (!mayGo) await this.goBackToShown();
    return mayGo;
  }

  private async accepts(loss: NonNullable<ReturnType<typeof heldWork>>): Promise<boolean> {
    if (loss === 'payment') return false;
    const answer = await this.ask({
      title: 'web.leave_before_popup_title',
      text: `web.leave_${loss}`,
      buttons: [
        { answer: 'leave', text: 'web.leave_before_popup_ok_cta' },
        { answer: 'stay', text: 'web.leave_before_popup_cancel_cta' },
      ],
    });
    return answer === 'leave';
  }

  /** Reverts a step back in the browser. Otherwise the router would replace other history entries with this page. */
  private async goBackToShown(): Promise<void> {
    const { history, shown } = this;
    if (!history || !shown || history.currentEntry?.key === shown) return;
    // The router notices the step a moment later, and then cancels what it was about to do.
    const dropped = firstValueFrom(this.router.events.pipe(filter((event) => event instanceof NavigationCancel)));
    const hasMoved = await history.traverseTo(shown).finished.then(
      () => true,
      () => false,
    );
    if (hasMoved) await dropped;
  }
}

/** Guard of every page. Doesn't ask if only the address of the open project changes. */
export const mayLeavePage: CanDeactivateFn<Partial<HoldsWork> | null> = (
  screen,
  _route,
  { url: from },
  { url: to },
) => {
  if (staysOpen(inject(Router))) return true;
  const isSamePage = pathOf(from) === pathOf(to);
  return inject(Leaving).mayLeave(isSamePage ? null : screen, isSamePage);
};

/** Doesn't ask before another project opens, because it opens next to those that are already open. */
export const mayLeaveTabs: typeof mayLeavePage = (screen, route, from, to) =>
  /^\/editor\b/.test(to.url) || mayLeavePage(screen, route, from, to);
