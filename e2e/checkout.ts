import type { Locator, Page } from 'playwright';

interface Clicks {
  readonly clickCount: number;
}

/** Presses a button that may or may not appear before the next step. */
export async function pressIfShown(button: Locator, next: Locator): Promise<void> {
  await button.or(next).first().waitFor();
  if (await button.isVisible()) await button.click();
}

/**
 * Goes from the cart through the checkout to the payment. Card is the default method. `before` runs right before the
 * last button and can choose another one.
 */
export async function orderCart(page: Page, before: () => unknown = () => {}, clicks?: Clicks): Promise<void> {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click(clicks);
  await page.locator('article.line').first().waitFor();
  await press('Zu den Adressen');
  const address = page.locator('app-address-card').first();
  // Some demo projects still have blank pages.
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), address);
  await address.waitFor();
  await press('Weiter');
  await agreeToTerms(page);
  await before();
  await press('Zahlungspflichtig bestellen');
}

export async function agreeToTerms(page: Page): Promise<void> {
  for (const consent of ['Ich akzeptiere die', 'Ich habe die']) await page.getByLabel(consent).check();
}

/** Pays by card in the payment form of the local shop, which lets the test choose the bank's answer. */
export async function payByCard(page: Page, outcome = 'authorised', clicks?: Clicks): Promise<void> {
  const form = page.locator('.payment-form');
  await form.getByLabel('Name auf der Karte').fill('Clara');
  await form.locator('[name=outcome]').selectOption(outcome);
  await form.locator('.pay').click(clicks);
}
