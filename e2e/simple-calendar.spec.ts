/*
 * Takes two calendar products through the same journey: design with photos, add dates, remove a
 * holiday, save, restart and reopen. Each case has its own program and a new project. The stored
 * document is the measure throughout: it must contain the right dates, and after reopening it may
 * differ only in the one title that is changed.
 */
import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
afterEach(() => program.close());

/**
 * Waits until the strip marks the page as current, so that the next click on the paper hits this
 * month and not the one before.
 */
const openMonth = async (name: string) => {
  await program.page.locator('.ed-strip .page-tile', { hasText: name }).click();
  await program.page.locator('.ed-strip .page[aria-current]', { hasText: name }).waitFor();
};
/** Clicks a day in the last column of the month or planner. */
const clickDay = async () => {
  // Reads the page at each call, because the test goes on with another one after the restart.
  const { page } = program;
  await page.locator('app-page-view:not([aria-busy=true])').waitFor();
  const paper = (await page.locator('.paper').boundingBox())!;
  // The position is relative to the paper: on one of 1000 × 700 pixels, the click lands 900 to the
  // right and 595 down.
  await page.mouse.click(paper.x + paper.width * 0.9, paper.y + paper.height * 0.85);
};

test.each([
  { product: 'WC-A3P', member: undefined },
  { product: 'FP-A3P', member: 'Lina' },
])('$product has its holidays and typed dates, also after reopening', async (calendar) => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  // A random code gives each run a new project, and the same route finds it again after the
  // restart.
  const album = crypto.randomUUID();
  const route = `/editor?productCode=${calendar.product}&albumCode=${album}`;
  const dialog = page.locator('ngb-modal-window').last();
  const stored = () => storedDocument(program, album);

  await program.go(route);
  const choosing = page.waitForEvent('filechooser');
  await dialog.getByText('Fotos hochladen').click();
  await dialog.getByText('Von diesem Computer').click();
  await (await choosing).setFiles(demoPhotos(3, 'IMG_2'));
  await dialog.getByRole('button', { name: /Weiter \(/ }).click();
  await dialog.getByRole('button', { name: 'Weiter', exact: true }).click();
  await dialog.getByLabel('Letzter Monat').waitFor();
  await dialog.getByRole('button', { name: 'AutoDesign' }).click();
  if (calendar.member) {
    await dialog.getByPlaceholder('Name').first().fill('Mama');
    // The last name belongs to the last column, which is where clickDay clicks. The date must
    // therefore be assigned to this person after reopening.
    await dialog.getByPlaceholder('Name').last().fill(calendar.member);
    await dialog.getByRole('button', { name: 'Anwenden' }).click();
  }

  // The calendar opens with an overview of all months.
  await page.locator('.ed-rail [aria-expanded=true]', { hasText: 'Storyboard' }).click();
  await openMonth('März');
  await clickDay();
  const day = await page.getByLabel('Datum').inputValue();
  await page.getByPlaceholder('Neuer Eintrag').fill('Oma 70');
  await page.keyboard.press('Enter');
  // Dates that the customer enters are suggested for the next calendar, except those that were undone.
  const kept = () => JSON.stringify(program.shop.database.all('select events from calendarDays'));
  await page.getByPlaceholder('Neuer Eintrag').fill('Opa 70');
  await page.keyboard.press('Enter');
  // The second date must have been stored before it is undone. Otherwise the check that it is gone
  // would pass before it ever arrived.
  await expect.poll(kept).toContain('Opa 70');
  await page.getByRole('button', { name: 'Rückgängig' }).click();
  await expect.poll(kept).not.toContain('Opa 70');
  expect(kept()).toContain('Oma 70');

  // The calendar shows all holidays of the country until the customer removes them.
  await page.locator('.ed-rail').getByRole('button', { name: 'Kalender' }).click();
  await page.getByRole('button', { name: 'Termine', exact: true }).click();
  await dialog.getByRole('button', { name: 'Neuer Eintrag' }).click();
  // Escape must drop only the new entry. The dialog stays open for the next steps.
  await dialog.getByLabel('Titel').press('Escape');
  await dialog.getByText('Oma 70').waitFor();
  await dialog.getByLabel('Karfreitag').uncheck();
  await dialog.getByRole('button', { name: 'Fertig' }).click();
  await saveByKey(program);
  await expect.poll(stored).toContain('Oma 70');
  // Only the unchecked holiday may disappear, so another one has to remain.
  expect(stored()).toContain('Neujahr');
  await expect.poll(stored).not.toContain('Karfreitag');
  // Keeps the whole text of the document as the reference for the last comparison.
  const first = stored();

  await program.restart();
  await program.page.locator('main h1').first().waitFor();
  await program.go(route);
  const again = program.page;
  await openMonth('März');
  await clickDay();
  expect(await again.getByLabel('Datum').inputValue()).toBe(day);
  expect(await again.getByLabel('Titel').inputValue()).toBe('Oma 70');
  if (calendar.member)
    expect(await again.getByLabel('Für').locator('option:checked').innerText()).toBe(calendar.member);
  await again.getByLabel('Titel').fill('Oma 71');
  await saveByKey(program);
  await expect.poll(stored).toContain('Oma 71');
  // With the title changed back, the text must equal the earlier one. This shows that opening and
  // saving alter nothing else, such as the removed holiday.
  expect(stored().replaceAll('Oma 71', 'Oma 70')).toBe(first);
});
