import { type Edition, languagePrefix, urlScheme } from '#editions/editions';
import type { OutsideServices } from '#editions/outside-services';
import type { PaymentLibraries } from '#editions/payment-libraries';
import type { ShopKeys } from '#editions/shop-keys';
import type { ShopParts } from '#editions/shop-parts';
import { bootFlags } from './boot-flags';
import type { StoredSession } from './bridge-contract';
import type { Desktop, DesktopWindow, Question } from './desktop';
import { MainWindow } from './main-window';
import { ownMenus } from './menu';
import { hostOperations, menuPartsOf, type Operations, type OperationsContext } from './operations';
import { paymentReturn, paymentSign } from './payment-return';
import { linkAmong } from './routes';
import { startAppServer } from './servers/app';
import { startDetectionServer } from './servers/detection';
import { clearUpdateCache, getUpdateCacheDir } from './updates/update-cache';
import { Updater } from './updates/updater';
import { checkAndClearOnReinstall } from './user-data/reinstall';
import { SessionFile } from './user-data/session-file';

export interface HostOptions {
  desktop: Desktop;
  edition: Edition;
  /** Whether this is a test program, which has its own shop and its own link scheme. */
  isStage?: boolean;
  version: string;
  buildVersion?: string;
  shopAddress: string;
  partsApart?: Partial<ShopParts>;
  services?: OutsideServices;
  shopKeys?: ShopKeys;
  paymentLibraries?: PaymentLibraries;
  /** Folder of the built web application. */
  webFolder: string;
  /** Folder for the data that the program stores for this user. */
  dataFolder: string;
  /** Command-line arguments, which may contain a link with the program's scheme. */
  args?: readonly string[];
  /** Route of the first page. The home page by default. */
  route?: string;
  isStoreBuild?: boolean;
}

export interface Host {
  appUrl: string;
  mainWindow(): DesktopWindow | undefined;
  /**
   * Brings the program to the front and opens a window if it has none. Passes a link with the program's scheme on to
   * the page.
   */
  show(link?: string): Promise<void>;
  /** Called when the program is started a second time. */
  secondStart(args: readonly string[]): Promise<void>;
  close(): Promise<void>;
}

/** Starts the program on a desktop. Resolves once the main window is open. */
export async function startHost(options: HostOptions): Promise<Host> {
  const { desktop, edition, isStage, version, dataFolder, isStoreBuild = false } = options;
  checkAndClearOnReinstall(dataFolder, version);
  const scheme = urlScheme(edition, isStage);
  const flags = bootFlags(edition, options.shopAddress, isStage, {
    partsApart: options.partsApart,
    services: options.services,
    shopKeys: options.shopKeys,
    paymentLibraries: options.paymentLibraries,
  });
  const server = await startAppServer(options.webFolder, flags, (route) => {
    if (!desktop.isHidden) void main.show(`${scheme}:/${route}`);
    return !desktop.isHidden;
  });
  const detection =
    process.platform === 'win32'
      ? await startDetectionServer({ version, protocol: scheme, appId: edition.productName })
      : undefined;

  const prefixOf = (language: string | null | undefined) =>
    languagePrefix({ ...edition, environmentType: flags.environmentType }, language ?? '');
  const main = new MainWindow({
    desktop,
    appUrl: server.url,
    // Starts in the language that was shown last, if the edition's language menu offers it.
    async firstRoute() {
      const last = await context.language.load().catch(() => null);
      return options.route ?? prefixOf(edition.languages.find((language) => language === last));
    },
    homeRoute: () => prefixOf(context.shownLanguage),
    crashNotice: () => crashNotice(context.questionTexts),
  });
  const session = new SessionFile(dataFolder, desktop.cipher);
  const updater = new Updater({
    client: desktop.updates,
    isStoreBuild,
    send: (event, value) => (context.updateWindow ?? main.current)?.send(event, value),
    ask: (question) => desktop.ask(question, main.current),
    clearCache: () => process.platform === 'win32' && clearUpdateCache(getUpdateCacheDir(edition.name)),
    isPaying: async () => main.current?.showsProgram() === false || namesOrder(await session.load().catch(() => null)),
  });
  const context: OperationsContext = {
    desktop,
    appUrl: server.url,
    oemCode: edition.oemCode,
    productName: edition.productName,
    version,
    displayVersion: process.platform === 'darwin' ? version : `${version} (${options.buildVersion ?? '0'})`,
    legalLine: edition.legalLine,
    isStoreBuild,
    session,
    servicesData: new SessionFile(dataFolder, desktop.cipher, 'services.enc'),
    language: new SessionFile(dataFolder, desktop.cipher, 'language.enc'),
    updater,
    main,
    shownEdition: edition.oemCode,
  };
  const operations = hostOperations(context);
  desktop.serve({
    origin: server.url,
    answer: (from, operation, args) => answer(operations, from, operation, args),
    redirect: (url) => paymentReturn(url, server.url, context.shownEdition, prefixOf(context.shownLanguage)),
    redirectSign: paymentSign,
    leaving: () => leavingQuestion(context.questionTexts),
    crashed: (url, left) => main.recover(url, left),
  });

  // Used until the page has sent its own items. Without it, Electron would show its default menu, and macOS would have
  // no clipboard shortcuts.
  const parts = menuPartsOf(context);
  desktop.setMenu(parts.isMac ? ownMenus(parts) : []);

  await main.show(linkAmong(options.args ?? [], scheme));

  return {
    appUrl: server.url,
    mainWindow: () => main.current,
    show: (link) => main.show(link),
    secondStart: (args) => main.show(linkAmong(args, scheme)),
    async close() {
      updater.stop();
      await Promise.all([server.close(), detection?.close()]);
    },
  };
}

/** Whether the stored session names an order that is being paid. */
function namesOrder(session: string | null): boolean {
  try {
    return !!(JSON.parse(session ?? '') as Partial<StoredSession>).orderNo;
  } catch {
    return false;
  }
}

const leavingQuestion = (texts: Readonly<Record<string, string>> = {}): Question => ({
  kind: 'question',
  title: texts['leave_before_popup_title'] || 'Leave this page?',
  message: texts['leave_before_popup_message'] || 'Changes you have not saved will be lost.',
  buttons: [texts['leave_before_popup_cancel_cta'] || 'Stay here', texts['leave_before_popup_ok_cta'] || 'Leave'],
  defaultButton: 0,
  cancelButton: 0,
});

const crashNotice = (texts: Readonly<Record<string, string>> = {}): Question => ({
  kind: 'info',
  title: texts['desktop_crashed_title'] || 'The page was loaded again',
  message: texts['desktop_crashed_message'] || 'It had stopped working. Everything that was saved is still there.',
  buttons: ['OK'],
  defaultButton: 0,
  cancelButton: 0,
});

function answer(operations: Operations, from: DesktopWindow, operation: string, args: readonly unknown[]): unknown {
  if (!Object.hasOwn(operations, operation)) throw new Error(`The host has no operation ${operation}.`);
  const run = operations[operation as keyof Operations] as (from: DesktopWindow, ...args: unknown[]) => unknown;
  return run(from, ...args);
}
