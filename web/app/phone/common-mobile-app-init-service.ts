import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { GlobalService } from '#web/core/global-service';
import { usePhoneGallery } from '#web/core/phone/app-file-picker-service';
import { followLinksOutside } from '#web/core/phone/app-web-view-service';
import { backStep, parentPage } from '#web/core/phone/phone-rules';
import { NetworkService } from '../desktop/network';
import { Leaving } from '../leave-guard';

/** Connects the page to the phone app around it, once per page load. */
@Injectable({ providedIn: 'root' })
export class CommonMobileAppInitService {
  private readonly network = inject(NetworkService);
  private readonly router = inject(Router);
  private readonly global = inject(GlobalService);
  private readonly modals = inject(NgbModal);
  private readonly leaving = inject(Leaving);
  private hasStarted = false;

  async initMobileAppFeatures(): Promise<void> {
    const shell = window.phoneShell;
    if (!shell || this.hasStarted) return;
    this.hasStarted = true;
    this.network.initialize();
    usePhoneGallery();
    followLinksOutside();
    document.body.classList.add(`${shell.platform}-class`);
    shell.onBackButton((canGoBack) => {
      // The back button closes an open dialog first.
      if (this.modals.hasOpenModals()) return void this.closeDialogs();
      // Then it closes a menu that covers the page, in the same way as the button of that menu.
      const menu = document.querySelector<HTMLElement>('.menu-toggle[aria-expanded=true]');
      if (menu) return menu.click();
      const { url } = this.router;
      const previous = this.global.getPreviousUrl();
      const step = backStep(url, canGoBack, previous);
      if (step === 'exit') shell.exit();
      else if (step === 'previous') void this.router.navigateByUrl(previous!);
      else void this.router.navigateByUrl(parentPage(url), { replaceUrl: true });
    });
    await shell.settleBars('#000000');
  }

  private async closeDialogs(): Promise<void> {
    if (await this.leaving.mayLeave(null, true)) this.modals.dismissAll();
  }
}
