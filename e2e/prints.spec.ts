/*
 * Orders several kinds of prints and checks that their numbers and prices agree between the
 * editor, the cart and, in places, the price list and the database. start assigns the shared
 * program and signs in, so it must run before the other helpers. choose uploads photos through the
 * product page, begin also confirms the start dialog, and toCart waits for the uploads before it
 * orders. Prices are read as text from the page, so the expected amounts depend on the prices and
 * pack sizes of the demo shop.
 */
import { afterEach, expect, test } from 'vitest';
import { orderCart, payByCard, pressIfShown } from './checkout';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const files = demoPhotos(40);

const button = (name: string) => program.page.getByRole('button', { name, exact: true });
const cards = () => program.page.locator('app-print-card');
/** Returns the part of the first photo that is printed, in percent. */
const cut = async () => ((await cards().first().locator('i').getAttribute('style')) ?? '').replace(/\.(\d)\d*/g, '.$1');
const total = () => program.page.locator('.ed-price b').textContent();
const tab = (name: string) => program.page.locator('.ed-tab', { hasText: name });

async function start(): Promise<void> {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program);
}

/** Starts prints from the product page with photos from this computer. */
async function choose(product: string, photos: readonly string[]): Promise<void> {
  const { page } = program;
  await program.go(`/app/abzuege?product=${product}`);
  await page.locator('app-produtselector').getByRole('button', { name: 'Fotos auswählen' }).first().click();
  await page.getByText('Fotos hochladen').click();
  await page.locator('app-upload-start input[type=file]').setInputFiles([...photos]);
  // The label contains the number of ticked photos, so this click waits until the picker has taken
  // all the files.
  await page.getByText(`Weiter (${photos.length})`).click();
}

/** Does the same, and confirms the dialog that print products show at the start. */
async function begin(product: string, photos: readonly string[]): Promise<void> {
  await choose(product, photos);
  await button(`Mit ${photos.length} Fotos starten`).click();
  await cards().first().waitFor();
}

async function toCart(): Promise<void> {
  // Waits for all upload bars to disappear, because both the editor and the closing photo picker show one.
  await expect.poll(() => program.page.locator('app-upload-strip').count()).toBe(0);
  await button('In den Warenkorb').click();
}

/** Returns the latest cart line with a name. */
const lineOf = (name: string) => program.page.locator('article.line', { hasText: name }).first();

