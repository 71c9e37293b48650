import type { Injector } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { orderUnderWay, readReturn } from '#web/shop/payment/payment-return';

/** How long after opening a page the shop is asked whether the payment has succeeded. */
const delaysMs = [1500, 6000, 15_000];

/**
 * Informs customers about payments whose end they missed, because they reloaded the page or closed the program. Each
 * page that opens afterwards asks the shop a few times. Editors leave this to the next page.
 */
export function reportMissedPayments(injector: Injector): void {
  const router = injector.get(Router);
  let timers: ReturnType<typeof setTimeout>[] = [];
  // Limits the requests for an order whose payment was abandoned.
  let questions = 12;
  const ask = async (): Promise<void> => {
    const { takesWindow } = router.routerState.snapshot.root.firstChild?.data ?? {};
    if (takesWindow || !orderUnderWay() || readReturn(location.hash) || questions-- <= 0) return;
    const { Thanks } = await import('#web/shop/payment/thanks');
    await injector.get(Thanks).thankIfPaid();
  };
  const follow = (): void => {
    timers.forEach(clearTimeout);
    timers = orderUnderWay() ? delaysMs.map((delay) => setTimeout(() => void ask(), delay)) : [];
  };
  router.events.subscribe((event) => event instanceof NavigationEnd && follow());
  follow();
}
