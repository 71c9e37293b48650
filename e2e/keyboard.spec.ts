/*
 * Designs and orders a photo book in the running program, using key presses alone after the
 * sign-in, and then looks for the result in the shop's database. Each step moves the focus with
 * Tab to an element with the expected label, and then presses a key or types. A step starts
 * wherever the previous one left the focus, so the waits between them make sure that the next page
 * or dialog is there first.
 */
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

/** Presses Tab until an element with a matching name has the focus, like a customer without a mouse. */
async function reach(name: RegExp): Promise<void> {
  const { page } = program;
  const passed: string[] = [];
  // Goes around several times, because the element may not have loaded yet.
  for (let steps = 0; steps < 400; steps++) {
    const at = await page.evaluate(() => {
      const element = document.activeElement as HTMLInputElement;
      // An aria-label comes first, then the text of a linked label, then the element's own text.
      // An empty aria-label also ends the search, because ?? passes on only null and undefined.
      const words = element.ariaLabel ?? element.labels?.[0]?.innerText ?? element.innerText;
      // Disabled elements count as nameless, so the search moves on past them until they are
      // enabled.
      return (element.disabled || element.ariaDisabled === 'true' ? '' : words).trim().replace(/\s+/g, ' ');
    });
    // Checked before Tab is pressed, so an element that already has the focus is found without
    // moving.
    if (name.test(at)) return;
    passed.push(at.slice(0, 30));
    await page.keyboard.press('Tab');
  }
  throw new Error(`${name} can't be reached; the last places were ${passed.slice(-30).join(' | ')}`);
}

test('a photo book is designed and ordered without a mouse', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page, shop } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go('/app/fotobuecher?product=PB-21-HC');
  // The previous page stays visible until this one has loaded.
  await page.getByRole('heading', { name: 'Hardcover quadratisch' }).waitFor();
  const press = async (name: RegExp, key = 'Enter'): Promise<void> => {
    await reach(name);
    await page.keyboard.press(key);
  };

  await press(/^Fotobuch gestalten/);
  await page.getByRole('dialog').getByText('Einfach').first().waitFor();
  await press(/^Einfach/);
  await page.getByText('Importiert am').first().waitFor();
  for (const _day of [1, 2, 3]) {
    await press(/^Importiert am/, 'Space');
    // Leaves the ticked day. Otherwise the next round would find the same checkbox at once and
    // untick it.
    await page.keyboard.press('Tab');
  }
  await press(/^Weiter \(/);

  // Moves the second photo to the first place.
  const photos = page.locator('app-photo-order .tile > button.tile');
  await photos.nth(1).waitFor();
  const nameOf = async (place: number) => (await photos.nth(place).getAttribute('aria-label'))!.split(':')[0];
  // Read before the move, because afterwards another photo is in this place.
  const second = await nameOf(1);
  await press(new RegExp(`^Mehr: ${second}`));
  await page.locator('.dropdown-menu.show').waitFor();
  await press(/^Weiter nach vorn/);
  await expect.poll(() => nameOf(0)).toBe(second);
  // The focus has to travel with the photo, or a customer would have to search for it after each
  // move.
  expect(await page.locator(':focus').getAttribute('aria-label')).toBe(`Mehr: ${second}`);
  await press(/^Weiter$/);
  await press(/^AutoDesign/);
  await press(/^Ohne Design/);

  // Selects a photo on its page and gives it a mask.
  await page.locator('.ed-strip .page').nth(2).waitFor();
  await press(/^2–3/);
  await reach(/^Auf dieser Seite/);
  await page.keyboard.press('ArrowDown');
  await press(/^Masken/);
  await page.locator('app-looks-dialog .looks canvas').first().waitFor();
  await reach(/^Masken suchen/);
  await page.keyboard.type('ecken');
  await press(/^Abgerundete Ecken/);
  await press(/^Dieses Foto/);
  await page.locator('app-looks-dialog').waitFor({ state: 'detached' });

  await press(/^In den Warenkorb/);
  await page.locator('article.line').first().waitFor();
  await press(/^Zu den Adressen/);
  // Another book in the demo cart has blank pages.
  await press(/weiter bestellen$/);
  await page.locator('app-address-card').first().waitFor();
  await press(/^Weiter$/);
  for (const consent of [/^Ich akzeptiere die/, /^Ich habe die/]) await press(consent, 'Space');
  await press(/^Zahlungspflichtig bestellen/);
  await page.locator('.payment-form').getByLabel('Name auf der Karte').waitFor();
  await reach(/^Name auf der Karte/);
  await page.keyboard.type('Clara');
  await press(/bezahlen|Zahlen|Bezahlen/);
  await page.locator('app-order-message .num').waitFor();
  // The highest id belongs to the newest project, which is the book designed here.
  const { document } = shop.database.get<{ document: string }>('select document from projects order by id desc')!;
  expect(document).toContain('<maskSource>');
});
