/*
 * Drives the order list of one demo shop in the browser, from signing in to reordering, paying and
 * cancelling. All tests share a single program, so the session, the cart and the database changes
 * of one test are still there in the next. Only the first test signs in, and the others go
 * straight to the order list, so they need it to run before them. Where something has to happen
 * outside the page, the tests write to the shop's database while the page still shows the older
 * state.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { payByCard, pressIfShown } from './checkout';
import { type Program, startProgram } from './harness';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ route: '/app/bestellungen', shop: { demo: true } });
});
afterAll(() => program.close());

test('a customer finds an order, tracks the parcel, reads the invoice and orders again', async () => {
  const { page } = program;
  // Playwright looks the locator up again at each use, so this one constant stands for the login
  // form, then the order, then the invoice.
  const dialog = page.getByRole('dialog').last();
  const press = (name: string) => dialog.getByRole('button', { name, exact: true }).click();

  // The customer opened a link and isn't signed in yet.
  await dialog.getByLabel('E-Mail-Adresse').fill('clara@example.com');
  await dialog.getByLabel('Passwort', { exact: true }).fill('Fotobuch1');
  await press('Anmelden');
  const wedding = page.locator('app-order-card', { hasText: 'Fotobuch Hardcover quadratisch' });
  await wedding.getByText('Versendet').waitFor();
  await wedding.getByText('1/3 Produkte').waitFor();
  // Reads the badge once without polling, which relies on the waits above for the order to have
  // loaded.
  expect(await page.locator('app-user-dashboard a.active .badge').textContent()).toBe('7');

  await wedding.getByRole('button', { name: 'Bestellung ansehen' }).click();
  await dialog.getByText('Anna & Paul').first().waitFor();
  expect(await dialog.getByRole('link', { name: 'Sendung verfolgen' }).first().getAttribute('href')).toBe(
    'https://example.com/parcel/4711',
  );
  await press('Rechnung laden');
  const invoice = await dialog.getByRole('link', { name: 'Rechnung öffnen' }).getAttribute('href');
  // This request is sent by the test process, not by the page, so the link has to work without the
  // browser's cookies.
  expect((await fetch(invoice!)).headers.get('content-type')).toBe('application/pdf');
  // The invoice is shown above the order, so there are two dialogs to close.
  await press('Schließen');
  await press('Schließen');
  await dialog.waitFor({ state: 'detached' });

  const inCart = page.getByRole('link', { name: /^Warenkorb, / });
  // Read before reordering, so the check at the end holds for any cart: with 2 in it, the link
  // must show 5.
  const before = Number(await inCart.textContent());
  await wedding.getByRole('button', { name: 'Mehr' }).click();
  await page.getByRole('button', { name: 'Erneut bestellen' }).click();
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), page.locator('article.line').first());
  await expect.poll(() => page.url()).toContain('/app/warenkorb');
  await expect.poll(async () => Number(await inCart.textContent())).toBe(before + 3);
});

test('pays the chosen open orders at a bank, even after a lost connection', async () => {
  const { page } = program;
  await program.go('/app/bestellungen');
  const dialog = page.getByRole('dialog').last();
  const payNow = page.getByRole('button', { name: 'Jetzt bezahlen' });
  await payNow.waitFor();
  await page.context().setOffline(true);
  await dialog.getByText('Ihre Internetverbindung ist unterbrochen').waitFor();
  await page.context().setOffline(false);
  await dialog.waitFor({ state: 'detached' });

  // The transfer for the other order may be on its way, so the customer has to choose it.
  await expect.poll(() => payNow.textContent()).toContain('4,75');
  await page.getByLabel(/30,90/).check();
  // Another device has changed the other order.
  program.shop.database.run('update orders set toPay = 575 where toPay = 475');
  await payNow.click();
  await payByCard(page);
  await dialog.getByText('geändert').waitFor();
  await dialog.locator('.btn-icon').first().click();
  await expect.poll(() => payNow.textContent()).toContain('36,65');
  await payNow.click();
  await dialog.getByLabel('Name auf der Karte').fill('Clara Lindner');
  await dialog.getByLabel('Antwort der Bank').selectOption('redirect');
  await dialog.getByRole('button', { name: /^Bezahlen/ }).click();
  // Without exact, Playwright would match parts of names regardless of case, and so accept "Jetzt
  // bezahlen" too.
  await page.getByRole('button', { name: 'Bezahlen', exact: true }).click();
  await dialog.getByText('Vielen Dank für Ihre Bestellung!').waitFor();
  await dialog.getByRole('button', { name: 'OK' }).click();
  await payNow.waitFor({ state: 'detached' });
});

test('shows that an order is cancelled if the shop refuses to cancel it twice', async () => {
  const { page, shop } = program;
  await program.go('/app/bestellungen');
  const order = page.locator('app-order-card', { hasText: 'Klappkarte A6 hoch' });
  await order.getByRole('button', { name: 'Bestellung ansehen' }).first().click();
  const cancel = page.getByRole('button', { name: 'Bestellung stornieren' });
  await cancel.waitFor();
  // The answer to an earlier attempt got lost.
  shop.database.run("update orders set stage = 'CANCELLED' where stage = 'INP'");
  await cancel.click();
  await page.getByRole('dialog').last().getByRole('button').last().click();
  await order.getByText('Storniert').waitFor();
});
