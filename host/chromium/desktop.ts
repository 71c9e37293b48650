import { build } from 'esbuild';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright';
import type {
  About,
  Desktop,
  DesktopWindow,
  MenuItem,
  Pages,
  Question,
  Size,
  UpdateClient,
  WindowOptions,
} from '../desktop';
import type { ShownMenu } from './desktop-ui';
import { keepDownload } from './keep-download';
import { type Browser, startBrowser } from './start-browser';

export interface ChromiumOptions {
  /** Folder for the browser's temporary profile. Everything else in it is deleted. */
  profiles: string;
  /** Runs without a visible window. The value is the size of the page. */
  hidden?: Size;
  updates: UpdateClient;
}

/** Shows the program in an app window of an installed Chromium, for systems without the desktop runtime. */
export class ChromiumDesktop implements Desktop {
  readonly isHidden: boolean;
  readonly updates: UpdateClient;
  /** Resolves when the last window has closed. */
  readonly ended: Promise<void>;
  menus: readonly MenuItem[] = [];

  private readonly windows = new Map<Page, ChromiumWindow>();
  private pages!: Pages;
  private end!: () => void;
  private isEnding = false;
  /** Windows that a frame has opened. */
  private readonly ofFrames = new WeakSet<Page>();

  private constructor(
    private readonly options: ChromiumOptions,
    private browser: Browser,
    private readonly bridge: string,
  ) {
    this.isHidden = options.hidden !== undefined;
    this.updates = options.updates;
    this.ended = new Promise((resolve) => (this.end = resolve));
  }

  static async launch(
    options: ChromiumOptions,
    browser = startBrowser(options.profiles, options.hidden),
  ): Promise<ChromiumDesktop> {
    return new ChromiumDesktop(options, ...(await Promise.all([browser, bundleBridge()])));
  }

  private get context() {
    return this.browser.context;
  }

  serve(pages: Pages): void {
    this.pages = pages;
    this.restartOnCrash(this.browser);
  }

  async workArea(): Promise<Size> {
    if (this.options.hidden) return this.options.hidden;
    const [width, height] = await this.context.pages()[0]!.evaluate(() => [screen.availWidth, screen.availHeight]);
    return { width, height };
  }

  async open({ url, width, height, over, reached }: WindowOptions): Promise<ChromiumWindow> {
    const isFirst = this.windows.size === 0;
    if (isFirst) await this.connect();
    const opener = [...this.windows].find(([, window]) => window === over)?.[0] ?? this.context.pages()[0]!;
    const page = isFirst ? opener : await openPopup(opener, { width, height });
    const window = await this.adopt(page);
    if (isFirst && !this.options.hidden) await centre(page, { width, height }, await this.workArea());
    if (reached) page.on('framenavigated', (frame) => frame === page.mainFrame() && reached(frame.url()));
    await window.begin(url);
    return window;
  }

  setMenu(menus: readonly MenuItem[]): void {
    this.menus = menus;
  }

  async ask(question: Question, over?: DesktopWindow): Promise<number> {
    const pages = [...this.windows].filter(([page]) => new URL(page.url()).origin === this.pages.origin);
    const [page] = pages.find(([, window]) => window === over) ?? pages[0] ?? [];
    const unanswered = question.cancelButton ?? -1;
    // The dialog is drawn into the page, which may still be loading.
    await page?.waitForLoadState('domcontentloaded').catch(() => {});
    // The page may be left before the customer answers.
    return page?.evaluate((asked) => window.showQuestion!(asked), question).catch(() => unanswered) ?? unanswered;
  }

  /** Always returns null, because a browser doesn't reveal the path of a folder. */
  async chooseFolder(): Promise<string | null> {
    return null;
  }

  showAbout({ name, version, legalLine }: About, over?: DesktopWindow): void {
    const box = { kind: 'info', title: name, message: version, detail: legalLine, buttons: ['OK'] } as const;
    void this.ask({ ...box, defaultButton: 0, cancelButton: 0 }, over);
  }

