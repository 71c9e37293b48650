/*
 * Checks which heading, address and language the program shows on start, on missing pages, without
 * a shop, after a sign-in and after a failed load. Each test starts its own program and stores it
 * in the shared variable, from which it is closed afterwards. The two helpers read that variable
 * when they are called, so they work only after the test has started its program.
 */
import { afterEach, expect, test } from 'vitest';
import { guestOf } from '#local-shop/testing';
import { type Program, startProgram } from './harness';

let program: Program;
afterEach(() => program.close());

const heading = () => program.page.locator('main h1').first();
const route = () => new URL(program.page.url()).hash;

test('opens an edition in its first language, and in another language by its address', async () => {
  program = await startProgram({ edition: 'NRA-CH', route: '/nch/de/app/warenkorb' });
  const { page, host } = program;
  await heading().waitFor();
  expect([route(), await page.locator('html').getAttribute('lang')]).toEqual(['#/app/warenkorb', 'de']);

  await page.goto(`${host.appUrl}/#/nch/fr`);
  // Going to an address that differs only after the # doesn't load the document again, so the
  // reload makes the program start with the French address.
  await page.reload();
  await heading().waitFor();
  expect([route(), await page.locator('html').getAttribute('lang')]).toEqual(['#/nch/fr/', 'fr']);
});

test("says when a page is missing or the shop can't be reached", async () => {
  program = await startProgram();
  const { page } = program;
  await heading().waitFor();
  const home = await heading().textContent();

  await program.go('/app/nowhere/at/all');
  await expect.poll(() => heading().textContent()).toContain('fehlt');

  await page.route(`${program.shop.url}/**`, (request) => request.abort());
  await page.reload();
  await expect.poll(() => heading().textContent()).toContain('Wir erreichen den Shop gerade nicht');

  // Has to be the same pattern as above, or the requests would still be aborted.
  await page.unroute(`${program.shop.url}/**`);
  await program.go('/');
  await expect.poll(() => heading().textContent()).toBe(home);
});

test('updates the home page when the customer signs in', async () => {
  program = await startProgram();
  const { page } = program;
  await heading().waitFor();
  const forVisitors = await heading().textContent();
  // Simulates signing in through another window of the program.
  await page.evaluate(
    (auth) => {
      localStorage.setItem('userInfo', JSON.stringify({ auth }));
      // Browsers send storage events only to other documents, so writing the entry wouldn't tell
      // this page about it.
      dispatchEvent(new StorageEvent('storage', { key: 'userInfo' }));
    },
    await guestOf(program.shop),
  );
  await expect.poll(() => heading().textContent()).not.toBe(forVisitors);
});

test("reloads the page only once when the program can't be loaded", async () => {
  program = await startProgram();
  const { page } = program;
  await heading().waitFor();
  // Waits for scripts that load later, so that only the missing one fails.
  await page.waitForLoadState('networkidle');
  let loads = 0;
  // Counting starts after the first load, so the test's own reload makes it 1 and the program's
  // single retry makes it 2. The script stays blocked during the retry, so a program that kept
  // trying would go past 2.
  page.on('domcontentloaded', () => loads++);
  await page.route(/\/program-[\w-]+\.js$/, (request) => request.abort());
  await page.reload();
  await expect.poll(() => loads).toBe(2);
  await page.waitForLoadState('networkidle');
  expect(loads).toBe(2);
});
