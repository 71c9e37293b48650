/*
 * Checks the tabs of the editor, which hold several open projects at once. The first test opens,
 * refuses, copies, restores and prints projects, and compares the list of tab names after the
 * important steps. The second fills a small window with tabs and measures whether the current tab
 * and the order button are within it. Both read names and codes from the shop's database, so the
 * expected tabs follow from the demo data.
 */
import type { Locator } from 'playwright';
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

test('keeps projects open side by side, copies one for another product, and restores them after a restart', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { shop } = program;
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program);
  // Sorting by name makes the choice of the first book and the first calendar below the same on
  // every run.
  const simple = shop.database.all<{ albumCode: string; productCode: string; name: string }>(
    "select albumCode, productCode, projectName as name from projects where appVersion like '%LITE%' order by projectName",
  );
  const book = simple.find(({ productCode }) => productCode.startsWith('PB'))!;
  const calendar = simple.find(({ productCode }) => productCode.startsWith('WC'))!;
  const open = async () => {
    await program.go(`/editor?productCode=${book.productCode}&albumCode=${book.albumCode}`);
    await program.page.locator('.ed-strip .page-tile').first().waitFor();
  };
  // Returns the names in the order of the tabs, which the comparisons below depend on.
  const tabs = () => program.page.locator('.ed-tab b').allTextContents();

  await open();
  // This page serves until the restart. After that, the test reads it from the program again.
  const { page } = program;
  const openCalendar = async () => {
    await page.getByRole('button', { name: 'Meine Projekte' }).click();
    await page.locator('ngb-modal-window').getByText(calendar.name).click();
  };
  // Simulates that the shop no longer offers the product in this editor.
  const offers = '**/product/availableeditors';
  // The handler below reads this variable at every request, so a new value changes the next answer
  // without another handler.
  let availableEditors: object = { 'VIREO-PRO': true, 'VIREO-LITE': false };
  await page.route(offers, async (route) => {
    // Fetches the real answer and replaces only its body, so status and headers remain those of
    // the shop.
    await route.fulfill({ response: await route.fetch(), json: { success: true, data: { availableEditors } } });
  });
  await openCalendar();
  await page.getByRole('dialog', { name: 'Editor nicht verfügbar' }).getByRole('button', { name: 'OK' }).click();
  // The refused calendar must not leave a tab behind.
  await expect.poll(tabs).toEqual([book.name]);
  // This editor also opens what the shop offers in the instant editor alone.
  availableEditors = { 'VIREO-INSTANT': true };
  await openCalendar();
  // The calendar's first month is over, so the program suggests a new year.
  await page.getByRole('button', { name: 'OK, ändern' }).click();
  await page.unroute(offers);
  await page.locator('.ed-strip .page-tile', { hasText: 'Januar' }).waitFor();
  await saveByKey(program);
  // A newly opened project is added after the others.
  expect(await tabs()).toEqual([book.name, calendar.name]);

  // The copy has the photos of the calendar, in a planner.
  const photosOf = (albumCode: string) => {
    const sql = 'select document from projects where albumCode = ?';
    const { document } = shop.database.get<{ document: string }>(sql, albumCode)!;
    // Duplicates are removed and the names sorted, because the copy may use the photos in another
    // order or number. Only the set of photos has to match.
    return [...new Set(document.match(/PHOTO_[\w-]+\.jpg/g))].sort();
  };
  await page.locator('.ed-tab.on .ed-tab-name').click();
  await page.getByText('Kopieren oder anderes Format').click();
  await page.getByLabel('Familienplaner A3').check();
  await page.getByRole('button', { name: 'Kopieren', exact: true }).click();
  // The copy opens in a third tab, and the calendar keeps its own.
  await expect.poll(async () => (await tabs()).length).toBe(3);
  await page.locator('.ed-tab.on', { hasText: 'Familienplaner A3' }).waitFor();
  // A planner has one column per person.
  for (const [place, name] of ['Mama', 'Lina'].entries()) await page.getByPlaceholder('Name').nth(place).fill(name);
  await page.getByRole('button', { name: 'Anwenden' }).click();
  await saveByKey(program);
  // The copy is read from the database next, so the program must have reported it as saved.
  await page.getByText('Gerade gespeichert').last().waitFor();
  const copy = shop.database.get<{ albumCode: string }>("select albumCode from projects where productCode = 'FP-A3P'")!;
  expect(photosOf(copy.albumCode)).toEqual(photosOf(calendar.albumCode));

  // These three names are the reference twice: after the restart and after the print.
  const before = await tabs();
  await program.restart();
  await program.page.locator('main h1').first().waitFor();
  // The route names no project, so whatever appears comes from the tabs that were kept.
  await program.go('/editor');
  await program.page.locator('.ed-strip .page-tile').first().waitFor();
  expect(await tabs()).toEqual(before);
  // The name may also occur in the tab of the copy. The first match is the calendar, which was
  // opened earlier.
  await program.page.locator('.ed-tab-name', { hasText: calendar.name }).first().click();
  await program.page.locator('.ed-strip .page-tile', { hasText: 'Januar' }).waitFor();

  // Prints the front page as a photo. The open projects stay open in the meantime.
  await program.page.locator('.ed-tab.on .ed-tab-name').click();
  await program.page.getByText('Seite als Fotoabzug').click();
  await program.page.getByLabel('13 × 18 cm').check();
  await program.page.getByRole('button', { name: 'Weiter zum Abzug' }).click();
  await program.page.getByRole('button', { name: /^Mit 1 / }).click();
  await program.page.getByText('1 Abzug').first().waitFor();
  await saveByKey(program);
  await program.go('/editor');
  await program.page.locator('.ed-strip .page-tile').first().waitFor();
  // Designing and saving the print must neither add a tab nor close one.
  expect(await tabs()).toEqual(before);
});