  /** Closes all windows as the customer would. A window with unsaved changes asks first and may stay open. */
  quit(): void {
    // Ignores errors from windows that are already closing.
    for (const page of this.windows.keys()) page.close({ runBeforeUnload: true }).catch(() => {});
    if (!this.windows.size) void this.close();
  }

  /** Ends the browser at once, without asking about unsaved changes. */
  async close(): Promise<void> {
    this.isEnding = true;
    await this.context.close();
  }

  /** Restarts the browser when it crashes, and lets the host restore the page. */
  private restartOnCrash(browser: Browser): void {
    const page = browser.context.pages()[0]!;
    const proceed = async (): Promise<void> => {
      this.browser = await startBrowser(this.options.profiles, this.options.hidden);
      this.restartOnCrash(this.browser);
      await this.pages.crashed(page.url());
    };
    browser.context.once('close', () => {
      if (this.isEnding || !browser.hasCrashed()) return this.end();
      proceed().catch((error: unknown) => {
        console.error(error);
        this.end();
      });
    });
  }

  private menuItems(): MenuItem[] {
    return this.menus.flatMap(({ submenu = [] }) => submenu);
  }

  private shownMenus(): ShownMenu[] {
    const all = this.menuItems();
    const shown = (item: MenuItem) => ({
      label: item.label ?? '',
      id: all.indexOf(item),
      shortcut: item.accelerator ?? '',
    });
    return this.menus.map(({ label = '', submenu = [] }) => ({ label, items: submenu.map(shown) }));
  }

  private async connect(): Promise<void> {
    await this.context.exposeBinding('askHost', ({ page, frame }, operation: string, args: unknown[]) => {
      const window = this.windows.get(page);
      // Frames inside the program run external scripts, which must not reach the host.
      if (!window || frame !== page.mainFrame() || new URL(frame.url()).origin !== this.pages.origin)
        throw new Error('Only the program may ask this.');
      if (operation === 'menu') return this.shownMenus();
      if (operation === 'chooseMenuItem') return this.menuItems()[args[0] as number]?.click?.(window);
      return this.pages.answer(window, operation, args);
    });
    const origin = JSON.stringify(this.pages.origin);
    await this.context.addInitScript({ content: `{ const pagesOrigin = ${origin}; ${this.bridge} }` });
    // Also registers windows that pages open by themselves.
    this.context.on('page', (page) => void this.adopt(page).catch(() => {}));
  }

  private async adopt(page: Page): Promise<ChromiumWindow> {
    const known = this.windows.get(page);
    if (known) return known;
    const window = new ChromiumWindow(page, this.pages.origin);
    this.windows.set(page, window);
    page.once('close', () => {
      this.windows.delete(page);
      if (this.windows.size === 0 && !this.browser.hasCrashed()) void this.close();
    });
    // Only the browser's first window is an app window, so a crash there restarts the whole browser.
    page.once('crash', () => (page === this.context.pages()[0] ? this.browser.kill() : void page.close()));
    await this.watch(page);
    await this.keepFramesOut(page);
    if (!this.options.hidden) behaveAsBrowser(page);
    return window;
  }

  /**
   * Closes a window that shows the program if it was opened by a frame, which contains external scripts. They could
   * otherwise open the program with an address that signs the customer in to another account.
   */
  private async keepFramesOut(page: Page): Promise<void> {
    const opener = await page.opener();
    if (!opener) return;
    const browser = await this.context.newCDPSession(page);
    const { targetInfo } = await browser.send('Target.getTargetInfo');
    await browser.detach();
    // The main frame of a page has the same ID as the page.
    const { openerId, openerFrameId = openerId } = targetInfo;
    if (openerFrameId === openerId && !this.ofFrames.has(opener)) return;
    this.ofFrames.add(page);
    const check = () => page.url().startsWith(`${this.pages.origin}/`) && void page.close().catch(() => {});
    page.on('framenavigated', check);
    check();
  }

