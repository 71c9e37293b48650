import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const button = (name: string | RegExp) => program.page.getByRole('button', { name });
const open = async (productCode: string) => {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  const albumCode = crypto.randomUUID();
  await program.go(`/pro/${productCode}/${albumCode}`);
  return albumCode;
};

test('an advent calendar is designed, gets its chocolate, and goes into the cart', async () => {
  await open('AV-30X37');
  const { page } = program;
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Fotos hochladen').click();
  await (await choosing).setFiles(demoPhotos(13, 'IMG_2'));
  await page.getByText('13 Fotos hochgeladen').waitFor();

  // Uses the largest photo, because with a blurred front the calendar wouldn't offer the next page.
  await button(/^IMG_2108/).dblclick();
  await button('24 Türchen').click();
  // There are fewer photos than doors, so the calendar isn't finished and doesn't offer to order.
  await button('AutoDesign').click();
  await page.getByText('Design', { exact: true }).first().waitFor();
  const dialog = page.locator('ngb-modal-window');
  expect(await dialog.count()).toBe(0);

  await button('Bestellen').click();
  await button('In den Warenkorb').click();
  await dialog.getByText('Schokolade auswählen').waitFor();
  await dialog.getByText('Zartbitter').click();
  await button('Jetzt auswählen').click();
  await button(/weiter bestellen/).click();
  await page.getByText('Zartbitter').first().waitFor();
});

test('changes the cover and the product of a book, and saves the book as the new product', async () => {
  const albumCode = await open('PB-A4L-HC');
  const { page, shop } = program;
  await page.locator('ngb-modal-window .modal-header button').click();
  await button('Bestellen').click();
  await button('Cover: Ändern').click();
  await page.getByText('Hardcover wattiert').waitFor();
  // The dialog below is still open.
  await page.keyboard.press('Escape');
  await button('Cover: Ändern').click();
  await page.getByText('Hardcover wattiert').click();
  await button('OK, ändern').click();
  await page.getByText('Änderungen gespeichert').waitFor();
  await button('Rückgängig').click();
  await expect.poll(() => button('Rückgängig').isDisabled()).toBe(true);

  await button('Bestellen').click();
  await button('Produkt: Ändern').click();
  await page.getByText('Ringbuch A4 quer').click();
  await button('OK, ändern').click();
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await button('Jetzt ändern').click();
  await expect.poll(() => page.url()).toContain(`/pro/PB-A4L-RB/${albumCode}`);
  // Undo restores the previous product.
  await button('Rückgängig').click();
  await expect.poll(() => page.url()).toContain(`/pro/PB-A4L-HC/${albumCode}`);
  await button('Wiederholen').click();
  await expect.poll(() => page.url()).toContain(`/pro/PB-A4L-RB/${albumCode}`);
  await page.keyboard.press('Control+s');
  const stored = () =>
    shop.database.get<{ productCode: string }>('select productCode from projects where albumCode = ?', albumCode);
  await expect.poll(stored).toMatchObject({ productCode: 'PB-A4L-RB' });
  // Only the address has changed. The project wasn't opened again.
  expect(asked.filter((address) => address.includes('/showeditor'))).toEqual([]);
});

test('leaves a newly opened project alone while the previous one is still changing its product', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go('/pro/WC-A4P/5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c04');
  await button('Bestellen').click();
  await button('Produkt: Ändern').click();
  await page.getByText('Familienplaner A3').first().click();
  await button('OK, ändern').click();
  let answer = () => {};
  const isLate = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/raduduvid/layout', async (route) => {
    await isLate;
    await route.continue();
  });
  const isAsked = page.waitForRequest('**/raduduvid/layout');
  await button('Jetzt ändern').click();
  await isAsked;
  const other = '/pro/PB-A4P-HC/5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c05';
  await program.go(other);
  await page.locator('.ed-top').getByText('Anna & Paul').waitFor();
  const isThere = page.waitForResponse('**/raduduvid/layout');
  answer();
  await isThere;
  await page.waitForLoadState('networkidle');
  await button('Bestellen').click();
  await page.getByText('Fotobuch Hardcover A4 hoch').first().waitFor();
  expect(page.url()).toContain(other);
});
