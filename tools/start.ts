/*
 * Starts one edition from the sources together with its local shop, either as on a phone or as a
 * desktop program. The instance is claimed before data is deleted or the page is built. The shop
 * runs in its own thread and learns the program's address as soon as there is one. After that the
 * process waits until the program ends, and closes what it started.
 */
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright';
import type { ChromiumWindow } from '#host/chromium/desktop';
import { startBrowser } from '#host/chromium/start-browser';
import { claimInstance } from '#host/user-data/single-instance';
import { build, watchedFolder, webFolder } from './build';
import { ShopThread } from './shop';
import { help, readOptions } from './start-options';

const options = optionsOrExit();
const { edition, links } = options;

const root = fileURLToPath(new URL('..', import.meta.url));
const current = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')) as {
  version: string;
  build: { buildVersion: string };
};
const version = options.as ?? current.version;
const dataFolder = join(root, 'host/data', edition.oemCode);
// Two editions can run at the same time, each with its own shop.
const shopData = join(root, 'local-shop/data', edition.oemCode);

/**
 * Has to come before `--fresh` deletes anything, or a second start would take the data away from
 * the program that is running.
 */
const instance = await claimInstance(dataFolder, links);
if (!instance) {
  console.log(`${edition.productName} is running already: its window comes to the front.`);
  process.exit();
}
if (options.fresh) {
  // Also deletes the session, because the shop no longer knows its customer.
  rmSync(shopData, { recursive: true, force: true });
  rmSync(join(dataFolder, 'userInfo.enc'), { force: true });
}
const shop = new ShopThread({ data: shopData, edition: edition.oemCode });
/**
 * Replaced as soon as there is a page. The watcher gets `() => shown()` and not `shown` itself,
 * because it would otherwise keep this first function, which finds no page.
 */
let shown = (): Page | undefined => undefined;
if (options.watch) await (await import('./watch')).watchPage(() => shown());
else await build();
const pageFolder = options.watch ? watchedFolder : webFolder;

/**
 * On Linux, a screen is assumed only if X11 or Wayland names a display. Other systems count as
 * having one.
 */
const hasScreen = process.platform !== 'linux' || !!(process.env['DISPLAY'] || process.env['WAYLAND_DISPLAY']);
const isHidden = options.hidden || !hasScreen;
if (options.phone) {
  const { startPhone } = await import('./phone/phone');
  const phone = await startPhone(edition, await shop.url, isHidden, pageFolder);
  shown = () => phone.page;
  shop.know(phone.page.url());
  console.log(`${edition.productName} is on the phone, at ${phone.page.url()}, its shop at ${await shop.url}`);
  if (!isHidden) console.log('Alt and the left arrow are its back button.');
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void phone.close());
  await phone.ended;
  await Promise.all([phone.close(), shop.close()]);
  instance.close();
  // The phone needs nothing of what follows, so the process ends here and never starts the
  // desktop.
  process.exit();
}
const hidden = isHidden ? { width: 1440, height: 900 } : undefined;
// The browser starts while everything else is loading.
const profiles = join(dataFolder, 'browser');
/**
 * Not awaited here: `launch` takes the promise, and the modules below load in the meantime.
 */
const browser = startBrowser(profiles, hidden);
const [{ ChromiumDesktop }, { startHost }, { FeedUpdates }, { startUpdateFeed }, { localServices }] = await Promise.all(
  [
    import('#host/chromium/desktop'),
    import('#host/host'),
    import('#host/updates/feed-updates'),
    import('./update-feed'),
    import('#local-shop/outside/settings'),
  ],
);
/**
 * Without `--update` the feed has the version of package.json, so the program finds a newer one
 * only if `--as` makes it start as an older version.
 */
const feed = await startUpdateFeed({
  version: options.update ?? current.version,
  fault: options.updateFault,
  downloadMs: 5000,
});
const updates = new FeedUpdates({
  feed: feed.url,
  version,
  folder: join(dataFolder, 'updates'),
  // Installs nothing and only prints what would happen. `desktop` gets its value further down, so
  // this must not be called before `launch` has returned.
  install(file, newVersion) {
    // A window with unsaved changes may stay open, so the installation waits until the program ends.
    void desktop.ended.then(() => console.log(`Version ${newVersion} would be installed now from ${file}`));
    desktop.quit();
  },
});
const desktop = await ChromiumDesktop.launch({ profiles, hidden, updates }, browser);
const shopUrl = await shop.url;
const services = options.services ? localServices(shopUrl) : undefined;
// Comes before the host, so that a crash while the host starts can be reported too.
if (services?.crashReports) {
  const { startReports } = await import('#host/crash-reports');
  startReports(services.crashReports, { oemCode: edition.oemCode, version });
}
const host = await startHost({
  desktop,
  edition,
  version,
  buildVersion: current.build.buildVersion,
  shopAddress: shopUrl,
  services,
  webFolder: pageFolder,
  dataFolder,
  args: links,
});
shop.know(host.appUrl);
// Looks up the main window at each call, and gives undefined while there is none.
shown = () => (host.mainWindow() as ChromiumWindow | undefined)?.page;
instance.onSecondStart((args) => void host.secondStart(args));
console.log(`${edition.productName} is at ${host.appUrl}, its shop at ${shopUrl}`);
if (!hasScreen) console.log('There is no screen for its window, but any browser on this machine can open it.');
if (isHidden && (options.as || options.update))
  console.log('Updates are offered in its own window alone, which is hidden.');

// A signal only closes the desktop, and the lines below do the rest once it has ended. Because of
// `once`, a second Ctrl+C has its usual effect and stops the process even if closing hangs.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void desktop.close());
await desktop.ended;
await Promise.all([host.close(), shop.close(), feed.close()]);
// Released last, so that another start can't claim the data folder while the host is still
// closing.
instance.close();
// The watcher would keep this process alive.
if (options.watch) process.exit();

/** Reports a mistake on the command line without a stack trace. */
function optionsOrExit(): ReturnType<typeof readOptions> {
  try {
    const read = readOptions(process.argv.slice(2));
    if (!read.help) return read;
    console.log(help);
    // `process.exit` doesn't return, so the caller gets options only if the program is to start.
    // Help ends with code 0, a mistake with 1.
    return process.exit();
  } catch (error) {
    console.error((error as Error).message);
    return process.exit(1);
  }
}
