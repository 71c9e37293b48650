import { afterEach, beforeEach, expect, test } from 'vitest';
import type { MenuCategory } from '#web/api/records/files';
import { type Program, startProgram } from './harness';

let program: Program;
beforeEach(async () => {
  program = await startProgram();
});
afterEach(() => program.close());

const heading = () => program.page.locator('app-produtselector h1').textContent();
const price = () => program.page.locator('app-produtselector .price-now').first().textContent();

test('a visitor configures a book with a theme and starts designing it', async () => {
  const { page } = program;
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  const count = (part: string) => asked.filter((url) => url.includes(part)).length;

  await page.getByRole('navigation').getByText('Fotobücher').click();
  await expect.poll(price).toBe('28,95 €');
  await page.waitForLoadState('networkidle');
  expect(count('/fit-in/1500x1500/') + count('/fit-in/800x800/')).toBe(1);
  await page.getByText('Nordlys').click();
  await expect.poll(() => page.locator('.stage img').first().getAttribute('src')).toContain('/idpages/nordlys');

  asked.length = 0;
  await page.getByText('Softcover', { exact: true }).first().click();
  await expect.poll(price).toBe('14,95 €');
  expect(asked.filter((url) => url.includes('product/'))).toEqual([expect.stringContaining('productdetails')]);
  await expect.poll(() => page.url()).toContain('product=PB-A5L-SC');
  await page.getByRole('button', { name: 'Versand', exact: true }).first().click();
  await page.getByText('Standardversand').waitFor();

  await page.getByRole('button', { name: 'Fotobuch gestalten' }).first().click();
  await page.locator('section', { hasText: 'Profi' }).getByRole('button').click();
  await expect.poll(() => page.url()).toMatch(/#\/pro\/PB-A5L-SC\/[\da-f-]{36}/);
  await page.locator('app-pro-editor canvas').first().waitFor();
  expect(asked.some((url) => /backgrounds\/.*\.jpg/.test(url))).toBe(true);
});

test('starts a product without themes with the design that the visitor chose', async () => {
  const { page } = program;
  const picture = () => page.locator('.stage img').first().getAttribute('src');
  await program.go('/app/kalender?product=AV-30X37');
  await expect.poll(picture).toContain('/idpages/nordlys');
  await page.getByText('Luna', { exact: true }).click();
  await expect.poll(picture).toContain('/idpages/luna');
  const sky = page.waitForRequest(/room-night/);
  await page
    .getByRole('button', { name: /gestalten/ })
    .first()
    .click();
  await sky;
});

test('uses the last of several quick choices, and takes back a choice that fails', async () => {
  const { page } = program;
  await program.go('/app/fotobuecher');
  await expect.poll(heading).toContain('Hardcover A4 quer');
  const release: (() => void)[] = [];
  await page.route('**/product/productdetails', async (route) => {
    if (route.request().postData()!.includes('PB-A4L-RB')) await new Promise<void>((resolve) => release.push(resolve));
    await (route.request().postData()!.includes('PB-A4P-HC') ? route.abort() : route.continue());
  });
  await page.getByText('Ringbuch', { exact: true }).first().click();
  await page.getByText('Softcover', { exact: true }).first().click();
  await expect.poll(heading).toContain('Softcover');
  const late = page.waitForResponse('**/product/productdetails');
  release[0]!();
  await late;
  await page.getByText('Hardcover', { exact: true }).first().click();
  await page.getByText('A4 hoch').first().click();
  await page.getByRole('alert').waitFor();
  expect(await heading()).toContain('Hardcover A4 quer');
  expect(await page.getByRole('radio', { name: 'A4 quer' }).isChecked()).toBe(true);
  expect(page.url()).toContain('product=PB-A4L-HC');

  // Pointing at another cover shows its formats.
  await page.getByText('Softcover', { exact: true }).first().click();
  await expect.poll(heading).toContain('Softcover');
  // Tries again if needed, because the page may move while the prices load.
  const pickFormat = async () => {
    await page.getByText('Hardcover', { exact: true }).first().hover();
    await page.locator('.below button', { hasText: '21' }).click({ timeout: 2000 });
    return true;
  };
  await expect.poll(() => pickFormat().catch(() => false)).toBe(true);
  await expect.poll(heading).toContain('Hardcover quadratisch');
});

test('puts a product that needs no design straight into the cart', async () => {
  const { page } = program;
  await program.go('/app/geschenke?product=GB-21');
  const added = page.waitForResponse('**/cart/add');
  await page.getByRole('button', { name: 'In den Warenkorb' }).first().click();
  expect(await (await added).json()).toMatchObject({ success: true });
  await expect.poll(() => page.url()).toContain('/app/warenkorb');
});

test.each([
  ['VLK-DE', 'de'],
  ['NRA-UK', 'en'],
])('every product of %s has a page with its pictures and price', async (edition, language) => {
  await program.close();
  program = await startProgram({ edition });
  const { page, shop } = program;
  const errors: string[] = [];
  page.on('pageerror', ({ message }) => errors.push(message));
  const menu = await fetch(`${shop.url}/store/${edition}/menu-desktop-${language}.json`);
  for (const { categoryUrl, categoryProduct } of (await menu.json()) as MenuCategory[])
    for (const { productCode } of categoryProduct) {
      await program.go(`${categoryUrl}?product=${productCode}`);
      await page.locator(`app-product-images img[src*="/${productCode}-1.jpg"]`).first().waitFor();
      expect(await price()).toMatch(/[1-9]/);
    }
  expect(errors).toEqual([]);
});
