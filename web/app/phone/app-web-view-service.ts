import { Injectable } from '@angular/core';
import { browserOptions, leftBy, OldShop, WebViewRequest } from './phone-rules';

/** Shows payment pages in the phone's browser and catches the way back. */
@Injectable({ providedIn: 'root' })
export class AppWebViewService {
  private readonly browser = window.phoneShell!.browser;

  async openWebView(request: WebViewRequest, hasBlankToolbar = false): Promise<void> {
    await this.browser.open(browserOptions(request, hasBlankToolbar));
  }

  /** True when the customer came back with something for the page, false when they closed the browser. */
  addListeners(oldShop?: OldShop): Promise<boolean> {
    return new Promise((resolve) => {
      const settle = (hasResult: boolean): void => {
        this.browser.removeAllListeners();
        resolve(hasResult);
      };
      this.browser.onAddress((address) => {
        const left = leftBy(address, oldShop);
        if (!left) return;
        localStorage.setItem(left.key, left.value);
        settle(true);
      });
      this.browser.onClosed((address) => {
        if (leftBy(address)?.key === 'MOBILEAPP_REDIRECTURL') return;
        settle(false);
        location.reload();
      });
    });
  }

  closeWebView(): Promise<void> {
    return this.browser.close();
  }
}
