/*
 * Tests what the desktop program adds around the page: its menu, updates, links from other
 * programs, extra windows, crash recovery and quitting. Each test starts its own program through
 * start(), which registers how to close it, and one hook closes everything afterwards. Update
 * tests also run a feed whose state object they change while it is in use, and they record
 * installations instead of performing them. Steps that need a fully started page wait for the menu
 * first.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { afterEach, expect, test } from 'vitest';
import type { ChromiumWindow } from '#host/chromium/desktop';
import { FeedUpdates } from '#host/updates/feed-updates';
import { type FeedState, startUpdateFeed } from '../tools/update-feed';
import { type Program, type ProgramOptions, startProgram } from './harness';

const closing: (() => unknown)[] = [];
afterEach(async () => {
  // Closes in reverse order, so a program stops before the feed it asks, and the feed before its
  // folder is removed. splice(0) empties the list, so the next test starts with none.
  for (const close of closing.splice(0).reverse()) await close();
});

async function start(options: ProgramOptions = {}): Promise<Program> {
  const program = await startProgram(options);
  closing.push(() => program.close());
  return program;
}

/** Starts a version of the program with a feed that offers an update. */
async function startWithFeed(version: string, state: FeedState) {
  const feed = await startUpdateFeed(state);
  const folder = mkdtempSync(join(tmpdir(), 'updates-'));
  closing.push(
    () => rmSync(folder, { recursive: true }),
    () => feed.close(),
  );
  // Receives the version of each update that would be installed. Nothing is really installed, so
  // the tests can go on afterwards.
  const installed: string[] = [];
  const updates = new FeedUpdates({
    feed: feed.url,
    version,
    folder,
    install: (_file, newVersion) => installed.push(newVersion),
  });
  return { program: await start({ edition: 'NRA-UK', version, updates }), installed };
}

/** Waits until the page has started. Sending the menu is its last step. */
const hasMenu = ({ desktop }: Program) => expect.poll(() => desktop.menus.length).toBeGreaterThan(0);

/** Chooses a menu item by its label. */
async function choose(program: Program, menu: string, item: string): Promise<void> {
  // Before the page has sent its menu, the lookup below would find nothing and throw.
  await hasMenu(program);
  const { desktop } = program;
  desktop.menus.find(({ label }) => label === menu)!.submenu!.find(({ label }) => label === item)!.click!();
}

test('shows a notice while the network is down', async () => {
  const program = await start({ edition: 'NRA-UK' });
  const { page } = program;
  // Waits for the start to finish. Before that, the page doesn't watch the network and is still loading scripts.
  await hasMenu(program);
  const notice = page.getByRole('heading', { name: 'You are offline' });
  await page.context().setOffline(true);
  await notice.waitFor();
  await page.context().setOffline(false);
  await notice.waitFor({ state: 'detached' });
});

