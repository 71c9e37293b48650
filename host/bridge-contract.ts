import type { OutsideServices } from '#editions/outside-services';
import type { PaymentLibraries } from '#editions/payment-libraries';
import type { ShopKeys } from '#editions/shop-keys';
import type { ShopParts } from '#editions/shop-parts';

/** What the host gives the pages of its own server as `window.desktopBridge`. A plain browser has no such object. */
export interface DesktopBridge extends HostRequests, HostMessages, HostEvents {}

/** What a page asks of the host, which answers. */
export interface HostRequests {
  /** The folder that the customer chose, or null. */
  openDirectory(): Promise<string | null>;
  getOem(): Promise<string>;
  getAppVersion(): Promise<string>;
  /** Addresses of the pictures in a folder that was chosen with `openDirectory`. */
  unsafeGetImages(folder: string): Promise<string[]>;
  /** Names of the folders in a folder that was chosen with `openDirectory`. */
  unsafeGetDirectory(folder: string): Promise<string[]>;
  /** Keeps a `StoredSession`, as JSON, beyond the end of the program. */
  saveUserInfo(session: string): Promise<void>;
  loadUserInfo(): Promise<string | null>;
  clearUserInfo(): Promise<void>;
  /** Keeps what services of others store, such as what the customer lets them do. */
  saveServicesData(data: string): Promise<void>;
  loadServicesData(): Promise<string | null>;
}

/** What a page tells the host, which answers nothing. */
export interface HostMessages {
  /** Loads the window anew at a route, or at the root. */
  reloadWindow(route?: string): void;
  networkStatus(isOnline: boolean): void;
  setOemAndLanguage(oemCode: string, language: string): void;
  /** Opens a route of the application or a web address in a window of its own. */
  openNewWindow(routeOrAddress: string): void;
  openMigrationWindow(address: string): void;
  /** The `web` texts, from which the host's own menu takes its labels. */
  sendToMain(webTexts: Readonly<Record<string, string>>): void;
  addMenuItems(items: readonly PageMenuItem[]): void;
  autoUpdateText(message?: string, later?: string, install?: string, title?: string): void;
  startUpdateDownload(request: UpdateDownloadRequest): void;
}

/** What a page hears from the host. A callback stays until the page is left. */
export interface HostEvents {
  onDeepLink(callback: (url: string) => void): void;
  onMigrationRedirectDetected(callback: (url: string) => void): void;
  redirectOnMenuClick(callback: (link: string) => void): void;
  onMenuCheckForUpdates(callback: (asked: boolean) => void): void;
  onUpdateProgress(callback: (progress: UpdateProgress) => void): void;
  onUpdateComplete(callback: (update: DownloadedUpdate) => void): void;
  onUpdateError(callback: (message: string) => void): void;
  onCheckForUpdates(callback: (result: UpdateCheckResult) => void): void;
}

/** The bridge's operations by kind; the types see to it that none is missing. */
export const hostRequests = Object.keys({
  openDirectory: 0,
  getOem: 0,
  getAppVersion: 0,
  unsafeGetImages: 0,
  unsafeGetDirectory: 0,
  saveUserInfo: 0,
  loadUserInfo: 0,
  clearUserInfo: 0,
  saveServicesData: 0,
  loadServicesData: 0,
} satisfies Record<keyof HostRequests, 0>);

export const hostMessages = Object.keys({
  reloadWindow: 0,
  networkStatus: 0,
  setOemAndLanguage: 0,
  openNewWindow: 0,
  openMigrationWindow: 0,
  sendToMain: 0,
  addMenuItems: 0,
  autoUpdateText: 0,
  startUpdateDownload: 0,
} satisfies Record<keyof HostMessages, 0>);

export const hostEvents = Object.keys({
  onDeepLink: 0,
  onMigrationRedirectDetected: 0,
  redirectOnMenuClick: 0,
  onMenuCheckForUpdates: 0,
  onUpdateProgress: 0,
  onUpdateComplete: 0,
  onUpdateError: 0,
  onCheckForUpdates: 0,
} satisfies Record<keyof HostEvents, 0>);

/** The signed-in session as the host keeps it: values of the page's local storage, unchanged. */
export interface StoredSession {
  userInfo: string;
  lastActivity: string | null;
  /** The projects that are open side by side. */
  openProjects?: string | null;
  /** The order that is being paid: the program may end before its answer comes. */
  orderNo?: string | null;
  paymentType?: string | null;
}

export interface PageMenuItem {
  label?: string;
  submenu?: readonly PageMenuItem[];
  /** Handed back to `redirectOnMenuClick` when the item is chosen. */
  routerLink?: string;
  role?: string;
  type?: string;
}

export interface UpdateDownloadRequest {
  /** Spelled like this by every page. */
  startDownlaod?: boolean;
  forceDownload?: boolean;
  userInitiatedUpdateCheck?: boolean;
  installNow?: boolean;
  userClickedStartDownload?: boolean;
}

export interface UpdateProgress {
  /** "42.7" */
  percent: string;
  /** "1.5 MB" */
  transferred: string;
  total: string;
  /** "300 KB/s" */
  speed: string;
}

export interface DownloadedUpdate {
  version: string;
  downloadedFile?: string;
  UPDATEDOWNLOADED: true;
  UserInitiatedUpdate: boolean;
}

export interface UpdateCheckResult {
  updateInfo?: { version: string };
  versionInfo?: { version: string };
  isUpdateAvailable?: boolean;
  ForceDownload?: boolean;
  UserInitiatedUpdate?: boolean;
  UserClickedStartDownload?: boolean;
  isDownloading: boolean;
  downloadingMsg?: string;
}

/** What the host's server writes into the page, to be read before anything else runs. */
export interface BootFlags {
  /** Where the shop is, without a slash at the end. */
  shopAddress: string;
  /** Parts of the shop that don't lie under its address. */
  partsApart?: Partial<ShopParts>;
  services?: OutsideServices;
  /** Missing for the local shop, whose keys the page knows. */
  shopKeys?: ShopKeys;
  /** Missing for the local shop, which has libraries of its own. */
  paymentLibraries?: PaymentLibraries;
  /** Which edition this is: "vkde". */
  environmentType: string;
  /** The page runs in the desktop program. */
  isOffline: boolean;
  countrySlugRequired: false;
  /** Lower case. */
  defaultLang: string;
  isOnFirstLoad: boolean;
}

declare global {
  interface Window extends Partial<BootFlags> {
    desktopBridge?: DesktopBridge;
  }
}
