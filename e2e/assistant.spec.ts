/*
 * Has the assistant design a photo book from a whole folder of generated photos, and checks what
 * stopping, discarding and keeping the result leave behind. The strip of pages and the selected
 * tab are recorded before the first run and compared after the result is discarded. The kept book
 * is then read from the shop's database, which shows its name and its photos.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { writeHeap } from './heap';
import { signInAs } from './sign-in';

let program: Program;
const folder = mkdtempSync(join(tmpdir(), 'heap-'));
// The folder is made once when the module loads and removed here, after the program that uploads
// from it has closed.
afterEach(async () => {
  await program.close();
  rmSync(folder, { recursive: true, force: true });
});

test('makes a book from a folder of photos, which the customer can discard or keep', async () => {
  const heap = await writeHeap(folder);
  program = await startProgram({ hasCaptions: true, shop: { demo: true } });
  const { page, shop } = program;
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  // The highest id belongs to the newest project, which is the book this test creates.
  const stored = () =>
    shop.database.get<{ document: string; name: string }>(
      'select document, projectName as name from projects order by id desc',
    )!;
  // Counts different file names, because a document can mention the same photo more than once.
  const photosIn = (document: string) => new Set(document.match(/PHOTO_[\w-]+\.jpg/g)).size;
  await signInAs(program);
  await program.go('/app/fotobuecher?product=PB-21-HC');
  await button('Fotobuch gestalten').first().click();
  await page.locator('section', { hasText: 'Einfach' }).getByRole('button').click();

  await button('Fotos hochladen').first().click();
  // Starts waiting before the click. The event could otherwise pass before anyone listens.
  const chooser = page.waitForEvent('filechooser');
  await button('Ein ganzer Ordner').click();
  await (await chooser).setFiles(folder);
  await button('OK').click();
  await button(/^Weiter \(/).click();

  // A stopped run must leave no trace.
  const strip = () => page.locator('.ed-strip .page').allTextContents();
  const tab = page.locator('.ed-tab.on');
  await button('Gestalten lassen').click();
  const before = [await strip(), await tab.textContent()];
  await button('Buch gestalten').click();
  await button('Abbrechen').click();
  // A disabled undo button shows that the cancelled run added no step to the history.
  expect(await button('Rückgängig').isDisabled()).toBe(true);

  const review = page.locator('.review');
  const design = async () => {
    await button('Buch gestalten lassen').click();
    await page.getByLabel('Titel auf dem Cover').fill('Unser Jahr');
    await page.getByLabel('Bildtexte schreiben lassen').check();
    await button('Buch gestalten').click();
    await review.waitFor();
  };
  await button('Assistent').click();
  await design();
  // Five photos are second shots of the same moment.
  const shown = heap.filter(({ is }) => is === 'good').length - 5;
  // The number follows from the heap: 40 good photos, for example, would have to give "35 Fotos".
  expect(await review.textContent()).toContain(`${shown} Fotos`);
  await button('Verwerfen').click();
  await review.waitFor({ state: 'detached' });
  expect([await strip(), await tab.textContent()]).toEqual(before);

  // Photos that were left out can be added back.
  await design();
  // The counter on the button has to go from 15 to 14 once a single photo is added.
  await button('15 weggelassen').click();
  await page.locator('app-left-out-dialog .tile').first().click();
  await button('Ins Buch nehmen (1)').click();
  await button('14 weggelassen').waitFor();
  // Only available if photos contain face regions, which some photo programs save in the file.
  await button('Gesichter heranholen').waitFor();
  // A photo that was added back also stays in the next automatic book.
  await design();
  await button('14 weggelassen').waitFor();
  await button('Fertigstellen').click();
  await review.waitFor({ state: 'detached' });
  const { document, name } = stored();
  // The extra 1 is the photo that was added back by hand.
  expect([name, photosIn(document)]).toEqual(['Unser Jahr', shown + 1]);
  expect(document).toContain('Unterwegs');

  const fourth = page.locator('.ed-strip .page').nth(3);
  // Selects a page other than the first, so that the check after reloading can tell a restored
  // position from the default one.
  await fourth.click();
  await page.reload();
  // Index 15 is the sixteenth page. Waiting for it makes sure that the strip has been filled again
  // after reloading.
  await page.locator('.ed-strip .page').nth(15).waitFor();
  await expect.poll(() => fourth.getAttribute('aria-current')).toBe('page');
  expect(await review.count()).toBe(0);
});
