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

/** Shows the program with the desktop runtime. Everything here only passes on; what to do is decided by the host. */
export class ElectronDesktop implements Desktop {
  readonly cipher = systemCipher();
  private readonly windows = new WeakMap<BrowserWindow, ElectronWindow>();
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
      // Frames of the program hold scripts of others.
      if (!window || senderFrame !== sender.mainFrame || senderFrame.origin !== pages.origin)
        throw new Error('Only the program may ask this.');
      return pages.answer(this.windowOf(window), operation, args);
    });
    // Windows that a page opens by itself are watched, too.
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
    // A page asks for things before its last picture has come. One that could not be had is never drawn, and nobody could
    // close its window.
    await Promise.race([isDrawn, isLoaded]);
    if (!window.isDestroyed()) window.show();
    return opened;
  }

  setMenu(menus: readonly MenuItem[]): void {
    Menu.setApplicationMenu(Menu.buildFromTemplate(menus as Electron.MenuItemConstructorOptions[]));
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

  /** What pages keep ends with the program: each start has another address, where nobody could sign out of an earlier one. */
  private session(): Session {
    return session.fromPartition('program');
  }

  /** Banks, payment windows and websites are shown by the program, too: they get nothing beyond their window. */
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

  private watch(contents: WebContents): void {
    const redirect = (event: Electron.Event<{ url: string }>): void => {
      const instead = this.pages.redirect(event.url);
      if (!instead) return;
      event.preventDefault();
      void contents.loadURL(instead);
    };
    contents.on('will-navigate', redirect);
    contents.on('will-redirect', redirect);
    // The runtime doesn't ask by itself: a page with unsaved work could never be closed.
    contents.on('will-prevent-unload', (event) => {
      if (dialog.showMessageBoxSync(boxOf(this.pages.leaving())) === 1) event.preventDefault();
    });
    contents.on('render-process-gone', (_event, { reason }) => {
      const window = BrowserWindow.fromWebContents(contents);
      if (!window || reason === 'clean-exit') return;
      this.pages.crashed(contents.getURL(), this.windowOf(window)).catch((error: unknown) => console.error(error));
    });
    contents.setWindowOpenHandler(({ url, disposition }) => {
      // A link, as against a window that a payment provider opens and talks to.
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

/** None on a Linux without a key store: there the runtime would encrypt with a password that everyone knows. */
async function systemCipher(): Promise<Cipher | undefined> {
  const isOpen = process.platform === 'linux' && safeStorage.getSelectedStorageBackend() === 'basic_text';
  if (isOpen || !(await safeStorage.isAsyncEncryptionAvailable())) return undefined;
  return {
    encrypt: (text) => safeStorage.encryptStringAsync(text),
    decrypt: async (bytes) => (await safeStorage.decryptStringAsync(bytes)).result,
  };
}
