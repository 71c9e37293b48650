import { readdir } from 'node:fs/promises';
import { extname, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { HostMessages, HostRequests } from './bridge-contract';
import type { Desktop, DesktopWindow } from './desktop';
import type { MainWindow } from './main-window';
import { applicationMenu, type MenuParts } from './menu';
import { routeAddress, windowAddress } from './routes';
import type { Updater } from './updates/updater';
import type { SessionFile } from './user-data/session-file';

/** The host's implementation of the bridge. Each operation also gets the window that called it. */
export type Operations = {
  [Name in keyof HostRequests]: (
    from: DesktopWindow,
    ...args: Parameters<HostRequests[Name]>
  ) => ReturnType<HostRequests[Name]>;
} & {
  [Name in keyof HostMessages]: (from: DesktopWindow, ...args: Parameters<HostMessages[Name]>) => void | Promise<void>;
};

export interface OperationsContext {
  desktop: Desktop;
  appUrl: string;
  oemCode: string;
  productName: string;
  version: string;
  displayVersion: string;
  legalLine: string;
  /** Builds for an app store aren't allowed to read folders. */
  isStoreBuild: boolean;
  session: SessionFile;
  servicesData: SessionFile;
  /** Stores the last language for the next start. */
  language: SessionFile;
  updater: Updater;
  main: MainWindow;
  /** The window whose update dialog is open. The main window if undefined. */
  updateWindow?: DesktopWindow;
  /** The page's texts for the menu. Undefined until the page has sent them. */
  texts?: Readonly<Record<string, string>>;
  /** Texts for dialogs, in the current language of the page. */
  questionTexts?: Readonly<Record<string, string>>;
  /** Code of the edition that the page shows. Customers return to its cart after a payment. */
  shownEdition: string;
  /** Lower case. */
  shownLanguage?: string;
}

export const menuPartsOf = (context: OperationsContext): Omit<MenuParts, 'items'> => ({
  productName: context.productName,
  isMac: process.platform === 'darwin',
  texts: context.texts ?? {},
  showAbout: (from) =>
    context.desktop.showAbout(
      { name: context.productName, version: context.displayVersion, legalLine: context.legalLine },
      from,
    ),
  // Store builds are updated by their store.
  checkForUpdate: context.isStoreBuild
    ? undefined
    : (from = context.main.current) => from?.send('onMenuCheckForUpdates', true),
  quit: () => context.desktop.quit(),
  openLink: (link, from = context.main.current) => from?.send('redirectOnMenuClick', link),
});

export function hostOperations(context: OperationsContext): Operations {
  const { desktop, appUrl, session, servicesData, updater } = context;
  const chosenFolders = new Set<string>();
  let networkWasTold = false;

  const entriesOf = async (folder: string) => {
    if (context.isStoreBuild) throw new Error('File system operations are disabled in store builds.');
    if (!chosenFolders.has(resolve(folder))) throw new Error('Only a folder that was chosen may be read.');
    return readdir(folder, { withFileTypes: true });
  };

  return {
    async openDirectory(from) {
      const folder = await desktop.chooseFolder(from);
      if (folder) chosenFolders.add(resolve(folder));
      return folder;
    },
    getOem: async () => context.oemCode,
    getAppVersion: async () => context.version,
    async unsafeGetImages(_from, folder) {
      const pictures = (await entriesOf(folder)).filter(({ name }) =>
        ['.jpg', '.png'].includes(extname(name).toLowerCase()),
      );
      return pictures.map(({ name }) => pathToFileURL(join(folder, name)).href);
    },
    async unsafeGetDirectory(_from, folder) {
      return (await entriesOf(folder)).filter((entry) => entry.isDirectory()).map(({ name }) => name);
    },
    saveUserInfo: async (_from, text) => session.save(text),
    loadUserInfo: async () => session.load(),
    clearUserInfo: async () => session.clear(),
    saveServicesData: async (_from, data) => servicesData.save(data),
    loadServicesData: async () => servicesData.load(),

    // The query is different each time, so that the page reloads. Otherwise only its route would change.
    reloadWindow: (from, route) => from.load(routeAddress(appUrl, route, `?t=${Date.now()}`)),
    async networkStatus(from, isOnline) {
      if (networkWasTold) return;
      networkWasTold = true;
      if (isOnline) return;
      await desktop.ask(
        {
          kind: 'error',
          title: 'Internet Error',
          message: 'No Internet connection, please check your internet connection & try again by restarting the app.',
          buttons: ['OK'],
        },
        from,
      );
    },
    setOemAndLanguage(from, oemCode, language) {
      context.shownEdition = oemCode ?? '';
      context.shownLanguage = language?.toLowerCase();
      if (from !== context.main.current) return;
      if (context.shownLanguage) void context.language.save(context.shownLanguage);
      context.main.passOnLink();
    },
    async openNewWindow(_from, routeOrAddress) {
      const url = windowAddress(appUrl, routeOrAddress);
      if (!url) return console.warn(`Not opened: ${routeOrAddress}`);
      await desktop.open({ url, width: 800, height: 900, minimum: { width: 640, height: 900 } });
    },
    async openMigrationWindow(from, address) {
      const url = windowAddress(appUrl, address);
      if (!url) return console.warn(`Not opened: ${address}`);
      let leave: (url: string) => void = () => {};
      const left = new Promise<string>((resolve) => (leave = resolve));
      const reached = (at: string): void => {
        if (at.startsWith('http') && !at.includes('transfer')) leave(at);
      };
      const window = await desktop.open({ url, width: 1200, height: 800, over: from, reached });
      const target = await Promise.race([left, window.closed]);
      if (!target) return;
      from.send('onMigrationRedirectDetected', target);
      await window.close();
      from.bringToFront();
    },

    sendToMain(_from, webTexts) {
      // The menu keeps its first language, while dialogs follow the page.
      context.texts ??= webTexts;
      context.questionTexts = webTexts;
    },
    addMenuItems(_from, items) {
      const menu = applicationMenu({ ...menuPartsOf(context), items });
      if (menu) desktop.setMenu(menu);
      else console.warn('No valid menu data received');
    },
    autoUpdateText: (_from, message, later, install, title) => updater.setTexts({ message, later, install, title }),
    startUpdateDownload(from, request) {
      // Other windows may not change an update that the main window follows, unless they start a download themselves.
      if (!request.startDownlaod && from !== context.main.current) return undefined;
      context.updateWindow = from;
      void from.closed.then(() => {
        if (context.updateWindow === from) context.updateWindow = undefined;
      });
      return updater.request(request);
    },
  };
}
