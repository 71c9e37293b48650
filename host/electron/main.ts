import { app, session } from 'electron';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { EditionConfig } from '#editions/edition-config';
import { editionOf, urlScheme } from '#editions/editions';
import { startHost } from '../host';
import { getCleanUserAgent } from '../user-agent';
import { ElectronDesktop } from './desktop';
import { mayStartFromHere } from './move-dialog';
import { runtimeUpdates } from './updates';

const packed = join(import.meta.dirname, '..');
const config: EditionConfig = JSON.parse(readFileSync(join(packed, 'builds/build-config.json'), 'utf8'));
// A demo program has its own name, so that its data is stored separately.
const edition = { ...editionOf(config.oemCode), name: config.name };
const isStage = config.environmentType === edition.stageEnvironmentType;
const isStoreBuild = !config.protocols || process.env['BUILD_TARGET']?.toLowerCase() === 'mas';
const scheme = urlScheme(edition, isStage);

app.commandLine.appendSwitch('js-flags', '--max-old-space-size=4096');
app.setPath('userData', join(app.getPath('appData'), edition.name));
const opensLinks = config.protocols?.length !== 0;
if (opensLinks && !app.isDefaultProtocolClient(scheme)) app.setAsDefaultProtocolClient(scheme);
app.userAgentFallback = getCleanUserAgent(app.userAgentFallback);

// On macOS, links arrive as events, possibly before the program is ready.
const links: string[] = [];
let openLink = (link: string): void => void links.push(link);
app.on('open-url', (event, link) => {
  event.preventDefault();
  openLink(link);
});

let report = async (_error: unknown): Promise<void> => {};

async function start(): Promise<void> {
  if (config.services?.crashReports) {
    const { startReports } = await import('../crash-reports');
    report = startReports(config.services.crashReports, config);
    app.on(
      'render-process-gone',
      (_event, _contents, { reason }) => void report(new Error(`The page ended: ${reason}`)),
    );
  }
  // Uses Electron's lock, because Windows only lets the program that was started last bring another program's window to
  // the front.
  if (!app.requestSingleInstanceLock()) return app.quit();
  // A second start may pass a link before this program has a window.
  const early: string[][] = [];
  let startAgain = (args: string[]): void => void early.push(args);
  app.on('second-instance', (_event, args) => startAgain(args));
  await app.whenReady();
  if (!mayStartFromHere(edition)) return app.quit();
  // Deletes page data, including sessions, that earlier versions stored here.
  const { defaultSession } = session;
  await Promise.all([defaultSession.clearCache(), defaultSession.clearStorageData()]).catch((error: unknown) =>
    console.warn('Failed to clear what pages have kept:', error),
  );

  const host = await startHost({
    desktop: new ElectronDesktop(runtimeUpdates()),
    edition,
    isStage,
    version: config.version,
    buildVersion: config.buildVersion,
    shopAddress: config.shopAddress,
    partsApart: config.partsApart,
    services: config.services,
    shopKeys: config.shopKeys,
    paymentLibraries: config.paymentLibraries,
    webFolder: join(packed, 'webapp'),
    dataFolder: app.getPath('userData'),
    args: process.argv,
    isStoreBuild,
  });
  startAgain = (args) => void host.secondStart(args);
  early.forEach(startAgain);
  openLink = (link) => void host.show(link);
  links.forEach(openLink);
  app.on('activate', () => void host.show());
  app.on('window-all-closed', () => {
    if (process.platform !== 'darwin') app.quit();
  });
  app.on('will-quit', () => void host.close());
}

start().catch(async (error: unknown) => {
  console.error(error);
  await report(error);
  app.exit(1);
});
