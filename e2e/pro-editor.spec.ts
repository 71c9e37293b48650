/*
 * Edits the pages of a demo book and checks how it is saved, ordered and protected when the shop,
 * the session or another window gets in the way. openBook starts the program and must run before
 * the other helpers, which read the shared program. They find a page by its place in the strip,
 * while pages returns the identifiers in their current order, so a test can follow one page
 * through moves. Whether work is unsaved is read from the save button, and what was really stored
 * is asked from the shop directly.
 */
import { afterEach, expect, test } from 'vitest';
import type { ShopOptions } from '#local-shop/server';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';
const route = `/pro/PB-A4L-HC/${albumCode}`;

const sheets = () => program.page.locator('.ed-strip .page-tile');
const pages = () => sheets().evaluateAll((tiles) => tiles.map((tile) => tile.getAttribute('data-page')));
/**
 * Takes the last dialog, since an earlier one may still be fading out, and the last button in its
 * footer, which is the one that agrees.
 */
const answer = () => program.page.locator('ngb-modal-window .modal-footer .btn').last().click();
const button = (name: string) => program.page.getByRole('button', { name, exact: true });

async function openBook(trouble?: ShopOptions['trouble']): Promise<string> {
  program = await startProgram({ shop: { demo: true, trouble } });
  await program.page.locator('main h1').first().waitFor();
  const token = await signInAs(program);
  await program.go(route);
  await program.page.locator('.ed-strip canvas').first().waitFor();
  return token;
}

/**
 * Only opens the menu and picks the entry. Use choose when a confirmation follows, because an open
 * dialog would block the next step.
 */
async function press(index: number, entry: string): Promise<void> {
  await sheets().nth(index).hover();
  await sheets().nth(index).getByRole('button', { name: 'Mehr' }).click();
  await program.page.locator('.dropdown-menu.show').getByText(entry).click();
}

async function choose(index: number, entry: string): Promise<void> {
  await press(index, entry);
  await answer();
  // While a dialog fades out, it still catches clicks.
  await program.page.locator('ngb-modal-window').waitFor({ state: 'detached' });
}

async function drag(from: number, to: number): Promise<void> {
  const { mouse } = program.page;
  // Both tiles are measured before the mouse goes down, because the strip may shift during the
  // drag.
  const [start, end] = await Promise.all([sheets().nth(from).boundingBox(), sheets().nth(to).boundingBox()]);
  await mouse.move(start!.x + 40, start!.y + 30);
  await mouse.down();
  // A short move of 10 pixels lets the drag begin before the long one.
  await mouse.move(start!.x + 50, start!.y + 30, { steps: 3 });
  // Ends 20 pixels past the middle of the target, in the direction of travel. With drag(4, 2) the
  // page is dropped left of the middle of tile 2, and so takes place 2.
  await mouse.move(end!.x + end!.width / 2 + (to > from ? 20 : -20), end!.y + 30, { steps: 10 });
  await mouse.up();
}

test('a book gets other pages, is saved and reopened unchanged, and goes into the cart', async () => {
  const token = await openBook();
  const { page, shop } = program;
  const stored = () => ask(shop, 'album/projectxml', { albumCode }, token).then(({ text }) => String(text));
  const atFirst = await pages();

  // The book starts at the minimum of 24 pages, so deleting is refused with a message and nothing
  // is confirmed. The pages added next make the later deletion possible.
  await press(3, 'Seite löschen');
  await page.getByText('Weniger als 24 Seiten sind nicht möglich').waitFor();
  await choose(3, 'Seite hinzufügen');
  await choose(2, 'Seite duplizieren');
  await expect.poll(pages).toHaveLength(atFirst.length + 2);
  // Duplicating tile 2 has pushed the page that was at index 3 to index 4. Dragging it to 2 and
  // looking for its identifier there proves that this very page moved.
  await drag(4, 2);
  await expect.poll(async () => (await pages()).indexOf(atFirst[3]!)).toBe(2);
  await choose(2, 'Seite löschen');
  await expect.poll(pages).not.toContain(atFirst[3]);
  await button('Rückgängig').click();
  // Undo must bring the page back to its place, not merely into the book.
  await expect.poll(async () => (await pages()).indexOf(atFirst[3]!)).toBe(2);

  const before = await stored();
  await button('Speichern').click();
  await expect.poll(stored).not.toBe(before);
  // The shop can hold the new text before the editor has finished saving, so both are awaited
  // before the reference values are read.
  await expect.poll(() => button('Speichern').isDisabled()).toBe(true);
  const [saved, order] = [await stored(), await pages()];

  // Leaving is possible without a question because nothing is unsaved. Coming back has to rebuild
  // the same page order from the stored project.
  await program.go('/');
  await page.locator('main h1').first().waitFor();
  await program.go(route);
  await expect.poll(pages).toEqual(order);

  // Saved again without a change, it is the same document.
  await saveByKey(program);
  expect(await stored()).toBe(saved);

  const inCart = () => ask(shop, 'cart/itemcount', {}, token).then(({ data }) => (data as { items: number }).items);
  const linesBefore = await inCart();
  await button('Bestellen').click();
  await button('In den Warenkorb').click();
  // Accepts the warning of the order check about an empty page.
  await answer();
  await expect.poll(inCart).toBe(linesBefore + 1);
  await expect.poll(() => new URL(page.url()).hash).toContain('/app/warenkorb');
});

