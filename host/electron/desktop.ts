import {
  app,
  BrowserWindow,
  dialog,
  ipcMain,
  Menu,
  safeStorage,
  screen,
  type Session,
  session,
  shell,
  type WebContents,
} from 'electron';
import { join } from 'node:path';
import type {
  About,
  Cipher,
  Desktop,
  DesktopWindow,
  MenuItem,
  Pages,
  Question,
  Size,
  UpdateClient,
  WindowOptions,
} from '../desktop';
import { leadsOutside } from '../routes';

/** Shows the program with Electron. This class only passes on calls and events, and the host makes all decisions. */
export class ElectronDesktop implements Desktop {
  readonly cipher = systemCipher();
  private readonly windows = new WeakMap<BrowserWindow, ElectronWindow>();
  /** Windows that the frame for external scripts has opened. */
  private readonly ofFrames = new WeakSet<WebContents>();
  private pages!: Pages;

  constructor(readonly updates: UpdateClient) {}

  serve(pages: Pages): void {
    this.pages = pages;
    const own = this.session();
    own.setPermissionCheckHandler((_contents, permission, origin) => this.mayUse(permission, origin));
    own.setPermissionRequestHandler((_contents, permission, answer, details) => {
      const isLink = 'externalURL' in details && leadsOutside(details.externalURL ?? '', pages.origin);
      answer(permission === 'openExternal' ? isLink : this.mayUse(permission, details.requestingUrl));
    });
    ipcMain.handle('host', ({ sender, senderFrame }, operation: string, args: unknown[]) => {
      const window = BrowserWindow.fromWebContents(sender);
      // Frames inside the program run external scripts, which must not reach the host.
      if (!window || senderFrame !== sender.mainFrame || senderFrame.origin !== pages.origin)
        throw new Error('Only the program may ask this.');
      return pages.answer(this.windowOf(window), operation, args);
    });
    // Also watches windows that pages open by themselves.
    app.on('web-contents-created', (_event, contents) => this.watch(contents));
  }

  async workArea(): Promise<Size> {
    return screen.getPrimaryDisplay().workAreaSize;
  }

  async open({ url, width, height, minimum, over, reached }: WindowOptions): Promise<ElectronWindow> {
    const window = new BrowserWindow({
      width: Math.max(width, minimum?.width ?? 0),
      height: Math.max(height, minimum?.height ?? 0),
      ...(minimum && { minWidth: minimum.width, minHeight: minimum.height }),
      ...(over instanceof ElectronWindow && { parent: over.window }),
      show: false,
      webPreferences: this.webPreferences(),
    });
    const isDrawn = new Promise<void>((resolve) => window.once('ready-to-show', resolve));
    if (reached) window.webContents.on('did-navigate', (_event, at) => reached(at));
    if (process.env['NODE_ENV'] === 'development') window.webContents.openDevTools();
    const opened = this.windowOf(window);
    const isLoaded = opened.load(url).catch((error: unknown) => console.warn(`${url} could not be loaded:`, error));
    // Shows the window as soon as the page is drawn, because the page may need the customer before its last picture has
    // loaded. A page that fails to load is never drawn, but its window must be visible to be closed.
    await Promise.race([isDrawn, isLoaded]);
    if (!window.isDestroyed()) window.show();
    return opened;
  }

  setMenu(menus: readonly MenuItem[]): void {
    const native = ({ click, submenu, ...item }: MenuItem): Electron.MenuItemConstructorOptions => ({
      ...(item as Electron.MenuItemConstructorOptions),
      ...(submenu && { submenu: submenu.map(native) }),
      ...(click && {
        click: (_item, window) => click(window instanceof BrowserWindow ? this.windowOf(window) : undefined),
      }),
    });
    Menu.setApplicationMenu(Menu.buildFromTemplate(menus.map(native)));
  }

  async ask(question: Question, over?: DesktopWindow): Promise<number> {
    const options = boxOf(question);
    const { response } =
      over instanceof ElectronWindow
        ? await dialog.showMessageBox(over.window, options)
        : await dialog.showMessageBox(options);
    return response;
  }

  async chooseFolder(over: DesktopWindow): Promise<string | null> {
    const { filePaths } = await dialog.showOpenDialog((over as ElectronWindow).window, {
      properties: ['openDirectory'],
    });
    return filePaths[0] ?? null;
  }

  showAbout({ name, version, legalLine }: About): void {
    app.setAboutPanelOptions({ applicationName: name, applicationVersion: version, copyright: legalLine });
    app.showAboutPanel();
  }

  quit(): void {
    app.quit();
  }

  private windowOf(window: BrowserWindow): ElectronWindow {
    const known = this.windows.get(window) ?? new ElectronWindow(window, this.pages.origin);
    this.windows.set(window, known);
    return known;
  }