// Two formats share the same 40 photos and are changed, saved, undone and ordered in turn. The
// editor and the cart can both change the project, so the prices are checked again after switching
// from one to the other.
test('prints in two formats, with extra copies and a cropped photo, cost the same everywhere', async () => {
  await start();
  const { page, shop } = program;
  await program.go('/app/preise');
  await page.locator('app-pricelist .kinds').getByText('Abzüge').click();
  await page.locator('app-pricelist').getByLabel('Anzahl').selectOption('50');
  await expect.poll(() => page.locator('.summary').textContent()).toContain('6,00 €');

  await begin('PR-10X15', files);
  // Five photos with three prints and 35 with one make 5 × 3 + 35 = 50. That is the number chosen
  // in the price list, so both places must show 6,00 €.
  for (let print = 0; print < 5; print++) {
    const card = cards().nth(print);
    await card.getByRole('textbox').fill('3');
    await card.getByRole('textbox').press('Enter');
  }
  await expect.poll(() => tab('10 × 15').textContent()).toContain('50 Abzüge · 6,00 €');

  await cards().first().locator('.sheet').click();
  const handle = page.locator('app-crop-frame .frame i').last();
  // Hovering waits until the handle stands still, so the box measured next is right for the drag.
  await handle.hover();
  const corner = (await handle.boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(corner.x - 150, corner.y - 150, { steps: 5 });
  await page.mouse.up();
  const whole = await cut();
  await button('Anwenden').click();
  await expect.poll(cut).not.toBe(whole);
  const cropped = await cut();

  // A format without photos can be saved but not ordered.
  await button('Format hinzufügen').click();
  await button('13 × 18 cm').click();
  await saveByKey(program);
  // The added format has a project row of its own, so the newest row belongs to it and has no
  // prints yet.
  const empty = () => shop.database.get('select productCode, totalPrints from projects order by id desc limit 1');
  await expect.poll(empty).toEqual({ productCode: 'PR-13X18', totalPrints: 0 });
  await toCart();
  await page.getByText('In 13 × 18 cm gibt es noch keine Fotos').waitFor();
  await page.locator('.empty').getByRole('button', { name: 'Fotos hinzufügen' }).click();
  await page.getByText('Weiter (40)').click();
  await expect.poll(() => tab('13 × 18').textContent()).toContain('40 Abzüge · 13,20 €');
  // 6,00 € for the 50 small prints and 13,20 € for the 40 larger ones.
  await expect.poll(total).toBe('19,20 €');
  // Undo and redo show the format that they change.
  await button('Rückgängig').click();
  await button('Wiederholen').click();
  await toCart();

  await expect.poll(() => lineOf('10 × 15').textContent()).toContain('6,00 €');
  expect(await lineOf('13 × 18').textContent()).toContain('13,20 €');

  // The cart follows the editor when a paper from the cart is changed back, and when a deleted format returns.
  await lineOf('10 × 15').getByRole('button', { name: 'Glänzend' }).click();
  await lineOf('10 × 15').getByText('Seidenglanz').click();
  await expect.poll(() => lineOf('10 × 15').textContent()).toContain('7,00 €');
  await page.goBack();
  await expect.poll(total).toBe('20,20 €');
  await tab('10 × 15').getByText('10 × 15').click();
  await page.locator('#print-paper').selectOption('GLOSS');
  await tab('13 × 18').getByTitle('Dieses Format löschen').click();
  await button('Löschen').click();
  await expect.poll(total).toBe('6,00 €');
  // Saving here stores the deletion before it is undone. The undo then has to bring back a format
  // that is already deleted in the shop, and the second save has to store its return.
  await saveByKey(program);
  await button('Rückgängig').click();
  await expect.poll(total).toBe('19,20 €');
  await saveByKey(program);
  await program.go('/app/warenkorb');
  await expect.poll(() => lineOf('13 × 18').textContent()).toContain('13,20 €');
  expect(await lineOf('10 × 15').textContent()).toContain('6,00 €');

  // Both cart lines open the project with both formats.
  await lineOf('13 × 18').getByText('Bearbeiten').click();
  await expect.poll(() => page.locator('.ed-tab.on').textContent()).toContain('13 × 18');
  await expect.poll(total).toBe('19,20 €');
  await tab('10 × 15').getByText('10 × 15').click();
  // cut keeps one decimal, so 12.345% is read as 12.3%. Tiny differences after storing and
  // reopening the project therefore rarely matter here.
  await expect.poll(cut).toBe(cropped);

  // When the first format is deleted, the project takes over the code of the next one.
  await tab('10 × 15').getByTitle('Dieses Format löschen').click();
  await button('Löschen').click();
  await expect.poll(total).toBe('13,20 €');
  await toCart();
  await expect.poll(() => lineOf('13 × 18').textContent()).toContain('13,20 €');
  // The newest row comes first. The 13 × 18 project is now the master, while the row of the 10 ×
  // 15 project stays in the table and is marked as deleted.
  const [last, before] = shop.database.all<{ productCode: string; isMaster: number; deleted: string | null }>(
    'select productCode, isMaster, deleted from projects order by id desc limit 2',
  );
  expect(last).toEqual({ productCode: 'PR-13X18', isMaster: 1, deleted: null });
  expect(before).toMatchObject({ productCode: 'PR-10X15', deleted: expect.any(String) });

  // A new format for all prints stays, although the address still names the old one.
  await lineOf('13 × 18').getByText('Bearbeiten').click();
  // The 40 prints now cost 1,79 € each, 71,60 € in all. After the reload, the stored format has to
  // win over the one in the address.
  await page.locator('#print-size').selectOption({ label: '20 × 30 cm' });
  await expect.poll(total).toBe('71,60 €');
  await saveByKey(program);
  const stored = () => shop.database.get('select productCode from projects order by id desc limit 1');
  await expect.poll(stored).toEqual({ productCode: 'PR-20X30' });
  await page.reload();
  await expect.poll(() => page.locator('.ed-tab.on').textContent()).toContain('20 × 30 cm 40 Abzüge · 71,60 €');
});

// In a pack of 40, 33 photos leave 7 places free, and one more photo from the library leaves 6.
// The price is 6,95 € for the pack, although it isn't full.
test('suggests filling a pack of 40 for 34 square prints, and charges the price of the pack', async () => {
  await start();
  await begin('PR-10X10', files.slice(0, 33));
  const { page } = program;
  await page.getByText('7 weitere Fotos zum gleichen Preis').waitFor();
  // The test leaves the editor right after this, so the uploads must be finished and the project
  // saved first.
  await expect.poll(() => page.locator('app-upload-strip').count()).toBe(0);
  await saveByKey(program);
  await program.go('/app/fotos');
  const library = page.locator('app-my-photos');
  await library.locator('app-photo-tile button.tile').last().click();
  await library.getByRole('button', { name: 'Jetzt gestalten' }).click();
  await library.locator('app-own-projects button').first().click();
  await button('Automatisch platzieren').click();
  await page.getByText('6 weitere Fotos zum gleichen Preis').waitFor();
  await expect.poll(total).toBe('6,95 €');
  await toCart();
  await page.getByText('10 × 10 cm: 34 von 40 Abzügen').waitFor();
  await button('Trotzdem bestellen').click();
  await expect.poll(() => lineOf('10 × 10').textContent()).toContain('6,95 €');

  await orderCart(page);
  await payByCard(page);
  await page.locator('app-order-message .num').waitFor();
  // The order line keeps the price in cents, so the 6,95 € of the pack are stored as 695.
  const line = program.shop.database.get("select price from orderLines where productCode = 'PR-10X10'");
  expect(line).toEqual({ price: 695 });
});

// The copy starts with twelve prints. A thirteenth is added in two ways, first as a duplicated
// page and then, after that page is deleted, as an extra copy. Both must ask for the same
// surcharge.
test('duplicates, deletes and counts retro prints one by one', async () => {
  await start();
  const { page } = program;
  const ordered = '/pro/RP-9X11/efc61690-617f-4a13-a935-97b5f76f17ab';
  await program.go(ordered);
  await button('Kopieren & öffnen').click();
  // The copy has another address. Without this wait, the prints could still be counted in the
  // ordered project.
  await page.waitForURL((url) => !url.href.endsWith(ordered));
  const prints = page.locator('.ed-strip .page-tile');
  await expect.poll(() => prints.count()).toBe(12);
  // Works on the first print. getByText also matches a part of a text, so löschen is enough for a
  // longer menu entry.
  const take = async (entry: string) => {
    await prints.first().hover();
    await prints.first().getByTitle('Mehr').click();
    await page.locator('.dropdown-menu.show').getByText(entry).click();
  };
  // The thirteenth print costs as much as the next pack.
  const pay = async () => {
    await page.getByText('Neue Seiten: 1. Aufpreis: 4,00 €').waitFor();
    await button('Hinzufügen').click();
  };
  await take('Seite duplizieren');
  await pay();
  await expect.poll(() => prints.count()).toBe(13);
  await take('löschen');
  await page.getByRole('dialog').getByRole('button', { name: 'Seite löschen' }).click();
  await expect.poll(() => prints.count()).toBe(12);
  // Copies count as prints, not just pages: twelve pages and one extra copy make 13, which needs
  // the next pack again.
  await button('Einer mehr').click();
  await pay();
  await button('Bestellen').click();
  await expect.poll(() => page.locator('app-order-summary').textContent()).toMatch(/Anzahl\s*13.*9,95/);
  await button('In den Warenkorb').click();
  // 13 prints use the pack of 24, so the order check points out the 11 free places before the
  // customer orders anyway.
  await page.getByText('9 × 11 cm: 13 von 24 Abzügen').waitFor();
  await button('Trotzdem bestellen').click();
  const line = lineOf('Retro-Abzüge');
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), line);
  await expect.poll(() => line.textContent()).toContain('9,95 €');
});

