import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';

let program: Program;
afterEach(() => program.close());

test('the window shows the edition, and its page reaches the host and the shop', async () => {
  program = await startProgram({ edition: 'NRA-UK' });
  const { page, shop } = program;
  expect(await page.evaluate(() => window.desktopBridge!.getOem())).toBe('NRA-UK');
  expect(await page.evaluate(() => [window.environmentType, window.defaultLang, window.shopAddress])).toEqual([
    'nuk',
    'en',
    shop.url,
  ]);
});
