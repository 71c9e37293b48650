import type { HostEvents } from './bridge-contract';

export interface Size {
  width: number;
  height: number;
}

/** All that the host asks of the desktop it runs on. */
export interface Desktop {
  /** No window is on the screen: a mailed link that opens a browser has to show its page there. */
  readonly isHidden?: boolean;
  /** Called once, before the first window opens: every window answers to this host from then on. */
  serve(pages: Pages): void;
  /** The part of the screen that windows may cover. */
  workArea(): Promise<Size>;
  open(options: WindowOptions): Promise<DesktopWindow>;
  setMenu(menus: readonly MenuItem[]): void;
  /** Asks in a box over a window and answers the index of the chosen button. */
  ask(question: Question, over?: DesktopWindow): Promise<number>;
  /** Lets the customer choose one folder; null when they don't. */
  chooseFolder(over: DesktopWindow): Promise<string | null>;
  showAbout(about: About): void;
  /** Encryption by the operating system, where there is one. */
  readonly cipher?: Promise<Cipher | undefined>;
  readonly updates: UpdateClient;
  quit(): void;
}

/** What the windows have to know of the host. */
export interface Pages {
  /** Only pages from here get the bridge; whatever else a window shows is a stranger. */
  origin: string;
  /** Answers an operation of the bridge. */
  answer(from: DesktopWindow, operation: string, args: readonly unknown[]): unknown;
  /** Is asked before each navigation and redirect to an address with `redirectSign` in it; what it answers is loaded instead. */
  redirect(url: string): string | undefined;
  redirectSign: string;
  /** Asked when a page with unsaved work is about to go; the second button lets it. */
  leaving(): Question;
  /** Is called when a page has crashed, with the window that it left empty, unless that is gone as well. */
  crashed(url: string, left?: DesktopWindow): Promise<void>;
}

export interface WindowOptions extends Size {
  url: string;
  minimum?: Size;
  /** The window that this one belongs to. */
  over?: DesktopWindow;
  /** Is told of each address that the window's page has reached. */
  reached?: (url: string) => void;
}

export interface DesktopWindow {
  readonly closed: Promise<void>;
  load(url: string): Promise<void>;
  /** Whether its page is the program's own and not a stranger's. */
  showsProgram(): boolean;
  /** Has the callbacks of the page's bridge called. Pages of others hear nothing. */
  send<Event extends keyof HostEvents>(event: Event, value: Parameters<Parameters<HostEvents[Event]>[0]>[0]): void;
  bringToFront(): void;
  close(): Promise<void>;
}

export interface MenuItem {
  label?: string;
  submenu?: readonly MenuItem[];
  /** What the desktop knows to do by itself, such as "copy". */
  role?: string;
  type?: string;
  accelerator?: string;
  click?(): void;
}

export interface About {
  name: string;
  version: string;
  /** Who made the program. */
  legalLine: string;
}

export interface Question {
  title: string;
  message: string;
  detail?: string;
  buttons: readonly string[];
  kind: 'info' | 'error' | 'question';
  /** The buttons that Enter and Escape stand for. Without the second, Escape doesn't answer. */
  defaultButton?: number;
  cancelButton?: number;
}

export interface Cipher {
  encrypt(text: string): Promise<Buffer>;
  /** Fails when the bytes aren't its own. */
  decrypt(bytes: Buffer): Promise<string>;
}

/** Finds, downloads and installs newer versions of the program. */
export interface UpdateClient {
  /** Null when the feed has nothing to say. */
  check(): Promise<OfferedUpdate | null>;
  /** Downloads what the last check offered. The file is whole and has its checksum when this settles. */
  download(progress: (state: DownloadState) => void): Promise<{ version: string; downloadedFile?: string }>;
  /** Ends the program, installs what was downloaded, and starts it again. */
  install(): void;
}

export interface OfferedUpdate {
  version: string;
  isNewer: boolean;
}

export interface DownloadState {
  /** 0 to 100 */
  percent: number;
  transferredBytes: number;
  totalBytes: number;
  bytesPerSecond: number;
}
