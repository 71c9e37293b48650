import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { editionOf } from '#editions/editions';
import { localLibraries } from '#editions/payment-libraries';
import { ChromiumDesktop, type ChromiumWindow } from '#host/chromium/desktop';
import type { Size, UpdateClient } from '#host/desktop';
import { type Host, type HostOptions, startHost } from '#host/host';
import { localServices } from '#local-shop/outside/settings';
import { startShop, type ShopOptions } from '#local-shop/server';
import { build, webFolder } from '../tools/build';

/** Time limit for a single step, long enough for a busy machine. */
export const patienceMs = 60_000;

export interface ProgramOptions {
  /** "VLK-DE" when missing. */
  edition?: string;
  /** Route of the first page: "/app/warenkorb". */
  route?: string;
  /** Size of the page. */
  size?: Size;
  /** By default, the shop's data is deleted when the program ends. With a folder, it stays. */
  shop?: ShopOptions;
  /** Uses all external services. */
  hasServices?: boolean;
  /** Uses the caption service but no other external service. */
  hasCaptions?: boolean;
  version?: string;
  updates?: UpdateClient;
  /** A link with the program's scheme that is passed at startup. */
  link?: string;
}

/** The complete program as a customer starts it, with its own shop. */
export interface Program {
  /** The page of the main window. `restart` replaces it. */
  page: Page;
  shop: Awaited<ReturnType<typeof startShop>>;
  host: Host;
  desktop: ChromiumDesktop;
  /** Goes to a route of the application. */
  go(route: string): Promise<void>;
  /** Ends the program and starts it again: the shop and the stored session stay. */
  restart(): Promise<void>;
  close(): Promise<void>;
}

export async function startProgram(options: ProgramOptions = {}): Promise<Program> {
  // In tests, the build has already been made for all journeys.
  if (!process.env['VITEST']) await build();
  const shop = await startShop({ edition: options.edition, ...options.shop });
  const dataFolder = mkdtempSync(join(tmpdir(), 'program-'));

  const open = async (route?: string, link?: string) => {
    const desktop = await ChromiumDesktop.launch({
      profiles: join(dataFolder, 'browser'),
      hidden: options.size ?? { width: 1440, height: 900 },
      updates: options.updates ?? noUpdates,
    });
    const host = await startHost({
      desktop,
      edition: editionOf(options.edition ?? 'VLK-DE'),
      version: options.version ?? '1.0.0',
      shopAddress: shop.url,
      services: servicesFor(options, shop.url),
      // Uses a different origin than the shop's, as in a released program.
      paymentLibraries: localLibraries(shop.url.replace('127.0.0.1', 'localhost')),
      webFolder,
      dataFolder,
      args: link ? [link] : [],
      route,
    });
    shop.program = host.appUrl;
    const { page } = host.mainWindow() as ChromiumWindow;
    // Also applies to windows that open later.
    page.context().setDefaultTimeout(patienceMs);
    return { desktop, host, page };
  };
  const end = async (): Promise<void> => {
    await program.desktop.close();
    await program.host.close();
  };

  const program: Program = {
    ...(await open(options.route, options.link)),
    shop,
    async go(route) {
      await program.page.evaluate((hash) => void (location.hash = hash), route);
    },
    async restart() {
      await end();
      Object.assign(program, await open());
    },
    async close() {
      await end();
      await shop.close();
      rmSync(dataFolder, { recursive: true, force: true });
    },
  };
  return program;
}

function servicesFor({ hasServices, hasCaptions }: ProgramOptions, shop: string): HostOptions['services'] {
  const all = localServices(shop);
  return hasServices ? all : hasCaptions ? { captions: all.captions } : undefined;
}

/** An update client that never finds an update. */
const noUpdates: UpdateClient = {
  check: async () => null,
  download: async () => Promise.reject(new Error('There is no update')),
  install: () => {},
};