const dialog = () => program.page.locator('ngb-modal-window .modal-title').last().textContent();
/**
 * The save button is enabled only while there are changes, so it serves as the sign of unsaved
 * work.
 */
const isUnsaved = () => button('Speichern').isEnabled();

/** Makes a change that needs no confirmation, by dragging a page. */
async function change(): Promise<void> {
  await drag(3, 5);
  await expect.poll(isUnsaved).toBe(true);
}

test("keeps a book on screen when the shop can't save it, and saves it later", async () => {
  let trouble: ReturnType<NonNullable<ShopOptions['trouble']>>;
  // The shop calls this function for its requests and reads trouble at that moment. Assigning the
  // variable later therefore changes how the next save ends, without a restart.
  let token = await openBook((path) => (path === 'album/save' ? trouble : undefined));
  const { page, shop } = program;
  await change();
  const order = await pages();
  // The loop assigns the outer variable, so each round makes the save fail in another way. After
  // each failure the change must still count as unsaved and the page order must be untouched.
  for (trouble of ['refused', 'broken', 'unreachable', 'lost'] as const) {
    await button('Speichern').click();
    await expect.poll(dialog).toContain('Nicht gespeichert');
    await page.locator('ngb-modal-window .btn-icon').click();
    await expect.poll(isUnsaved).toBe(true);
    expect(await pages()).toEqual(order);
  }
  trouble = undefined;

  // Another window that only opens the project must not block saving here.
  const takeOver = () => {
    // Unix seconds, sent as text and set 5 seconds ahead, so that this mark is later than the time
    // of the save that follows. No document is sent with it.
    const clientSaveTime = String(Math.floor(Date.now() / 1000) + 5);
    return ask(shop, 'album/setclienttimestamp', { albumCode, clientSaveTime }, token);
  };
  await takeOver();
  await button('Speichern').click();
  await expect.poll(isUnsaved).toBe(false);

  // The shop has ended the session. After entering the password, the customer continues where they were, and the
  // project is saved.
  await change();
  // Makes the token held by this test worthless too, which is why a new one is read from the
  // browser after the password was entered.
  shop.database.run('delete from sessions');
  await button('Speichern').click();
  await answer();
  await page.locator('ngb-modal-window input[type=password]').fill('Fotobuch1');
  await page.keyboard.press('Enter');
  await expect.poll(() => page.locator('ngb-modal-window').count()).toBe(0);
  await expect.poll(isUnsaved).toBe(false);
  token = await page.evaluate(() => (JSON.parse(localStorage.getItem('userInfo')!) as { auth: string }).auth);

  // The customer has signed out in another window. The book then waits for its owner and isn't saved for a guest.
  await change();
  // Browsers send the storage event only to other windows, so a removal made here has to be
  // announced by hand.
  await page.evaluate(() => {
    localStorage.removeItem('userInfo');
    dispatchEvent(new StorageEvent('storage', { key: 'userInfo' }));
  });
  await page.keyboard.press('Control+s');
  await page.locator('.loginPopup input[type=password]').waitFor();
  // Trying to save must not have created a guest session in the meantime.
  expect(await page.evaluate(() => localStorage.getItem('userInfo'))).toBeNull();
  await page.locator('.loginPopup .btn-icon').first().click();
  await expect.poll(isUnsaved).toBe(true);
  // Once the customer has signed in again, the project saves without another question. The previous dialog may still be
  // fading out.
  await page.keyboard.press('Control+s');
  await page.locator('.loginPopup input[type=password]').last().waitFor();
  token = await signInAs(program);
  await expect.poll(() => page.locator('ngb-modal-window').count()).toBe(0);
  await expect.poll(isUnsaved).toBe(false);

  // Changes that another window has saved must never be overwritten.
  await change();
  const theirs = '<template><layout><page/></layout></template>';
  const albumXml = Buffer.from(theirs).toString('base64');
  // Lies further ahead than the 5 seconds used above, so this save counts as the newest. The same
  // value goes into both requests.
  const clientSaveTime = Math.floor(Date.now() / 1000) + 9;
  await ask(shop, 'album/setclienttimestamp', { albumCode, clientSaveTime }, token);
  const save = { albumCode, albumXml, pid: 'PB-A4L-HC', albumName: 'Norwegen', clientSaveTime };
  expect(await ask(shop, 'album/save', save, token)).toMatchObject({ success: true });
  await button('Speichern').click();
  await expect.poll(dialog).toContain('Projektstatus');
  await page.locator('ngb-modal-window .btn-outline-secondary').click();
  await page.locator('ngb-modal-window').waitFor({ state: 'detached' });
  await expect.poll(isUnsaved).toBe(true);
  // The refused save must leave the other window's text exactly as it was, while the editor keeps
  // its own changes.
  expect((await ask(shop, 'album/projectxml', { albumCode }, token)).text).toBe(theirs);

  // With unsaved changes, leaving opens a question. Closing it without an answer must keep the
  // book open and unsaved.
  await program.go('/');
  await expect.poll(dialog).toContain('Änderungen speichern');
  await page.locator('ngb-modal-window .btn-icon').click();
  await page.locator('ngb-modal-window').waitFor({ state: 'detached' });
  await expect.poll(isUnsaved).toBe(true);

  // The customer can save their own work as a copy before loading the other version.
  await button('Speichern').click();
  await button('Aktualisieren').click();
  await button('Projekt kopieren').click();
  const copies = "select document from projects where projectName like '%(Kopie)'";
  // The other window's document has only 45 characters, so more than 1000 show that the copy holds
  // the customer's own book. Until the row exists the value is undefined, which makes the poll try
  // again.
  await expect.poll(() => shop.database.get<{ document: string }>(copies)?.document.length).toBeGreaterThan(1000);
});