test('gives each print of a whole photo its own page, and keeps the copies when it is reopened', async () => {
  await start();
  await choose('PR-13VAR', files.slice(0, 3));
  const prints = program.page.locator('.ed-strip .page-tile');
  await expect.poll(() => prints.count()).toBe(3);
  await button('Einer mehr').click();
  // Three photos and one extra copy are four prints, and 4 × 0,45 € is 1,80 €. The s flag lets the
  // dots match line breaks in the text.
  await expect.poll(() => program.page.locator('.ed-price').textContent()).toMatch(/1,80.*3 Fotos.*4 Abzüge/s);
  await toCart();
  await expect.poll(() => lineOf('ganzes Foto').textContent()).toContain('1,80 €');
  await lineOf('ganzes Foto').getByText('Bearbeiten').click();
  // allTextContents doesn't trim, so the spaces belong to the expected texts. The 2× on the first
  // page shows that the extra copy was kept and didn't become a page of its own.
  await expect.poll(() => prints.allTextContents()).toEqual([' 1 · 2× ', ' 2 ', ' 3 ']);

  // The library ticks all photos of the project, but prints only the new one, not the deleted one again.
  await prints.last().hover();
  await prints.last().getByTitle('Mehr').click();
  await program.page.locator('.dropdown-menu.show').getByText('löschen').click();
  await program.page.getByRole('dialog').getByRole('button', { name: 'Seite löschen' }).click();
  await expect.poll(() => prints.count()).toBe(2);
  await button('Fotos hinzufügen').click();
  await program.page.locator('app-photo-picker').getByTitle('IMG_2104.jpg').first().click();
  // Four photos are ticked: the three of the project, including the one whose print was deleted,
  // and the new one. Two prints are left at this point, so three afterwards mean that one was
  // added.
  await program.page.getByText('Weiter (4)').click();
  await expect.poll(() => prints.allTextContents()).toEqual([' 1 · 2× ', ' 2 ', ' 3 ']);
});