  /** Lets the host redirect the page before it navigates, also after a redirect by another website. */
  private async watch(page: Page): Promise<void> {
    const browser = await this.context.newCDPSession(page);
    browser.on('Fetch.requestPaused', ({ requestId, request }) => {
      const instead = this.pages.redirect(request.url);
      const reply = instead
        ? browser.send('Fetch.fulfillRequest', {
            requestId,
            responseCode: 302,
            responseHeaders: [{ name: 'Location', value: instead }],
          })
        : browser.send('Fetch.continueRequest', { requestId });
      // The page may have closed in the meantime.
      reply.catch(() => {});
    });
    const urlPattern = `*${this.pages.redirectSign}*`;
    await browser.send('Fetch.enable', { patterns: [{ urlPattern, resourceType: 'Document' }] });
  }
}

export class ChromiumWindow implements DesktopWindow {
  readonly closed: Promise<void>;

  constructor(
    readonly page: Page,
    private readonly origin: string,
  ) {
    this.closed = new Promise((resolve) => page.once('close', () => resolve()));
  }

  /** Replaces the empty start page, so that the customer can't go back to it. */
  async begin(url: string): Promise<void> {
    const hasLeft = new Promise((resolve) => this.page.once('framenavigated', resolve));
    // Fails if the page is left before it can answer.
    this.page.evaluate((first) => location.replace(first), url).catch(() => {});
    await Promise.race([hasLeft, this.closed]);
  }

  async load(url: string): Promise<void> {
    await this.page.goto(url, { waitUntil: 'commit' });
  }

  showsProgram(): boolean {
    return !this.page.isClosed() && this.page.url().startsWith(`${this.origin}/`);
  }

  send(name: string, value: unknown): void {
    if (!this.showsProgram()) return;
    this.page
      .evaluate((detail) => window.dispatchEvent(new CustomEvent('host-event', { detail })), { name, value })
      .catch((error: unknown) => console.error('Send failed:', error));
  }

  bringToFront(): void {
    // The page may be closing.
    this.page.bringToFront().catch(() => {});
  }

  async close(): Promise<void> {
    // Closing a window during navigation has no effect in Chromium, so this waits for the page first.
    await this.page.waitForLoadState('domcontentloaded').catch(() => {});
    await this.page.close();
  }
}

/** Keeps the driver from dismissing dialogs and discarding downloads, so that both work as in a normal browser. */
function behaveAsBrowser(page: Page): void {
  page.on('dialog', () => {});
  page.on('download', (download) => {
    const folder = join(homedir(), 'Downloads');
    keepDownload(download, folder).catch((error: unknown) => console.error('The download failed:', error));
  });
}

async function openPopup(opener: Page, { width, height }: Size): Promise<Page> {
  const [popup] = await Promise.all([
    opener.waitForEvent('popup'),
    opener.evaluate((size) => void window.open('about:blank', '_blank', size), `width=${width},height=${height}`),
  ]);
  // Another website in the popup could otherwise navigate the window that opened it.
  await popup.evaluate(() => void (window.opener = null));
  return popup;
}

async function centre(page: Page, size: Size, area: Size): Promise<void> {
  const browser = await page.context().newCDPSession(page);
  const left = Math.max(Math.round((area.width - size.width) / 2), 0);
  const top = Math.max(Math.round((area.height - size.height) / 2), 0);
  const bounds = { left, top, ...size };
  const { windowId } = await browser.send('Browser.getWindowForTarget');
  await browser.send('Browser.setWindowBounds', { windowId, bounds });
  await browser.detach();
}

async function bundleBridge(): Promise<string> {
  const preload = fileURLToPath(new URL('preload.ts', import.meta.url));
  const { outputFiles } = await build({ entryPoints: [preload], bundle: true, write: false });
  return outputFiles[0]!.text;
}
