/*
 * Starts the Angular program and puts off whatever the first page can do without. Session check,
 * missed payments and shop addresses follow once the browser is idle, or after 3 seconds at the
 * latest, and then the features of a phone or desktop shell, if there is one.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { config } from './config';
import { reportMissedPayments } from './lost-payments';
import { Root } from './root';
import { followShopAddresses, makeAddressesReactive } from './shop-addresses';

export async function startProgram(): Promise<void> {
  // Has to come before the bootstrap: a template that had read a plain address wouldn't follow
  // later changes.
  makeAddressesReactive();
  const { injector } = await bootstrapApplication(Root, config);
  // Everything below waits for the first page.
  await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 3000 }));
  void injector.get(UserSessionService).checkSession();
  reportMissedPayments(injector);
  void followShopAddresses(injector.get(DataService));
  if (!window.desktopBridge && !window.phoneShell) return;
  if (window.phoneShell) {
    const { CommonMobileAppInitService } = await import('./phone/common-mobile-app-init-service');
    await injector.get(CommonMobileAppInitService).initMobileAppFeatures();
  } else {
    const { CommonDesktopAppInitService } = await import('./desktop/common-desktop-app-init-service');
    await injector.get(CommonDesktopAppInitService).initDesktopAppFeatures();
  }
}
