import type { Desktop, DesktopWindow, Question, Size } from './desktop';
import { routeAddress } from './routes';

/** A second crash within this time ends the program, because the page would probably keep crashing. */
const crashPauseMs = 10_000;

const minimum: Size = { width: 1000, height: 640 };

export interface MainWindowOptions {
  desktop: Desktop;
  appUrl: string;
  /** Returns the route of the first page. */
  firstRoute: () => Promise<string>;
  /** Route of the page that replaces another website after a crash. */
  homeRoute: () => string;
  crashNotice: () => Question;
}

/** The program's main window. It can be closed and opened again while other windows stay open. */
export class MainWindow {
  /** Undefined while the main window is closed. */
  current?: DesktopWindow;
  private opening?: Promise<DesktopWindow>;
  private crashedAt = 0;
  /** The last link to a page that arrived while the window showed another website, such as a bank's page. */
  private waitingLink?: string;

  constructor(private readonly options: MainWindowOptions) {}

  /** Brings the window to the front and opens it if necessary. Passes a link with the program's scheme to the page. */
  async show(link?: string): Promise<void> {
    const window = (this.current ??= await this.open());
    window.bringToFront();
    if (!link) return;
    if (window.showsProgram()) {
      this.waitingLink = undefined;
      window.send('onDeepLink', link);
    }
    // Any other link only opens the home page, in place of the one that completes the payment after a bank's page.
    else if (namesPage(link)) this.waitingLink = link;
  }

  /** Passes on the waiting link once the window shows the program again. */
  passOnLink(): void {
    if (this.waitingLink) this.current?.send('onDeepLink', this.waitingLink);
    this.waitingLink = undefined;
  }

  /** Shows the page at an address again after it has crashed. `left` is its empty window, if that still exists. */
  async recover(url: string, left?: DesktopWindow): Promise<void> {
    // All other windows can be opened again from the main one.
    if (left && left !== this.current) return left.close();
    const { desktop, appUrl, homeRoute, crashNotice } = this.options;
    const isAgain = Date.now() - this.crashedAt < crashPauseMs;
    this.crashedAt = Date.now();
    if (isAgain) return desktop.quit();
    // Reloads only the program's own pages. Reloading a bank's page could place an order twice.
    const route = url.startsWith(`${appUrl}/`) ? new URL(url).hash : homeRoute();
    if (left) await left.load(routeAddress(appUrl, route, `?t=${Date.now()}`));
    else this.current = await this.open(route);
    await desktop.ask(crashNotice(), this.current);
  }

  private open(route?: string): Promise<DesktopWindow> {
    // A link and a request to come to the front may arrive at the same time. Both get the same window.
    return (this.opening ??= this.openAnew(route).finally(() => (this.opening = undefined)));
  }

  private async openAnew(route?: string): Promise<DesktopWindow> {
    const { desktop, appUrl, firstRoute } = this.options;
    const area = await desktop.workArea();
    const window = await desktop.open({
      url: routeAddress(appUrl, route ?? (await firstRoute())),
      minimum,
      width: Math.max(Math.floor(area.width * 0.97), minimum.width),
      height: Math.max(Math.floor(area.height * 0.87), minimum.height),
    });
    void window.closed.then(() => {
      if (this.current !== window) return;
      this.current = undefined;
      this.waitingLink = undefined;
    });
    return window;
  }
}

/** Whether a link with the program's scheme leads to a certain page. */
const namesPage = (link: string): boolean => /^\w+:\/+app\//.test(link);
