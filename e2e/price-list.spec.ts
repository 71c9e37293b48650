/*
 * Picks a photo book in the price list and follows it through the editor into the cart, where the
 * price must read the same. Prices are compared as displayed text, so their format has to match as
 * well. Afterwards the number of copies is raised in the cart, and the editor has to open with it.
 */
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

test('a book chosen in the price list costs the same in the cart', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  // Drops the * after the price, because the text is later compared with a cart line that has
  // none.
  const price = async () => (await page.locator('app-pricelist .price-now').textContent())?.replace('*', '');
  await program.go('/app/kalender?product=WC-A4P');
  await page.getByText('Mehr zu Preisen und Ausführungen').click();
  await expect.poll(price).toBe('19,95 €');
  await page.locator('app-pricelist').getByRole('button', { name: 'Fotobücher' }).click();
  await page.getByLabel('Einband').selectOption('Hardcover');
  await page.getByLabel('Format').selectOption('21 × 21 cm');
  await expect.poll(price).toBe('24,95 €');
  await page.getByLabel('Seiten').selectOption('48');
  await page.getByLabel('Ausführung').selectOption('Matt 250 g');
  const shown = await price();
  // The pages and the paper must have changed the price. Otherwise the comparison in the cart
  // could pass with the price of the plain book.
  expect(shown).not.toBe('24,95 €');

  await page.locator('app-pricelist').getByRole('button', { name: 'Fotobuch gestalten' }).click();
  await page.locator('section', { hasText: 'Profi' }).getByRole('button').click();
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.getByText('Fotos hochladen').first().waitFor();
  await page.locator('ngb-modal-window .btn-icon').click();
  await page.getByRole('button', { name: 'Bestellen', exact: true }).click();
  await page.getByRole('button', { name: 'In den Warenkorb', exact: true }).click();
  await page.getByRole('button', { name: 'Ohne Titel' }).click();
  // Accepts the warning of the order check about empty pages.
  await page.locator('ngb-modal-window .modal-footer .btn').last().click();
  // Finding the line by its page count also shows that the choice of 48 pages has reached the
  // cart.
  const line = page.locator('article.line', { hasText: '48 Seiten' });
  await expect.poll(() => line.locator('.price-now').textContent()).toBe(shown);

  // The editor opens the book with the number of copies in the cart.
  await line.getByRole('group').getByRole('textbox').fill('3');
  await page.keyboard.press('Enter');
  // Waits until the cart has taken over the new number, so the editor isn't opened with the old
  // one.
  await expect.poll(() => line.locator('.price-now').textContent()).not.toBe(shown);
  await line.getByText('Bearbeiten').click();
  await page.locator('ngb-modal-window .btn-icon').click();
  await page.getByRole('button', { name: 'Bestellen', exact: true }).click();
  await expect.poll(() => page.locator('app-order-summary').textContent()).toContain('Preis für 3 Stück');
});
