import { afterEach, expect, test } from 'vitest';
import { type Program, type ProgramOptions, startProgram } from './harness';

const closing: (() => unknown)[] = [];
afterEach(async () => {
  for (const close of closing.splice(0).reverse()) await close();
});

async function start(options: ProgramOptions = {}): Promise<Program> {
  const program = await startProgram(options);
  closing.push(() => program.close());
  return program;
}

/** The menus' entries by their labels, as the customer chooses them. */
async function choose({ desktop }: Program, menu: string, item: string): Promise<void> {
  await expect.poll(() => desktop.menus.length, { timeout: 10_000 }).toBeGreaterThan(0);
  desktop.menus.find(({ label }) => label === menu)!.submenu!.find(({ label }) => label === item)!.click!();
}

test('the window keeps working through a lost network', async () => {
  const { page } = await start({ edition: 'NRA-UK' });
  await page.locator('app-footer').waitFor();
  await page.waitForFunction(() => document.readyState === 'complete');
  const notice = page.getByRole('heading', { name: 'Network Error' });
  await page.context().setOffline(true);
  await notice.waitFor();
  await page.context().setOffline(false);
  await notice.waitFor({ state: 'detached' });
});

test('the menu opens the legal pages in a window of their own', async () => {
  const program = await start({ edition: 'NRA-UK' });
  const popup = program.page.context().waitForEvent('page');
  await choose(program, 'Legal', 'Imprint');
  await (await popup).waitForURL(/#\/app\/imprint$/);
});