test('with many open projects in a small window, shows the current one and the button that orders it', async () => {
  program = await startProgram({ shop: { demo: true }, size: { width: 1000, height: 640 } });
  const { page, shop } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  // Asks for at most eight books in a fixed order. The last one is used for the interrupted
  // loading and the others for the tabs.
  const projects = shop.database.all<{ albumCode: string; productCode: string; name: string }>(
    `select albumCode, productCode, projectName as name from projects
     where albumCode like '5b0c8f0e-%' and productCode like 'PB%' order by albumCode limit 8`,
  );
  const open = ({ productCode, albumCode }: (typeof projects)[0]) =>
    program.go(`/editor?productCode=${productCode}&albumCode=${albumCode}`);

  // The customer leaves before this project has loaded. Its tab would have no name.
  await page.route('**/album/projectxml', () => {});
  // The handler above never answers, so the project keeps loading until the customer leaves.
  // Taking it off the list also keeps it out of the names expected below.
  await open(projects.pop()!);
  await page.locator('.ed-tab.on').waitFor();
  await program.go('/');
  await page.locator('main h1').first().waitFor();
  await page.unroute('**/album/projectxml');

  for (const project of projects) {
    await open(project);
    // Waits for the name in the tab, so that no project is left half loaded when the next one
    // opens.
    await page.locator('.ed-tab.on', { hasText: project.name }).waitFor();
  }
  // The tabs must match the remaining projects exactly, so the interrupted one may not appear, not
  // even without a name.
  expect(await page.locator('.ed-tab b').allTextContents()).toEqual(projects.map(({ name }) => name));
  // Both edges must be within the window. In one 1000 pixels wide, a tab at 900 with a width of
  // 120 ends at 1020 and fails.
  const inWindow = async (place: Locator) => {
    const { x, width } = (await place.boundingBox())!;
    return x >= 0 && x + width <= page.viewportSize()!.width;
  };
  // The current tab was opened last, so it is the one most likely to lie outside. The poll gives
  // the strip time to bring it into view.
  await expect.poll(() => inWindow(page.locator('.ed-tab.on'))).toBe(true);
  expect(await inWindow(page.getByRole('button', { name: 'In den Warenkorb' }))).toBe(true);
  // The measurement reads the window size at each call, so the same check now applies to a width
  // of 768.
  await page.setViewportSize({ width: 768, height: 640 });
  await expect.poll(() => inWindow(page.locator('.ed-tab.on'))).toBe(true);
});
