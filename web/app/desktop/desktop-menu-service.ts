import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { PageMenuItem } from '#host/bridge-contract';
import { pageRoute } from '#web/core/edition/globals';

/** Texts that the host shows in its own menu and dialogs. */
const hostTexts = [
  'desktopMenu_aboutUs',
  'desktopMenu_userCheckForUpdateMenuLabel',
  'desktopMenu_quitApp',
  'leave_before_popup_title',
  'leave_before_popup_message',
  'leave_before_popup_cancel_cta',
  'leave_before_popup_ok_cta',
  'desktop_crashed_title',
  'desktop_crashed_message',
];

const legalPages = [
  ['appmenu_legal_agb', 'AGB'],
  ['appmenu_legal_privacy', 'PRIVACYPOLICY_PREVIEW'],
  ['appmenu_legal_impressum', 'IMPRESSUM'],
] as const;

/** Sends the texts and the legal pages for the application menu to the host. */
@Injectable({ providedIn: 'root' })
export class DesktopMenuService {
  private readonly texts = inject(TranslateService);

  prepareDesktopMenu(): void {
    const bridge = window.desktopBridge!;
    bridge.sendToMain(Object.fromEntries(hostTexts.map((name) => [name, this.textOf(name)])));
    const submenu: PageMenuItem[] = legalPages
      .map(([name, page]) => ({ label: this.textOf(name), routerLink: pageRoute(page) }))
      .filter(({ label }) => label);
    const label = this.textOf('appmenu_legal');
    if (label && submenu.length) bridge.addMenuItems([{ label, submenu }]);
    else console.warn('Static URLs or web data for legal menu items are not available.');
  }

  /** A text of the shop; empty when there is none. */
  textOf(name: string): string {
    const key = `web.${name}`;
    const text = String(this.texts.instant(key));
    return text === key ? '' : text;
  }
}
