/*
 * Starts the app server and a mobile Chromium window, and connects the program in it to a
 * simulated phone app. The script from `shell.ts` runs inside the page and calls `askPhone`, which
 * opens or closes the built-in browser, stores the orientation or ends the app. News from that
 * browser goes back to the page as window events. The function and the script must be in place
 * before the page loads the program.
 */
import { buildSync } from 'esbuild';
import { fileURLToPath } from 'node:url';
import { type BrowserContext, chromium, type Page } from 'playwright';
import type { Edition } from '#editions/editions';
import { bootFlags } from '#host/boot-flags';
import { startAppServer } from '#host/servers/app';
import type { PhoneBrowserOptions } from '#web/core/phone/phone-shell';
import { findChromium } from '../../host/chromium/find-chromium.mjs';
import { webFolder } from '../build';

export interface Phone {
  /** The page with the program. */
  page: Page;
  /** The app's built-in browser. Undefined while it is closed. */
  browser: () => Page | undefined;
  /** The locked screen orientation, or "any" if the screen may rotate. */
  orientation: () => string;
  /** Resolves when the app has ended. */
  ended: Promise<void>;
  close(): Promise<void>;
}

/** Shows the program in a phone-sized window, with a simulated phone app around it. */
export async function startPhone(
  edition: Edition,
  shopAddress: string,
  isHidden: boolean,
  folder = webFolder,
): Promise<Phone> {
  const flags = { ...bootFlags(edition, shopAddress), isOffline: false };
  const server = await startAppServer(folder, flags, () => false);
  // The sandbox is off only for user id 0, because Chromium on Linux refuses to run as root with
  // it. Without `getuid`, as on Windows, it stays on.
  const context = await chromium.launchPersistentContext('', {
    executablePath: findChromium(),
    headless: isHidden,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    userAgent:
      'Mozilla/5.0 (Linux; Android 15) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Mobile Safari/537.36',
    chromiumSandbox: process.getuid?.() !== 0,
  });
  // Resolves both when the program exits by itself and when `close` is called, because either way
  // closes the context.
  const ended = new Promise<void>((resolve) => context.once('close', () => resolve()));
  const page = context.pages()[0]!;
  let browser: Page | undefined;
  let orientation = 'any';

  await page.exposeFunction('askPhone', async (operation: string, value: unknown) => {
    if (operation === 'open') browser = await openBrowser(context, page, value as PhoneBrowserOptions);
    else if (operation === 'close') await browser?.close();
    else if (operation === 'lock') orientation = String(value);
    else void context.close();
  });
  await page.addInitScript({ content: shellScript() });
  await page.goto(server.url);
  return {
    page,
    browser: () => (browser?.isClosed() ? undefined : browser),
    orientation: () => orientation,
    ended,
    async close() {
      await context.close();
      await server.close();
    },
  };
}

/** Opens another page in the app's browser, and reports its addresses to the program. */
async function openBrowser(context: BrowserContext, program: Page, options: PhoneBrowserOptions): Promise<Page> {
  const browser = await context.newPage();
  // The program's page may already be gone when the browser reports something, so a failed
  // delivery is ignored.
  const tell = (name: string): void =>
    void program
      .evaluate(({ type, detail }) => void dispatchEvent(new CustomEvent(type, { detail })), {
        type: `phone-${name}`,
        detail: browser.url(),
      })
      .catch(() => {});
  // Registered before the first navigation, so that its address is reported too. Frames inside the
  // page are left out.
  browser.on('framenavigated', (frame) => frame === browser.mainFrame() && tell('address'));
  browser.once('close', () => tell('closed'));
  // `goto` can only send a GET request, so a POST is submitted as a form from the blank page.
  if (options.method === 'POST') await browser.evaluate(sendForm, options);
  else await browser.goto(options.url);
  return browser;
}

/**
 * Playwright runs this function inside the page from its source text, so it can't use anything
 * else from this module. A body of `a=1&b=x%20y` becomes the inputs a with "1" and b with "x y".
 */
function sendForm({ url, body }: PhoneBrowserOptions): void {
  const form = Object.assign(document.createElement('form'), { action: url, method: 'POST' });
  for (const [name, value] of new URLSearchParams(body))
    form.append(Object.assign(document.createElement('input'), { name, value }));
  document.body.append(form);
  form.submit();
}

function shellScript(): string {
  const { outputFiles } = buildSync({
    entryPoints: [fileURLToPath(new URL('shell.ts', import.meta.url))],
    bundle: true,
    write: false,
  });
  return outputFiles[0]!.text;
}
