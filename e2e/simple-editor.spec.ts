/*
 * Covers the simple editor in two journeys, each with its own program. The first leads from the
 * product page through sign-in, upload, chapters and editing to a paid order, and checks the
 * stored document on the way. The second opens a project directly and holds a finger on a text and
 * on a photo to see which menus appear.
 */
import { afterEach, expect, test } from 'vitest';
import { orderCart, payByCard } from './checkout';
import { demoPhotos } from './demo-photos';
import { startTouching } from './finger';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

/**
 * The number of photos, 30, returns in the label of the upload button and in the check of the
 * stored book.
 */
const files = demoPhotos(30, 'IMG_2');

test('a first-time customer designs a book and orders it', async () => {
  program = await startProgram({ shop: { demo: true }, route: '/app/fotobuecher?product=PB-21-HC' });
  const { page, shop } = program;
  // The exact match keeps names such as Weiter apart from Weiter (30).
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  await button('Fotobuch gestalten').first().click();
  await page.locator('section', { hasText: 'Einfach' }).getByRole('button').click();

  // The simple editor requires an account.
  const signIn = page.locator('.loginPopup');
  await signIn.getByLabel('E-Mail-Adresse').fill('clara@example.com');
  expect(await signIn.getByText('als Gast').count()).toBe(0);
  // The dialog asks in two steps: the password field is filled only after the email address has
  // been submitted.
  await signIn.locator('[type=submit]').click();
  await signIn.getByLabel('Passwort').fill('Fotobuch1');
  await signIn.locator('[type=submit]').click();

  await button('Fotos hochladen').first().click();
  await page.locator('app-upload-start input[type=file]').setInputFiles(files);
  await button(`Weiter (${files.length})`).click();

  // Creates two chapters and leaves the other photos without one.
  await button('Trotzdem verwenden').click();
  await button('In Kapiteln').click();
  const photos = page.locator('.chapter').last().locator('button.tile');
  for (const title of ['Ankunft im Norden', 'Am Fjord']) {
    await button('Kapitel hinzufügen').click();
    await page.getByLabel('Titel des Kapitels').last().fill(title);
    // The places are looked up again at each click, and the photos stay where they are until the
    // target is selected. Each chapter takes the first six that are left, so two chapters use 12
    // of 30 and 18 remain.
    for (const place of [0, 1, 2, 3, 4, 5]) await photos.nth(place).click();
    await page.getByLabel('Verschieben nach').selectOption(title);
  }
  await button('Weiter').click();
  await page.getByLabel('Titel auf dem Cover').fill('Norwegen 2026');
  await button('AutoDesign').click();
  await button('Ohne Design').click();

  // Undo shows the page on which the change was made.
  const open = (name: string) => page.locator('.ed-strip .page', { hasText: name });
  const current = () => page.locator('.ed-strip .page[aria-current]').textContent();
  await button('Text').click();
  for (const name of ['2–3', '6–7']) {
    await open(name).click();
    // The text field gets the focus even after a double click.
    await button('Fußzeile').dblclick();
    await page.locator('textarea').waitFor();
    await page.keyboard.type(`Auf Seite ${name}`);
    await button('OK').click();
  }
  // Moves away from both changed pages, so that undo has to lead back to them.
  await open('Cover').click();
  const undo = button('Rückgängig');
  await undo.click();
  await expect.poll(current).toContain('6–7');
  await undo.click();
  await expect.poll(current).toContain('2–3');
  // The first undo took away the text of 6–7 and the second that of 2–3. This step restores only
  // the text of 2–3, which is what the stored document must show.
  await button('Wiederholen').click();

  // The book can be opened and leafed through as a 3D model.
  await button('3D').click();
  const model = page.locator('app-product-glb-preview');
  await model.getByRole('button', { name: 'Weiter' }).click();
  await page.keyboard.press('Escape');
  await model.waitFor({ state: 'detached' });

  // The strip disappears when the uploads are done, and the book is ordered only after that.
  await page.locator('app-upload-strip').waitFor({ state: 'detached' });
  await button('In den Warenkorb').click();
  await page.locator('article.line', { hasText: 'Norwegen 2026' }).waitFor();
  // Takes the newest project with this title, in case there are several.
  const { document } = shop.database.get<{ document: string }>(
    "select document from projects where projectName = 'Norwegen 2026' order by id desc",
  )!;
  // A photo can occur more than once in the document, so only distinct file names count. All 30
  // must be in the book.
  expect(new Set(document.match(/PHOTO_[\w-]+\.jpg/g)).size).toBe(files.length);
  // The three results stand for a chapter title, the restored text and the text that stayed
  // undone.
  expect(['Am Fjord', 'Auf Seite 2–3', 'Auf Seite 6–7'].map((words) => document.includes(words))).toEqual([
    true,
    true,
    false,
  ]);
  await orderCart(page);
  await payByCard(page);
  await page.locator('app-order-message .num').waitFor();
});

test('a long press opens the menu of a text, and on a full-page photo also the menu of the page', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go('/editor?productCode=PB-21-HC&albumCode=b7f4a3c6-2c1b-4d39-8f0a-5d9f6f0c9e12');
  await page.locator('.ed-strip .page', { hasText: '2–3' }).click();
  await page.getByText('Seite 2', { exact: true }).waitFor();
  await page.locator('app-page-view[aria-busy=false]').waitFor();
  const touch = await startTouching(program);
  // Holds a finger for 700 ms at a position given as a share of the paper. The paper is measured
  // at each call, so a changed layout does no harm.
  const rest = async (x: number, y: number) => {
    const paper = (await page.locator('.paper').boundingBox())!;
    await touch('touchStart', [paper.x + paper.width * x, paper.y + paper.height * y]);
    await page.waitForTimeout(700);
    await touch('touchEnd');
  };
  await rest(0.63, 0.7);
  await page.getByRole('menu', { name: 'Text' }).waitFor();
  await page.keyboard.press('Escape');
  // This is the middle of the left page of the spread, where the menu must also offer entries for
  // the page.
  await rest(0.25, 0.5);
  await page.getByRole('menuitem', { name: 'Vorschau' }).click();
  // The preview shows the pages without their bleed: 42 × 21 cm.
  const preview = page.locator('app-simple-page-preview canvas');
  // 42 / 21 is exactly 2. A bleed of 0.3 cm on every side would give 42.6 / 21.6, about 1.97, and
  // fail.
  await expect.poll(() => preview.evaluate(({ width, height }: HTMLCanvasElement) => width / height)).toBe(2);
  await page.keyboard.press('Escape');
  await preview.waitFor({ state: 'detached' });
  // The menu has to open a second time after the preview was closed.
  await rest(0.25, 0.5);
  await page.getByRole('menuitem', { name: 'Layout und Fotos wählen' }).click();
  await page.getByRole('dialog').waitFor();
});