test('asks once for the password when the shop has dropped the session, and then opens the project', async () => {
  await openBook();
  const { page, shop } = program;
  shop.database.run('delete from sessions');
  await page.reload();
  await button('Angemeldet bleiben').waitFor();
  // The program now starts without a session.
  await page.reload();
  await button('Angemeldet bleiben').click();
  await page.locator('ngb-modal-window input[type=password]').fill('Fotobuch1');
  await page.keyboard.press('Enter');
  await sheets().first().waitFor();
  // No further dialog may be left, which shows that one password was enough.
  await expect.poll(() => page.locator('ngb-modal-window').count()).toBe(0);
});

test('never opens an unreadable project as an empty one', async () => {
  const token = await openBook();
  const unreadable = 'ba8e2126-dc94-491c-ab70-997eff262488';
  const stored = () => ask(program.shop, 'album/projectxml', { albumCode: unreadable }, token);
  const before = await stored();
  await program.go(`/pro/PB-A4L-HC/${unreadable}`);
  await expect.poll(dialog).toContain('Projekt öffnen');
  // Tries to save on purpose: if the failed project counted as an empty one, this would overwrite
  // it. The shop's answer must equal the one from before.
  await program.page.keyboard.press('Control+s');
  expect([await sheets().count(), await stored()]).toEqual([0, before]);
});

test('allows no changes to a project while the next page is loading', async () => {
  await openBook();
  const { page } = program;
  await page.locator('.upper-canvas').first().waitFor();
  let arrive = () => {};
  // Holds the request back until arrive is called. The promise runs its function at once, so
  // arrive already releases the request when the route is set up.
  const isOnItsWay = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/*populate=all*', async (route) => {
    await isOnItsWay;
    await route.continue();
  });
  // Starts listening before the navigation, since a request sent earlier than the listener would
  // be missed.
  const asked = page.waitForRequest('**/*populate=all*');
  await program.go('/app/kalender');
  await asked;
  // These keys would empty the open page if the editor still took input. The save button must stay
  // disabled, which shows that no change was made.
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Delete');
  expect(await page.locator('.ed-top button[aria-disabled=true]', { hasText: 'Speichern' }).count()).toBe(1);
  arrive();
  await page.locator('main h1').first().waitFor();
});
