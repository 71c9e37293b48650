/*
 * Follows a photo calendar from the choice of its first month through the design to the cart. The
 * language of the calendar differs from that of the program, so month names are checked in two
 * places: German ones in the strip of pages and English ones in the stored document. Later the
 * months move forward, and the stored photos are counted again to show that none was lost.
 */
import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
afterEach(() => program.close());

/**
 * One photo for each of the 13 pages: the front and twelve months.
 */
const files = demoPhotos(13, 'IMG_2');

test('a calendar gets its months and photos, moves to other months later, and is ordered', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  const calendar = crypto.randomUUID();
  await program.go(`/pro/WC-A4P/${calendar}`);

  const dialog = page.locator('ngb-modal-window').last();
  const months = page.locator('.ed-strip .page-tile');
  /** Chooses the first month by name, because the offered years depend on the current date. */
  const beginWith = async (month: string) => {
    const first = page.getByLabel('Erster Monat');
    // The options start with the month's name, so "Juli" finds the first offered July, whatever
    // its year.
    const offered = await first.locator('option').allTextContents();
    await first.selectOption(offered.find((each) => each.startsWith(month))!);
  };
  await dialog.getByText('Ihr Fotokalender').waitFor();
  await dialog.getByLabel('Sprache').waitFor();
  await beginWith('Juli');
  await dialog.getByLabel('Sprache').selectOption('English');
  await dialog.getByRole('button', { name: 'Jetzt gestalten' }).click();
  const names = async () => (await months.allTextContents()).map((text) => text.trim());
  // The strip keeps the program's German names although the calendar itself is in English.
  await expect.poll(async () => (await names()).slice(0, 3)).toEqual(['Vorderseite', 'Juli', 'August']);
  expect(await names()).toHaveLength(13);

  const choosing = page.waitForEvent('filechooser');
  // The listener above is already waiting, so the event of this click can't be missed.
  await dialog.getByText('Fotos hochladen').click();
  await (await choosing).setFiles(files);
  // Starts waiting now, because the notice disappears after a while.
  const uploaded = page.getByText(`${files.length} Fotos hochgeladen`).waitFor();
  await dialog.getByText('AutoDesign', { exact: true }).click();
  await dialog.getByRole('button', { name: 'AutoDesign starten' }).click();
  await uploaded;

  const stored = () => storedDocument(program, calendar);
  // Takes the first two month titles from the stored document, which are in the calendar's own
  // language.
  const titles = () =>
    [...stored().matchAll(/typeInternal="text_month">([^<]*)</g)].map(([, month]) => month).slice(0, 2);
  // Saves at once with the shortcut. The document is polled afterwards because saving takes a
  // moment.
  await page.keyboard.press('Control+s');
  await expect.poll(titles).toEqual(['July', 'August']);
  expect(new Set(stored().match(/PHOTO_[\w-]+\.jpg/g)).size).toBe(files.length);

  // When the calendar is opened again, all its months can be moved forward. The photos stay.
  await program.go('/');
  await page.locator('main h1').first().waitFor();
  await program.go(`/pro/WC-A4P/${calendar}`);
  await page.getByRole('button', { name: 'Kalender' }).click();
  const panel = page.locator('app-calendar-panel');
  await panel.getByLabel('Sprache').waitFor();
  await beginWith('Oktober');
  await panel.getByRole('button', { name: 'OK, ändern' }).click();
  // Index 0 is the front, so the first month is at index 1.
  await expect.poll(async () => (await names())[1]).toBe('Oktober');
  // Nothing is saved by hand this time. Ordering itself has to store the moved months before the
  // cart opens.
  await page.getByRole('button', { name: 'Bestellen' }).click();
  await page.getByRole('button', { name: 'In den Warenkorb' }).click();
  await expect.poll(titles).toEqual(['October', 'November']);
  // The same 13 photos must still be there after every title has changed.
  expect(new Set(stored().match(/PHOTO_[\w-]+\.jpg/g)).size).toBe(files.length);
  await expect.poll(() => page.url()).toContain('warenkorb');
});
