/*
 * Takes one customer through a long session on an emulated phone: uploading a photo, paying in a
 * separate browser, going back through screens and leaving the account deletion. The steps share
 * one page and its history, so the checks for going back depend on the routes opened before them.
 * The shop starts first because the phone needs its address, and both are closed even if a step
 * fails.
 */
import { expect, test } from 'vitest';
import { editionOf } from '#editions/editions';
import { startShop } from '#local-shop/server';
import { startPhone } from '../tools/phone/phone';
import { orderCart, payByCard } from './checkout';
import { demoPhoto } from './demo-photos';
import { patienceMs } from './harness';
import { signInAs } from './sign-in';

test("on a phone, takes photos from the gallery and returns from the bank's page in the browser", async () => {
  const shop = await startShop({ demo: true });
  const phone = await startPhone(editionOf('VLK-DE'), shop.url, true);
  const { page } = phone;
  page.context().setDefaultTimeout(patienceMs);
  // Changing the hash adds a history entry without reloading the page.
  const go = (route: string) => page.evaluate((hash) => void (location.hash = hash), route);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  try {
    await page.locator('main h1').first().waitFor();
    await expect.poll(phone.orientation).toBe('portrait-primary');
    await signInAs({ shop, page });
    await go('/app/fotos?action=upload');
    await press('Vom Smartphone');
    // Starts listening before the press, since the event could otherwise pass unnoticed.
    const gallery = page.waitForEvent('filechooser');
    await press('Allow');
    await (await gallery).setFiles(demoPhoto('Ausrichtung_6.jpg'));
    await page.getByText('Neue Fotos hochgeladen').waitFor();
    expect(phone.orientation()).toBe('any');
    await page.keyboard.press('Escape');

    await go('/app/warenkorb');
    await orderCart(page);
    await payByCard(page, 'redirect');
    // Passes the function itself, so that each poll asks again until the browser is open.
    await expect.poll(phone.browser).toBeTruthy();
    await phone.browser()!.locator('button[name=authorised]').click();
    await page.locator('app-order-message .num').waitFor();
    expect(phone.browser()).toBeUndefined();

    await page.keyboard.press('Alt+ArrowLeft');
    await expect.poll(() => page.url()).not.toContain('danke');

    await go('/app/projekte');
    await page.locator('app-project-card .ph').first().click();
    const detail = page.locator('app-project-detail');
    await detail.waitFor();
    await page.keyboard.press('Alt+ArrowLeft');
    await detail.waitFor({ state: 'detached' });
    expect(page.url()).toContain('projekte');

    for (const [route, screen] of [
      ['/app/konto', 'app-profile'],
      ['/app/bestellungen', 'app-order'],
    ] as const) {
      await go(route);
      await page.locator(screen).waitFor();
    }
    // The history ends with projekte, konto, bestellungen, so going back twice shows konto and
    // then projekte.
    for (const before of ['konto', 'projekte']) {
      await page.keyboard.press('Alt+ArrowLeft');
      await expect.poll(() => page.url()).toContain(before);
    }

    // Another app can show this page on its own and is told about the result.
    const told = page.evaluate(
      () => new Promise<string>((resolve) => (window.close_webViewWindow = { postMessage: resolve })),
    );
    // The promise above isn't awaited yet, because it settles only when the page posts its
    // message. The hash change keeps the document, and with it the function set on window.
    await go('/app/konto-loeschen');
    await press('Abbrechen');
    expect(await told).toBe('close_user_delete_window_cancel');
  } finally {
    await phone.close();
    await shop.close();
  }
});
