/*
 * Uploads photos into an empty book, lets the AutoDesign wizard fill it, and then takes everything
 * back with undo. The number of page tiles is read before the design and again after undoing it.
 * The stored document in between shows whether each photo found a place.
 */
import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
afterEach(() => program.close());

const files = demoPhotos(24, 'IMG_2');

test('the wizard lays out an empty book with newly uploaded photos, and undo restores the empty book', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  const book = '64463525-7e2c-4af8-a29d-bf06c2888cca';
  await program.go(`/pro/PB-21-HC/${book}`);

  const dialog = page.locator('ngb-modal-window').last();
  const pages = page.locator('.ed-strip .page-tile');
  await dialog.waitFor();
  const before = await pages.count();
  const choosing = page.waitForEvent('filechooser');
  await dialog.getByText('Fotos hochladen').click();
  await (await choosing).setFiles(files);

  await dialog.getByText('AutoDesign', { exact: true }).click();
  // By default, only one of several shots of the same moment is used.
  await dialog.getByRole('button', { name: 'Trotzdem verwenden' }).click();
  await dialog.getByText(`${files.length} Fotos für AutoDesign`).waitFor();
  await dialog.getByRole('combobox').selectOption('28');
  // The strip disappears when the upload is over, so the design starts with all photos in place.
  await page.locator('app-upload-strip').waitFor({ state: 'detached' });
  await dialog.getByRole('button', { name: 'AutoDesign starten' }).click();
  await dialog.getByLabel('Titel').fill('Norwegen');
  await dialog.getByRole('button', { name: 'OK' }).click();

  // The book saves itself, with every photo on a page.
  const stored = () => storedDocument(program, book);
  await expect.poll(stored).toContain('Norwegen');
  const placed = [...stored().matchAll(/PHOTO_[\w-]+\.jpg/g)].map(([name]) => name);
  // The set removes repeated names. Its size reaches 24 only if no photo was left out.
  expect(new Set(placed).size).toBe(files.length);

  const undo = page.getByRole('button', { name: 'Rückgängig' });
  // For the 28 pages chosen above, the strip has 28 / 2 = 14 tiles with two pages each and 2 more,
  // so 16.
  expect(await pages.count()).toBe(28 / 2 + 2);
  // The wizard's work takes two steps to undo. After them the button must be disabled, which shows
  // that no third step exists.
  await undo.click();
  await undo.click();
  await expect.poll(() => pages.count()).toBe(before);
  expect(await undo.isDisabled()).toBe(true);
});
