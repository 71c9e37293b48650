/*
 * Takes a guest through one long visit, from a gift in the cart and a saved book to the address,
 * the payment and the end of the session. Before most steps the shop starts to refuse requests for
 * four seconds, and the waits on the page or the database pass only once the step has worked all
 * the same. The steps build on each other, so their order matters.
 */
import { afterEach, expect, test } from 'vitest';
import { agreeToTerms, payByCard } from './checkout';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';

let program: Program;
afterEach(() => program.close());

test('a guest loses nothing when the shop fails at every step, and hears when the session has ended', async () => {
  let endsAt = 0;
  /** Makes the shop reject all requests for a few seconds. */
  const stumble = () => void (endsAt = Date.now() + 4000);
  // `endsAt` is read at each call, so every `stumble()` opens a new window of four seconds. As it
  // starts at 0, the start of the program isn't disturbed.
  program = await startProgram({ shop: { demo: true, trouble: () => (Date.now() < endsAt ? 'refused' : undefined) } });
  const { page, shop } = program;
  await page.locator('main h1').first().waitFor();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  const count = (things: string) => shop.database.get<{ count: number }>(`select count(*) count from ${things}`)!.count;
  const guests = () => count("users where kind = 'Guest'");
  const before = guests();

  stumble();
  await program.go('/app/geschenke?product=GB-21');
  await press('In den Warenkorb');
  const line = page.locator('article.line');
  await line.waitFor();
  // Closes the offer to create an account, which appears only once.
  await page.locator('ngb-modal-window .btn-icon').first().click();

  const albumCode = crypto.randomUUID();
  stumble();
  await program.go(`/pro/PB-A4L-HC/${albumCode}`);
  await page.locator('app-photos-panel').waitFor();
  await page.locator('input[type=file]').first().setInputFiles(demoPhotos(6, 'IMG'));
  stumble();
  await expect.poll(() => count(`photos where album = '${albumCode}'`)).toBe(6);
  // The editor asks how to start.
  const dialogs = page.getByRole('dialog');
  await dialogs.first().waitFor();
  // Closing one dialog can bring up another, so this goes on until none is left after a pause of
  // half a second.
  for (; await dialogs.count(); await page.waitForTimeout(500))
    await dialogs.last().locator('.btn-icon').first().click();
  stumble();
  await page.keyboard.press('Control+s');
  await page.getByText('Das dauert gerade etwas länger.').waitFor();
  await expect.poll(() => count(`projects where albumCode = '${albumCode}'`)).toBe(1);

  await program.go('/');
  await page.locator('app-header').waitFor();
  stumble();
  await program.go('/app/warenkorb');
  await line.waitFor();
  stumble();
  await press('Zu den Adressen');
  const form = page.locator('app-address-form');
  const entries = { Vorname: 'Gerd', Nachname: 'Gast', Straße: 'Hafenweg', 'Nr.': '3', PLZ: '48155', Ort: 'Münster' };
  for (const [label, text] of Object.entries(entries)) await form.getByLabel(`${label} *`).fill(text);
  await form.getByLabel('E-Mail *').fill('gerd@gast.test');
  stumble();
  await press('Speichern');
  await page.locator('app-address-card').nth(1).waitFor();
  await press('Weiter');
  await agreeToTerms(page);
  await press('Zahlungspflichtig bestellen');
  await page.locator('.payment-form').waitFor();
  stumble();
  await payByCard(page, 'redirect');
  await page.locator('button[name=authorised]').waitFor();
  stumble();
  await page.locator('button[name=authorised]').click();
  await page.locator('app-order-message .num').waitFor();
  // Exactly one more guest: a second sign-in after a refused request would have raised the number
  // further.
  expect(guests()).toBe(before + 1);

  // Ends the session in the shop without telling the page, which has to find out by itself.
  shop.database.run('delete from sessions');
  // Comes before the reload, so that the page's timers use the controlled clock from the start.
  await page.clock.install();
  await page.reload();
  // The shop has to refuse the session again after a minute.
  const notice = page.getByText('Ihre Sitzung ist abgelaufen');
  // Each round moves the page's clock on by 20 seconds, so three rounds cover the minute without
  // waiting for it.
  await expect.poll(() => page.clock.fastForward(20_000).then(() => notice.isVisible())).toBe(true);
});
