import { browserOptions, leftBy, type WebViewRequest } from './phone-rules';

/**
 * Shows somebody else's page in the phone's browser, from which the program's own page could not come back. True when
 * that page has left something in local storage; a customer who closes it finds the program loaded anew.
 */
export async function openWebView(request: WebViewRequest): Promise<boolean> {
  const { browser } = window.phoneShell!;
  const end = addListeners(request.isTransfer);
  const hasResult = await browser.open(browserOptions(request)).then(
    () => end,
    (error: unknown) => {
      console.error('Payment WebView ERROR ', error);
      browser.removeAllListeners();
      return false;
    },
  );
  if (hasResult) await browser.close();
  else location.reload();
  return hasResult;
}

/** A phone's app has one window: links that open another one lead to its browser from now on. */
export function followLinksOutside(): void {
  document.addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[target=_blank]');
    if (!link || !/^https?:/.test(link.href)) return;
    event.preventDefault();
    void window.phoneShell!.browser.open(browserOptions({ url: link.href, title: link.textContent?.trim() }));
  });
}

function addListeners(isTransfer?: boolean): Promise<boolean> {
  const { browser } = window.phoneShell!;
  return new Promise((resolve) => {
    const settle = (hasResult: boolean): void => {
      browser.removeAllListeners();
      resolve(hasResult);
    };
    browser.onAddress((address) => {
      const left = leftBy(address, isTransfer);
      if (!left) return;
      localStorage.setItem(left.key, left.value);
      settle(true);
    });
    browser.onClosed(() => settle(false));
  });
}
