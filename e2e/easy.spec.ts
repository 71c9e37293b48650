/*
 * Drives the program through the routes below /create/easy like a customer, then checks the page,
 * the cart or the stored document. `begin` does the shared start for the books: it launches a
 * program with a demo shop, signs in, opens the project and chooses photos. The other tests start
 * their program themselves. The running program is kept in `program`, so that the hook after each
 * test can close it. Steps rely on locators that wait and on polling, because changing the route
 * doesn't wait for the new page.
 */
import { afterEach, expect, test } from 'vitest';
import { pressIfShown } from './checkout';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
afterEach(() => program.close());

const files = demoPhotos(20);
/**
 * The route carries this id, so a test can find the same project again with `storedDocument` or in
 * the pro editor. Tests can share it, because each one starts a program with its own shop.
 */
const project = '64463525-7e2c-4af8-a29d-bf06c2888c21';

/** Opens a new book and chooses the photos. */
async function begin(size?: { readonly width: number; readonly height: number }): Promise<void> {
  program = await startProgram({ shop: { demo: true }, size });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/create/easy/PB-21-HC/${project}`);
  // Waiting starts before the click, because the event could otherwise fire before anything
  // listens for it.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Fotos hochladen' }).click();
  // Returns as soon as the files are chosen. The upload may still be running, so a test that needs
  // all photos waits for the notice.
  await (await choosing).setFiles(files);
}

test('a book is made in three steps and ordered in the smallest window, and opens in the pro editor', async () => {
  await begin({ width: 1000, height: 640 });
  const { page } = program;
  const tray = page.locator('aside .tile > button');
  await tray.first().waitFor();
  await page.getByText('20 Fotos hochgeladen').waitFor();

  const boxes = page.locator('.page-box');
  // Boxes count from 0, so this is the third one. The photo is dropped 30 pixels from the sheet's
  // top left corner.
  await tray.first().dragTo(boxes.nth(2).locator('.page-sheet'), { targetPosition: { x: 30, y: 30 } });
  await expect.poll(() => boxes.nth(2).locator('.photo').count()).toBe(1);
  await page.getByRole('button', { name: 'Automatisch füllen' }).click();
  await page.getByText('Alle Fotos sind verwendet').waitFor();
  const next = page.getByRole('button', { name: 'Weiter' });
  await next.click();

  const theme = page.getByRole('button', { name: 'Casa' });
  let answer!: () => void;
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  // Holds back each matching request until `answer` is called. This has to be in place before the
  // click on Luna, or its layout could arrive too early to test the change of mind.
  await page.route('**/idpage/layout*', (route) => mayAnswer.then(() => route.continue()));
  await page.getByRole('button', { name: 'Luna' }).click();
  // The customer changes their mind before the first theme has arrived.
  await theme.click();
  answer();
  // If the late answer for Luna replaced the newer choice, Casa would not end up both pressed and
  // idle, and this wait would time out.
  await page.locator('[aria-pressed=true][aria-busy=false]', { hasText: 'Casa' }).waitFor();
  await next.click();

  await page.getByText('Cover', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'Nächste Seite' }).click();
  await page.getByText('Seite 1 von').waitFor();
  await page.getByRole('button', { name: 'Text', exact: true }).click();
  await page.locator('textarea').fill('Am Fjord');
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Layout', exact: true }).click();
  const other = page.locator('.lay:not(.on)').first();
  // The name is read before the click, because `other` is looked up again at each use. Once this
  // layout is on, the same locator finds a different one.
  const name = await other.getAttribute('aria-label');
  await other.click();
  await expect.poll(() => page.locator('.lay.on').getAttribute('aria-label')).toBe(name);

  await page.getByRole('button', { name: 'In den Warenkorb' }).click();
  // The easy editor only asks for a title now.
  await page.getByRole('textbox', { name: 'Titel auf dem Cover' }).fill('Unser Sommer');
  await page.getByRole('button', { name: 'OK' }).click();
  const line = page.locator('article.line', { hasText: 'Unser Sommer' });
  await pressIfShown(page.getByRole('button', { name: 'Trotzdem' }), line);
  await line.waitFor();
  // This check runs once without polling, so it has to come after the line has appeared in the
  // cart.
  expect(storedDocument(program, project)).toContain('Am Fjord');

  await program.go(`/pro/PB-21-HC/${project}`);
  await page.locator('app-page-tiles').first().waitFor();
  await page.locator('app-page-view canvas').first().waitFor();
});

test('fills a book with all chosen photos, however soon the customer continues', async () => {
  await begin();
  const { page } = program;
  // Continues on purpose without waiting for the notice about the upload.
  await page.getByRole('button', { name: 'Weiter' }).click();
  await page.getByRole('button', { name: 'Casa' }).waitFor();
  await page.locator('.steps button').first().click();
  // Only some that look alike are left.
  const left = page.locator('aside .tile');
  await left.first().waitFor();
  // Of 20 photos, between 1 and 9 may be left: the wait above needs at least one, and this needs
  // fewer than 10.
  expect(await left.count()).toBeLessThan(files.length / 2);
});

test("a filled calendar takes a text, keeps one look, and has the editor's price in the cart", async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/create/easy/WC-A3P/${project}`);
  await page.getByRole('button', { name: 'Jetzt gestalten' }).click();
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Fotos hochladen' }).click();
  await (await choosing).setFiles(files);
  await page.getByText('20 Fotos hochgeladen').waitFor();
  const fill = page.getByRole('button', { name: 'Automatisch füllen' });
  await fill.click();
  await page.locator('.page-box .photo').first().waitFor();
  await page.getByRole('button', { name: 'Text: Januar' }).click();
  await page.locator('textarea').fill('Schnee');
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  // The remaining photos are added between the others.
  await fill.click();
  await page.getByText('Alle Fotos sind verwendet').waitFor();
  await page.getByRole('button', { name: 'Weiter' }).click();
  await page.getByRole('button', { name: 'Weiter' }).click();
  // Read before the editor is left, to compare it with the cart.
  const price = await page.locator('.ed-price b').textContent();

  await page.getByRole('button', { name: 'In den Warenkorb' }).click();
  const line = page.locator('article.line', { hasText: '13 Seiten' }).last();
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), line);
  await expect.poll(() => line.textContent()).toContain(price);
  const stored = storedDocument(program, project);
  expect(stored).toContain('Schnee');
  const looks = [...stored.matchAll(/calendarType="([^"]*)"/g)].map(([, look]) => look);
  // Expects 12 attributes with one value between them. A single month with another look would give
  // [12, 2], and a document without the attribute [0, 0].
  expect([looks.length, new Set(looks).size]).toEqual([12, 1]);
});

test('a mug shows its preview, and a planner takes names after the first question', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  // A random id keeps the mug apart from the planner, which opens in the same program under
  // `project`.
  await program.go(`/create/easy/MG-325/${crypto.randomUUID()}`);
  await page.getByRole('button', { name: 'Vorschau' }).click();
  await page.locator('app-product-preview aside').waitFor();

  const dialog = page.getByRole('dialog');
  await program.go(`/create/easy/FP-A3P/${project}`);
  await page.getByRole('button', { name: 'Jetzt gestalten' }).click();
  await dialog.getByText('Familienmitglieder').waitFor();
  await dialog.getByRole('button', { name: 'Abbrechen' }).click();
  const family = page.getByRole('button', { name: 'Familienmitglieder' });
  await family.click();
  await dialog.getByRole('textbox').first().fill('Mia');
  await dialog.getByRole('button', { name: 'Anwenden' }).click();
  // Without this wait, the next steps could still find the dialog that is closing.
  await dialog.waitFor({ state: 'detached' });
  await family.click();
  await expect.poll(() => dialog.getByRole('textbox').first().inputValue()).toBe('Mia');
  await dialog.getByRole('button', { name: 'Abbrechen' }).click();
});
