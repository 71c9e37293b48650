import type { Injector } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { orderUnderWay, readReturn } from '#web/shop/payment/payment-return';

/** When it is asked after a page has opened whether the payment has gone through meanwhile. */
const delaysMs = [1500, 6000, 15_000];

/**
 * Tells of payments whose end nobody saw. Whoever loads the page anew or ends the program while a payment is on its way
 * has paid without hearing so. Each page that opens afterwards asks the shop, a few times; editors leave it to the page
 * that follows them.
 */
export function tellOfLostPayments(injector: Injector): void {
  const router = injector.get(Router);
  let timers: ReturnType<typeof setTimeout>[] = [];
  // An order that nobody goes on paying isn't asked for without end.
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
