import type { OutsideServices } from '#editions/outside-services';
import type { PaymentLibraries } from '#editions/payment-libraries';
import type { ShopKeys } from '#editions/shop-keys';
import type { ShopParts } from '#editions/shop-parts';

/** The API that the host provides to its own pages as `window.desktopBridge`. Missing in a plain browser. */
export interface DesktopBridge extends HostRequests, HostMessages, HostEvents {}

/** Requests from a page that the host answers. */
export interface HostRequests {
  /** The folder that the customer chose, or null. */
  openDirectory(): Promise<string | null>;
  getOem(): Promise<string>;
  getAppVersion(): Promise<string>;
  /** Addresses of the pictures in a folder that was chosen with `openDirectory`. */
  unsafeGetImages(folder: string): Promise<string[]>;
  /** Names of the folders in a folder that was chosen with `openDirectory`. */
  unsafeGetDirectory(folder: string): Promise<string[]>;
  /** Stores a `StoredSession` as JSON, so that it survives a restart. */
  saveUserInfo(session: string): Promise<void>;
  loadUserInfo(): Promise<string | null>;
  clearUserInfo(): Promise<void>;
  /** Stores data of external services, for example which of them the customer allows. */
  saveServicesData(data: string): Promise<void>;
  loadServicesData(): Promise<string | null>;
}

/** Messages from a page that the host doesn't answer. */
export interface HostMessages {
  /** Reloads the window at a route, by default at the root. */
  reloadWindow(route?: string): void;
  networkStatus(isOnline: boolean): void;
  setOemAndLanguage(oemCode: string, language: string): void;
  /** Opens a route of the application or a web address in a new window. */
  openNewWindow(routeOrAddress: string): void;
  openMigrationWindow(address: string): void;
  /** Sends the `web` texts, from which the host takes the labels of its own menu. */
  sendToMain(webTexts: Readonly<Record<string, string>>): void;
  addMenuItems(items: readonly PageMenuItem[]): void;
  autoUpdateText(message?: string, later?: string, install?: string, title?: string): void;
  startUpdateDownload(request: UpdateDownloadRequest): void;
}

/** Events from the host. A callback stays registered until the page is left. */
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

/** The operations of the bridge by kind. The types ensure that none is missing. */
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

/**
 * What the host keeps of the page's local storage for the next start: the session, and further values under their
 * storage keys. `keepValue` in the page decides which.
 */
export interface StoredSession {
  /** Null if nobody is signed in and there is no guest. */
  userInfo: string | null;
  lastActivity: string | null;
  [key: string]: string | null;
}

export interface PageMenuItem {
  label?: string;
  submenu?: readonly PageMenuItem[];
  /** Passed to `redirectOnMenuClick` when the customer chooses the item. */
  routerLink?: string;
  role?: string;
  type?: string;
}

export interface UpdateDownloadRequest {
  /** The misspelling is part of the contract with the pages. */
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

/** Flags that the host's server writes into the page, where they are set before any other script runs. */
export interface BootFlags {
  /** Address of the shop without a trailing slash. */
  shopAddress: string;
  /** Addresses of the shop's parts that aren't below `shopAddress`. */
  partsApart?: Partial<ShopParts>;
  services?: OutsideServices;
  /** Undefined for the local shop, whose keys the page already has. */
  shopKeys?: ShopKeys;
  /** Undefined for the local shop, which has its own libraries. */
  paymentLibraries?: PaymentLibraries;
  /** Identifies the edition, for example "vkde". */
  environmentType: string;
  /** Whether the page runs in the desktop program. */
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
