/*
 * Starts the program in different editions and checks what passes between page and host: the
 * globals set at the start, a session saved through `desktopBridge` and found again after a
 * restart, and the way back from a payment page. Each test starts its own program, which
 * `afterEach` closes.
 */
import { afterEach, expect, test } from 'vitest';
import { guestOf } from '#local-shop/testing';
import { type Program, startProgram } from './harness';

let program: Program;
afterEach(() => program.close());

test('starts the page with its edition, its language and the address of the shop', async () => {
  program = await startProgram({ edition: 'NRA-UK' });
  const { page, shop } = program;
  expect(await page.evaluate(() => window.desktopBridge!.getOem())).toBe('NRA-UK');
  expect(await page.evaluate(() => [window.environmentType, window.defaultLang, window.shopAddress])).toEqual([
    'nuk',
    'en',
    shop.url,
  ]);
});

test('keeps the session after a restart, and gives foreign pages no access to the host', async () => {
  program = await startProgram();
  // `userInfo` is a JSON string inside the JSON that gets saved, so after the restart localStorage
  // must hold exactly this inner string.
  const session = { userInfo: JSON.stringify({ auth: await guestOf(program.shop) }), lastActivity: null };
  await program.page.evaluate((text) => window.desktopBridge!.saveUserInfo(text), JSON.stringify(session));
  await program.restart();
  await program.page.locator('app-nimbra > *').first().waitFor({ state: 'attached' });
  expect(await program.page.evaluate(() => localStorage.getItem('userInfo'))).toBe(session.userInfo);

  // A payment provider in the same window gets neither the bridge nor an answer from the host.
  await program.page.goto(program.shop.url);
  expect(await program.page.evaluate(() => [typeof window.desktopBridge, typeof window.askHost])).toEqual([
    'undefined',
    'undefined',
  ]);
});

test('returns the customer from a payment provider to the cart', async () => {
  program = await startProgram({ edition: 'NRA-FR' });
  const { page, shop, host } = program;
  await page.goto(shop.url);
  await page.evaluate(() => void (location.href = '/back?redirectResult=a%2Bb%26c'));
  await page.waitForURL(`${host.appUrl}/**`);
  // The value has to arrive still encoded: a decoded `&` would cut it off after "a+b".
  expect(page.url()).toContain('#/app/panier?redirectResult=a%2Bb%26c');
});
