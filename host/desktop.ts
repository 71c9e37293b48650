import type { HostEvents } from './bridge-contract';

export interface Size {
  width: number;
  height: number;
}

/** Everything that the host needs from the desktop on which it runs. */
export interface Desktop {
  /** Whether the program has no visible window. A link from an email must then open in the browser. */
  readonly isHidden?: boolean;
  /** Connects the host to all windows. Called once, before the first window opens. */
  serve(pages: Pages): void;
  /** Size of the screen area that windows may cover. */
  workArea(): Promise<Size>;
  open(options: WindowOptions): Promise<DesktopWindow>;
  setMenu(menus: readonly MenuItem[]): void;
  /** Shows a dialog over a window and returns the index of the chosen button. */
  ask(question: Question, over?: DesktopWindow): Promise<number>;
  /** Lets the customer choose a folder. Returns null if they cancel. */
  chooseFolder(over: DesktopWindow): Promise<string | null>;
  showAbout(about: About, over?: DesktopWindow): void;
  /** Encryption by the operating system. Undefined if the system has none. */
  readonly cipher?: Promise<Cipher | undefined>;
  readonly updates: UpdateClient;
  quit(): void;
}

/** What the windows need to know from the host. */
export interface Pages {
  /** Origin of the program's own pages. Only they get the bridge. */
  origin: string;
  /** Runs an operation of the bridge. */
  answer(from: DesktopWindow, operation: string, args: readonly unknown[]): unknown;
  /**
   * Called before each navigation or redirect to an address that contains `redirectSign`. If it returns an address,
   * that is loaded instead.
   */
  redirect(url: string): string | undefined;
  redirectSign: string;
  /** The question to ask before a page with unsaved changes is left. Its second button leaves the page. */
  leaving(): Question;
  /** Called when a page has crashed. `left` is its window, which is now empty, or undefined if that is gone as well. */
  crashed(url: string, left?: DesktopWindow): Promise<void>;
}

export interface WindowOptions extends Size {
  url: string;
  minimum?: Size;
  /** The parent window. */
  over?: DesktopWindow;
  /** Called with each address that the window's page has reached. */
  reached?: (url: string) => void;
}

export interface DesktopWindow {
  readonly closed: Promise<void>;
  load(url: string): Promise<void>;
  /** Whether the window shows the program's own page and not another website. */
  showsProgram(): boolean;
  /**
   * Calls the callbacks that the page has registered with the bridge. Does nothing if the window shows another website.
   */
  send<Event extends keyof HostEvents>(event: Event, value: Parameters<Parameters<HostEvents[Event]>[0]>[0]): void;
  bringToFront(): void;
  close(): Promise<void>;
}

export interface MenuItem {
  label?: string;
  submenu?: readonly MenuItem[];
  /** A standard action of the desktop, for example "copy". */
  role?: string;
  type?: string;
  accelerator?: string;
  /** Called with the window whose menu was used, if there is one. */
  click?: (from?: DesktopWindow) => void;
}

export interface About {
  name: string;
  version: string;
  /** Names the company that publishes the program. */
  legalLine: string;
}

export interface Question {
  title: string;
  message: string;
  detail?: string;
  buttons: readonly string[];
  kind: 'info' | 'error' | 'question';
  /**
   * Index of the button for Enter. Undefined for a dialog that appears while the customer may be typing: the next key
   * must not answer it. `cancelButton` is the one for Escape, which does nothing if it is undefined.
   */
  defaultButton?: number;
  cancelButton?: number;
}

export interface Cipher {
  encrypt(text: string): Promise<Buffer>;
  /** Rejects if the bytes weren't encrypted by this cipher. */
  decrypt(bytes: Buffer): Promise<string>;
}

/** Finds, downloads and installs newer versions of the program. */
export interface UpdateClient {
  /** Returns null if the feed has no information. */
  check(): Promise<OfferedUpdate | null>;
  /** Downloads the update that the last check found. Resolves when the file is complete and its checksum is correct. */
  download(progress: (state: DownloadState) => void): Promise<{ version: string; downloadedFile?: string }>;
  /** Quits the program, installs the downloaded update and starts the program again. */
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
