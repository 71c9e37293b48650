/*
 * Checks the public pages of the shop in one program that all tests share. Each test therefore
 * begins on the page where the previous one ended, unless it navigates first, and has to remove
 * the request handlers it adds. Several tests hold back answers on purpose and check what the
 * visitor still sees, and that the page recovers without a restart.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';

let program: Program;
beforeAll(async () => {
  program = await startProgram();
});
afterAll(() => program.close());

test('a visitor browses the shop without a reload of the program', async () => {
  const { page } = program;
  const asked: string[] = [];
  // Only requests sent after this point are recorded. They are decoded, so the filters can compare
  // plain text.
  page.on('request', (request) => asked.push(decodeURIComponent(request.url())));
  const pagesAsked = () => asked.filter((url) => url.includes('/api/pages?')).length;

  const tile = page.locator('app-grid .tile-card', { hasText: 'Wandbilder' });
  await expect.poll(() => tile.locator('.price-now').textContent()).toMatch(/^\d+,\d\d €$/);
  // Many prices may share one request for the price list. None is fine too, because it may have
  // been sent before the recording began.
  expect(asked.filter((url) => url.endsWith('product/pricelist')).length).toBeLessThanOrEqual(1);
  // A reload would discard this mark on the window, so finding it at the end proves that the
  // document stayed the same.
  await page.evaluate(() => Object.assign(window, { isSameDocument: true }));

  await page.getByRole('navigation').getByText('Kalender').hover();
  await page.getByRole('link', { name: 'Jahreskalender' }).click();
  await expect.poll(() => page.url()).toContain('#/app/kalender?product=YC-A2P');
  await expect.poll(() => page.title()).toBe('Fotokalender gestalten');

  await page.locator('footer').getByText('Häufige Fragen').click();
  const question = page.getByRole('button', { name: 'Wie kann ich bezahlen?' });
  await question.click();
  await expect.poll(() => question.getAttribute('aria-expanded')).toBe('true');

  const before = pagesAsked();
  await page.getByLabel('Zur Startseite').first().click();
  await expect.poll(() => page.locator('h1').textContent()).toContain('Ein Buch.');
  // Returning to the start page must not ask the content server again.
  expect(pagesAsked()).toBe(before);

  await program.go('/app/gibt-es-nicht');
  await expect.poll(() => page.locator('h1').textContent()).toContain('fehlt im Album');

  // Without an answer from the content server, visitors can still use pages that are already loaded, and try again
  // later.
  await page.route('**/api/pages**', (route) => route.abort());
  // This page hasn't been opened yet, so its content has to be requested, and the request is
  // aborted.
  await page.getByRole('navigation').getByText('Karten').click();
  await page.getByRole('button', { name: 'Erneut versuchen' }).waitFor();
  // This page was loaded earlier in the test, so it must appear although requests still fail.
  await page.getByRole('navigation').getByText('Kalender').click();
  await expect.poll(() => page.title()).toBe('Fotokalender gestalten');
  await page.unroute('**/api/pages**');
  // The failed attempt must not be remembered: another click loads the page now that requests get
  // through.
  await page.getByRole('navigation').getByText('Karten').click();
  await expect.poll(() => page.title()).toBe('Karten gestalten');
  expect(await page.evaluate(() => 'isSameDocument' in window)).toBe(true);
});

// Each row pairs a route with a selector for a part that can only appear once the shop has
// answered.
test.each([
  ['/', 'app-grid .price-now'],
  ['/app/versand', 'app-text-12-v1 app-fold'],
  ['/app/preise', 'app-pricelist .kinds button'],
])('shows the logo, categories and prices of %s once the shop answers again', async (route, late) => {
  const { page } = program;
  const files = /logo-velkor|menu-desktop|productInformation/;
  await page.route(files, (request) => request.fulfill({ status: 404 }));
  await program.go(route);
  // The wait is set up before the reload, so the refused response can't slip by unnoticed.
  const refused = page.waitForResponse(/menu-desktop/);
  // Without the reload, the page could go on showing what it had loaded before the answers were
  // blocked.
  await page.reload();
  await refused;
  await page.locator('main h1').first().waitFor();
  // The heading is there by now, so the page itself works, while the logo and the late part must
  // be absent.
  await expect.poll(() => page.locator(`header .logo img, ${late}`).count()).toBe(0);

  await page.unroute(files);
  // The customer returns to the window.
  const comeBack = () => page.evaluate(() => void dispatchEvent(new Event('focus')));
  // Every round of the poll sends another focus event and then counts, so the parts may also
  // appear after a later return.
  for (const missing of ['header .logo img', late])
    await expect.poll(() => comeBack().then(() => page.locator(missing).count())).toBeGreaterThan(0);
});

test("shows the price of a longer book, and closes the cart's sign-in dialog on the way back", async () => {
  const { page } = program;
  await page.getByRole('navigation').getByText('Preise').click();
  const price = () => page.locator('.summary .price-now').textContent();
  const shortest = await price();
  // Index 2 is the third choice, and the price read before belongs to the one that was
  // preselected.
  await page.getByLabel('Seiten').selectOption({ index: 2 });
  await expect.poll(price).not.toBe(shortest);

  await page.getByRole('link', { name: 'Warenkorb' }).click();
  await page.getByLabel('E-Mail-Adresse').waitFor();
  // Goes back while the sign-in dialog is open. The dialog must not remain above the price page.
  await page.goBack();
  await page.getByLabel('Seiten').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});

test('a customer sends the shop a complaint with a picture', async () => {
  const { page } = program;
  await program.go('/app/kontakt');
  await page.getByLabel('Vorname').fill('Anna');
  await page.getByLabel('Nachname').fill('Kern');
  await page.getByLabel('Betreff').selectOption('Reklamation');
  await page.getByLabel('Ihre Nachricht').fill('Seite 12 ist verkehrt herum.');
  await page.locator('input[type=file]').setInputFiles([
    { name: 'Seite.JPG', mimeType: 'image/jpeg', buffer: Buffer.from('a') },
    { name: 'Seite.heic', mimeType: 'image/heic', buffer: Buffer.from('b') },
  ]);
  // Two files were offered, but one of them must be turned down.
  expect(await page.locator('.file').allTextContents()).toHaveLength(1);
  await page.getByLabel('Bitte die Zeichen eingeben').fill((await page.locator('output').textContent())!);
  await page.getByLabel('Ich habe die').check();

  // The privacy policy opens above the form. Leaving the form asks for confirmation once.
  await page.locator('label').getByText('Datenschutz').click();
  await page.locator('app-page-dialog').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('app-page-dialog').waitFor({ state: 'detached' });
  // The first step back brings up the notice, and the second is made while it is still open. One
  // click on the button to stay must then clear the question, and the address must still be that
  // of the form.
  await page.evaluate(() => history.back());
  await page.getByText('noch nicht abgeschickt').waitFor();
  await page.evaluate(() => history.back());
  await page.getByRole('button', { name: 'Hier bleiben' }).click();
  await page.locator('app-question').waitFor({ state: 'detached' });
  await expect.poll(() => page.url()).toContain('/app/kontakt');

  // The email address was left empty until now, so this attempt must fail. The other entries have
  // to survive it, because only the address is added before the second attempt.
  await page.getByRole('button', { name: 'Nachricht senden' }).click();
  await page.getByText('Bitte ausfüllen').waitFor();
  // Sending moves the focus to the field that is missing.
  await page.locator('#contact-email:focus').fill('anna@kern.test');
  await page.getByRole('button', { name: 'Nachricht senden' }).click();
  await page.getByText('Ihre Nachricht ist angekommen.').waitFor();
});
