/*
 * Wires the events of the desktop host to the page: menu clicks, deep links and requests to check
 * for updates. Afterwards it sends the translated texts to the host and looks for an update. It
 * needs `window.desktopBridge`, so it must only be created inside the desktop program.
 */
import { EnvironmentInjector, inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { openMailLink } from '#web/account/email-links/follow-link';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals, localizedUrl } from '#web/core/edition/globals';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { isPaying } from '#web/shop/payment/is-paying';
import { orderUnderWay } from '#web/shop/payment/payment-return';
import { DesktopMenuService } from './desktop-menu-service';
import { NetworkService } from './network';
import { DesktopUpdates } from './updates';

/** Connects the page to the desktop program around it, once per page load. */
@Injectable({ providedIn: 'root' })
export class CommonDesktopAppInitService {
  private readonly injector = inject(EnvironmentInjector);
  private readonly translations = inject(TranslateService);
  private readonly texts = inject(SHOP_TEXTS);
  private readonly menu = inject(DesktopMenuService);
  private readonly network = inject(NetworkService);
  private readonly updates = inject(DesktopUpdates);

  async initDesktopAppFeatures(): Promise<void> {
    const bridge = window.desktopBridge!;
    this.network.initialize();
    bridge.setOemAndLanguage(EnvironmentConfig.oemCode, AppGlobals.lang);
    bridge.redirectOnMenuClick((link) => bridge.openNewWindow(localizedUrl(link)));
    // The handlers are registered before the first `await`, so that a link or menu click isn't
    // missed while the texts are still loading.
    bridge.onDeepLink((link) => {
      // The link has already brought the window to the front. Reloading it would lose the payment.
      if (openMailLink(this.injector, link) || isPaying() || orderUnderWay()) return;
      bridge.reloadWindow(localizedUrl('/'));
    });
    bridge.onMenuCheckForUpdates(() => void this.updates.checkAppInstalledVersion(true));

    await this.texts;
    // Sent once at once, because `onLangChange` only reports later changes.
    this.sendTexts();
    // The texts of the shop may arrive later.
    this.translations.onLangChange.subscribe(() => this.sendTexts());
    // Without `true` the check stays quiet about failures, and opens a dialog by itself only if
    // the version is no longer supported.
    await this.updates.checkAppInstalledVersion();
  }

  private sendTexts(): void {
    this.menu.prepareDesktopMenu();
    // `textOf` returns an empty string for a missing text, which becomes `undefined` here.
    const [message, later, install, title] = ['message', 'later', 'install_now', 'title'].map(
      (name) => this.menu.textOf(`desktop_auto_update_${name}`) || undefined,
    );
    window.desktopBridge!.autoUpdateText(message, later, install, title);
  }
}
