/*
 * Changes the look of a demo book in the browser and judges the result by the project text that
 * the shop then holds. openBook must run first, because press, put and putTheme act on the shared
 * program it assigns, which is closed after each test. One test applies six design steps, undoes
 * and redoes them, then restarts the program and saves again. The other answers picture requests
 * with 404 and watches the message and the undo button.
 */
import { afterEach, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';

async function openBook(route: string, email?: string): Promise<string> {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  const token = await signInAs(program, email);
  await program.go(route);
  await program.page.locator('.ed-strip canvas').first().waitFor();
  return token;
}

/**
 * A string must match the whole name, so 'Rot' finds no longer label. Playwright ignores exact for
 * a pattern, which lets /^Designs/ match a name that goes on with a count.
 */
const press = (name: string | RegExp) => program.page.getByRole('button', { name, exact: true }).click();

/** Opens the first item with a name in a panel, and applies it to the given pages. */
async function put(panel: string, name: string, ...meant: readonly string[]): Promise<void> {
  const { page } = program;
  await press(panel);
  await page.locator('app-resource-panel .tile', { hasText: name }).click();
  // The first click opens a group such as Formen. The locator is looked up again here, to pick the
  // first tile inside the group.
  await page.locator('app-resource-panel .tile').first().click();
  for (const button of meant) await press(button);
  await page.locator('app-large-view').waitFor({ state: 'detached' });
}

async function putTheme(name: string): Promise<void> {
  const { page } = program;
  await press('Vorlagen');
  await page.getByRole('dialog').getByRole('button', { name }).click();
  await press('Vorlage anwenden');
}

test('undoes and redoes every design step of a book, and reads the saved book back unchanged', async () => {
  const token = await openBook(`/pro/PB-A4L-HC/${albumCode}`);
  const { page, shop } = program;
  const saved = async () => {
    await saveByKey(program);
    return String((await ask(shop, 'album/projectxml', { albumCode }, token)).text);
  };
  const before = await saved();
  const [undo, redo] = ['Rückgängig', 'Wiederholen'].map((name) => page.getByRole('button', { name }));
  // Sorting ignores where a photo stands in the document, while a lost or doubled photo still
  // shows.
  const photosOf = (xml: string) => [...xml.matchAll(/<source>(PHOTO_[^<]*)</g)].map(([, name]) => name!).toSorted();

  await putTheme('Casa');
  await press('Jetzt anwenden');
  await expect.poll(() => undo!.isEnabled()).toBe(true);
  // Strip entries count from zero and stand for spreads, so index 4 opens Seite 6 and index 5
  // opens Seite 8.
  await page.locator('.ed-strip .page').nth(4).click();
  await page.getByText('Seite 6', { exact: true }).waitFor();
  await press(/^Designs/);
  await press('Party');
  await press('Design anwenden');
  await page.locator('app-large-view').waitFor({ state: 'detached' });
  await put('Masken', 'Formen', 'Aktive Doppelseite');
  await put('Hintergründe', 'Papier', 'Alle L', 'OK');
  await page.locator('.ed-strip .page').nth(5).click();
  await page.getByText('Seite 8', { exact: true }).waitFor();
  await press('Rahmen');
  await press('Diese Doppelseite');
  // The photos have no border yet, so they get the width with the colour.
  for (let width = 0; width < 5; width++) await press('Rahmenstärke +');
  await press('Rot');

  // Photos can only be opened once they have loaded.
  await page.locator('app-page-view[aria-busy=false]').waitFor();
  // A quarter of the width and half the height is the middle of the left page.
  const paper = (await page.locator('.paper').boundingBox())!;
  await page.mouse.dblclick(paper.x + paper.width / 4, paper.y + paper.height / 2);
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Sepia', exact: true }).click();
  await dialog.getByRole('button', { name: 'Anwenden' }).click();
  await dialog.waitFor({ state: 'detached' });

  const after = await saved();
  expect(photosOf(after)).toEqual(photosOf(before));
  expect(after).toContain('Norwegen 2026');
  // Five presses on the width button must be stored as 5. The \b rejects a value such as 50.
  expect(after).toMatch(/borderThinkness\W+5\b/);
  expect(after.match(/mask-[^<]*</g)?.length).toBeGreaterThan(2);
  // Each piece after the split holds one node. The set shrinks to a single file name only if every
  // left page got the same paper, and it would be empty, and fail, without left pages.
  const leftPages = after.split('<node').filter((node) => node.includes('left-page-background'));
  expect(new Set(leftPages.map((node) => /<source>([^<]*)/.exec(node)![1]))).toEqual(new Set(['paper-recycled.jpg']));

  const takeAll = async (button: typeof undo) => {
    // Theme, design, mask, background, border and photo filter make six steps. A seventh would
    // leave the button enabled, and with only five the last click would wait in vain.
    for (let step = 0; step < 6; step++) await button!.click();
    await expect.poll(() => button!.isEnabled()).toBe(false);
  };
  await takeAll(undo);
  expect(await saved()).toBe(before);
  await takeAll(redo);
  expect(await saved()).toBe(after);

  // Loading and saving the project again must not change it.
  await program.restart();
  await program.go(`/pro/PB-A4L-HC/${albumCode}?themeId=102`);
  await program.page.locator('.ed-strip canvas').first().waitFor();
  await program.page.getByRole('button', { name: 'Designs 8' }).waitFor();
  expect(await saved()).toBe(after);
});

test('names missing design pictures once, and uses the others', async () => {
  const route = `/pro/PB-A4L-HC/${albumCode}`;
  await openBook(route);
  const { page } = program;
  const undo = page.getByRole('button', { name: 'Rückgängig' });
  // Affects only requests made after this call, so it has to run before the panels ask for the
  // pictures.
  const gone = (file: string) => page.route(new RegExp(file), (request) => request.fulfill({ status: 404 }));
  await gone('mask-soft');
  await gone('paper-slate');
  await page.locator('.ed-strip .page').nth(2).click();
  await press('Masken');
  await page.locator('app-resource-panel .tile', { hasText: 'Formen' }).click();
  await page.locator('app-resource-panel .tile').first().click();
  await press('Aktive Doppelseite');
  // Playwright rejects a locator that matches two elements, so the message must appear once. It
  // also marks the end of the attempt, after which undo can be read without polling.
  await page.getByText('Nicht verfügbar und deshalb nicht verwendet: Formen 1').waitFor();
  expect(await undo.isEnabled()).toBe(false);

  // One design of the theme lacks its picture: the others are used.
  await putTheme('Nordlys');
  await press('Jetzt anwenden');
  await page.getByText('Nicht verfügbar und deshalb nicht verwendet: Schiefer').waitFor();
  await expect.poll(() => undo.isEnabled()).toBe(true);
});