test('the menu opens the legal pages in a window of their own', async () => {
  const program = await start({ edition: 'NRA-UK' });
  // Listens before the menu item is chosen, because the window may open immediately.
  const popup = program.page.context().waitForEvent('page');
  await choose(program, 'Legal', 'Legal notice');
  await (await popup).waitForURL(/#\/app\/imprint$/);
});

test('replaces a version that the shop no longer supports, even after a broken download', async () => {
  // The program runs 0.9.0 while the feed offers 1.0.0, and the first download is set to fail.
  const state: FeedState = { version: '1.0.0', fault: 'broken', downloadMs: 200 };
  const { program, installed } = await startWithFeed('0.9.0', state);
  const dialog = program.page.getByRole('dialog');
  await dialog.getByText('no longer supported').waitFor();
  // This update is mandatory, so Escape must not close the dialog. The next click would fail if it
  // did.
  await program.page.keyboard.press('Escape');
  await dialog.getByRole('button', { name: 'Download & update now' }).click();
  await dialog.getByText('Update failed').waitFor();
  // The running feed reads the same object, so the second attempt gets an intact download without
  // a restart.
  state.fault = undefined;
  await dialog.getByRole('button', { name: 'Try again' }).click();
  await dialog.getByText('restart by itself').waitFor();
  await expect.poll(() => installed).toEqual(['1.0.0']);
});

test('a customer checks for updates, works on during the download, and installs the update', async () => {
  const state: FeedState = { version: '1.1.0' };
  const { program, installed } = await startWithFeed('1.0.0', state);
  // The program checks for updates at startup and offers the update in its own dialog.
  await program.page.getByRole('button', { name: 'Later' }).click();
  await choose(program, 'nimbra DUX4 (uk)', 'Check for updates');
  const dialog = program.page.locator('app-mandatory-update-modal');
  // Three seconds keep the download running long enough to close the dialog in the middle of it.
  state.downloadMs = 3000;
  await dialog.getByRole('button', { name: 'Download now' }).click();
  await dialog.getByText('Downloading the update').waitFor();
  await program.page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  // The dialog was closed a moment ago. This click waits until it comes back by itself with the
  // finished download.
  await dialog.getByRole('button', { name: 'Install now' }).click();
  await expect.poll(() => installed).toEqual(['1.1.0']);
});

test('closes the window of an account transfer when the old shop redirects', async () => {
  const { page, shop } = await start();
  // Deliberately not awaited here: the promise only resolves when the redirect happens. The
  // handler has to be in place before the window opens.
  const told = page.evaluate(
    () => new Promise((resolve) => window.desktopBridge!.onMigrationRedirectDetected((url) => resolve(url))),
  );
  const opened = page.context().waitForEvent('page');
  await page.evaluate((url) => window.desktopBridge!.openMigrationWindow(url), `${shop.url}/transfer`);
  const old = await opened;
  // Starts waiting before the redirect, because the window may close as soon as the new address is
  // noticed.
  const closed = old.waitForEvent('close');
  await old.waitForURL(/transfer$/);
  await old.evaluate(() => void (location.href = '/done'));
  expect(await told).toBe(`${shop.url}/done`);
  await closed;
});

test('opens the home page for a link of its own edition, and ignores links of other editions', async () => {
  const program = await start({ route: '/app/impressum' });
  const { page, host } = program;
  await hasMenu(program);
  await host.secondStart(['nrauk://open']);
  // The link of the other edition must leave the page where it was. Only the next link, with this
  // edition's scheme, leads to the home page.
  expect(page.url()).toContain('#/app/impressum');
  await host.secondStart(['vlkde://open']);
  await page.waitForURL(/#\/$/);
});

/** Returns the ID of the browser's main process. */
async function processOf(page: Page): Promise<number> {
  // Needs a session with the whole browser, since a page's session can't list the browser's
  // processes.
  const browser = await page.context().browser()!.newBrowserCDPSession();
  const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
  return processInfo.find(({ type }) => type === 'browser')!.id;
}

// The first case crashes only the page's renderer, the second kills the whole browser. The
// navigation to the crash address can fail, so its rejection is swallowed.
test.each([
  ['page', async (page: Page) => void page.goto('chrome://crash').catch(() => {})],
  ['browser', async (page: Page) => void process.kill(await processOf(page), 'SIGKILL')],
])('restores the page and the session after a crash of the %s, and says so', async (_, crash) => {
  const program = await start({ route: '/app/impressum' });
  const { page, host } = program;
  await hasMenu(program);
  // Hands the session to the host, outside the page. After the crash, its orderNo has to be back
  // in localStorage.
  await page.evaluate(() => window.desktopBridge!.saveUserInfo('{"orderNo":"4711"}'));
  const before = host.mainWindow();
  await crash(page);
  // A function, because the window is replaced during recovery. For a while there may be none at
  // all, which the type allows for.
  const after = () => host.mainWindow() as ChromiumWindow | undefined;
  // Waits for a window that exists and isn't the old one. Checking only one of the two could
  // accept the crashed window or none.
  await expect.poll(() => after() !== undefined && after() !== before).toBe(true);
  const again = after()!.page;
  await again.getByRole('heading', { name: 'Die Seite wurde neu geladen' }).waitFor();
  await again.getByRole('button', { name: 'OK' }).click();
  await again.getByRole('heading', { name: 'Impressum' }).first().click();
  expect(await again.evaluate(() => localStorage['orderNo'])).toBe('4711');
});

test('asks about unsaved work on quitting, and stays on the first page when the customer goes back', async () => {
  const program = await start({ route: '/app/impressum' });
  const { page, desktop } = program;
  await hasMenu(program);
  await page.evaluate(() => history.back());
  // The click proves that going back didn't leave the first page. It also counts as the user
  // interaction that browsers require before they show a beforeunload question.
  await page.getByRole('heading', { name: 'Impressum' }).first().click();
  await page.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));

  const choices: ('dismiss' | 'accept')[] = ['dismiss', 'accept'];
  // Each question takes the next answer from the list: the first attempt to quit is dismissed, the
  // second accepted.
  page.on('dialog', (dialog) => void dialog[choices.shift()!]());
  // The numbers are the answers left after each attempt, 1 and then 0, so each key press must ask
  // exactly once.
  for (const left of [1, 0]) {
    const asked = page.waitForEvent('dialog');
    await page.keyboard.press('Control+q');
    expect((await asked).type()).toBe('beforeunload');
    expect(choices).toHaveLength(left);
  }
  // Resolves only when the program has really ended, which the accepted second question allows.
  await desktop.ended;
});