  /**
   * The session is kept in memory only. Each start has a new address, so the customer couldn't sign out of data stored
   * for an earlier one.
   */
  private session(): Session {
    return session.fromPartition('program');
  }

  /** Only the program's own pages get permissions. Banks, payment windows and other websites are shown here as well. */
  private mayUse(permission: string, asker: string): boolean {
    return (
      `${asker}/`.startsWith(`${this.pages.origin}/`) &&
      ['fullscreen', 'clipboard-sanitized-write'].includes(permission)
    );
  }

  private webPreferences(): Electron.WebPreferences {
    return {
      session: this.session(),
      preload: join(import.meta.dirname, 'preload.cjs'),
      additionalArguments: [`--pages=${this.pages.origin}`],
      sandbox: true,
      contextIsolation: true,
    };
  }

  private isOwn(url: string): boolean {
    return url.startsWith(`${this.pages.origin}/`);
  }

  private watch(contents: WebContents): void {
    const redirect = (event: Electron.Event<{ url: string }>): void => {
      if (this.ofFrames.has(contents) && this.isOwn(event.url)) return event.preventDefault();
      const instead = this.pages.redirect(event.url);
      if (!instead) return;
      event.preventDefault();
      void contents.loadURL(instead);
    };
    contents.on('will-navigate', redirect);
    contents.on('will-redirect', redirect);
    // Electron doesn't ask by itself, so a page with unsaved changes could never be closed.
    contents.on('will-prevent-unload', (event) => {
      if (dialog.showMessageBoxSync(boxOf(this.pages.leaving())) === 1) event.preventDefault();
    });
    contents.on('render-process-gone', (_event, { reason }) => {
      const window = BrowserWindow.fromWebContents(contents);
      if (!window || reason === 'clean-exit') return;
      this.pages.crashed(contents.getURL(), this.windowOf(window)).catch((error: unknown) => console.error(error));
    });
    // The frame for external scripts is sandboxed, and therefore sends no referrer. Its windows must not show the
    // program, because an address can sign the customer in to another account.
    const isOfFrame = (referrer: Electron.Referrer) => !referrer.url && this.isOwn(contents.getURL());
    contents.on('did-create-window', (window, { referrer }) => {
      if (isOfFrame(referrer)) this.ofFrames.add(window.webContents);
    });
    contents.setWindowOpenHandler(({ url, disposition, referrer }) => {
      if (this.isOwn(url) && (isOfFrame(referrer) || this.ofFrames.has(contents))) return { action: 'deny' };
      // Links open in the system's browser. Windows that a payment provider opens stay here, because its page
      // communicates with them.
      if (disposition.endsWith('-tab') && leadsOutside(url, this.pages.origin)) {
        shell.openExternal(url).catch((error: unknown) => console.warn('The link could not be opened:', error));
        return { action: 'deny' };
      }
      return /^(https?:|about:blank)/.test(url)
        ? { action: 'allow', overrideBrowserWindowOptions: { webPreferences: this.webPreferences() } }
        : { action: 'deny' };
    });
  }
}

class ElectronWindow implements DesktopWindow {
  readonly closed: Promise<void>;

  constructor(
    readonly window: BrowserWindow,
    private readonly origin: string,
  ) {
    this.closed = new Promise((resolve) => window.once('closed', () => resolve()));
  }

  async load(url: string): Promise<void> {
    if (!this.window.isDestroyed()) await this.window.loadURL(url);
  }

  showsProgram(): boolean {
    return !this.window.isDestroyed() && this.window.webContents.getURL().startsWith(`${this.origin}/`);
  }

  send(event: string, value: unknown): void {
    if (this.showsProgram()) this.window.webContents.send('host-event', event, value);
  }

  bringToFront(): void {
    if (this.window.isMinimized()) this.window.restore();
    this.window.show();
    this.window.focus();
  }

  close(): Promise<void> {
    this.window.close();
    return this.closed;
  }
}

const boxOf = ({ kind, title, message, detail, buttons, defaultButton, cancelButton }: Question) => ({
  type: kind,
  title,
  message,
  detail,
  buttons: [...buttons],
  defaultId: defaultButton,
  cancelId: cancelButton,
  noLink: true,
});

/**
 * Returns undefined on Linux systems without a key store, where Electron would encrypt with a publicly known password.
 */
async function systemCipher(): Promise<Cipher | undefined> {
  const isOpen = process.platform === 'linux' && safeStorage.getSelectedStorageBackend() === 'basic_text';
  if (isOpen || !(await safeStorage.isAsyncEncryptionAvailable())) return undefined;
  return {
    encrypt: (text) => safeStorage.encryptStringAsync(text),
    decrypt: async (bytes) => (await safeStorage.decryptStringAsync(bytes)).result,
  };
}
