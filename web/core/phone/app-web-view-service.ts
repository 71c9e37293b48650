import { browserOptions, leftBy, type WebViewRequest } from './phone-rules';

/**
 * Shows an external page in the browser of the phone app, because the program couldn't return from it in its own
 * window. Resolves to true if the page left a result in local storage. Otherwise the program reloads.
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

/** The phone app has a single window, so links that open a new one are shown in the app's browser. */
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
