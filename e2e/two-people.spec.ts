/*
 * Tests projects and carts that change outside the customer's page, through a friend, another
 * window or another program. Besides using the page, the tests call the shop with `ask` and a
 * session token or change its database, then check what the page shows and what the shop has
 * stored. They share one program and run in order on the same data, so cart lines, copies and
 * orders of one test are still there in the next. A test that needs a known cart therefore clears
 * its lines first.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { orderCart, pressIfShown } from './checkout';
import { demoPhoto } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
/** Session token of the customer who owns the book. */
let token: string;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  // Later tests call the shop with this token. The first test lets the friend sign in between,
  // then signs in again and replaces it.
  token = await signInAs(program);
});
afterAll(() => program.close());

/** A customer's book, shared with a friend who has the same photos. */
const book = { albumCode: '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c05', productCode: 'PB-A4P-HC' };
const name = 'Anna & Paul, für die Eltern';

/**
 * Compares the whole text, so a project whose name merely contains this one isn't matched.
 */
const card = (project: string) =>
  program.page.locator('app-project-card', { has: program.page.getByText(project, { exact: true }) });
/**
 * Takes the last dialog, so if one opens above another, the newer one is used. The search happens
 * at each call, never on a dialog remembered from before.
 */
const dialog = () => program.page.getByRole('dialog').last();
const press = (button: string) => dialog().getByRole('button', { name: button, exact: true }).click();

/**
 * Goes to the project list first, so it can be called from wherever the last step ended. It only
 * presses the action; a dialog that follows is left to the caller.
 */
async function choose(project: string, action: string): Promise<void> {
  await program.go('/app/projekte');
  await program.page.getByPlaceholder('Projekte suchen').fill(project);
  await card(project).getByRole('button', { name: 'Mehr' }).click();
  await program.page.getByRole('button', { name: action, exact: true }).click();
}

/** Orders a project, even if some of its pages are still blank. */
async function order(project: string): Promise<void> {
  // The same name is pressed twice: here in the menu of the card, then in the dialog that this
  // opens.
  await choose(project, 'In den Warenkorb');
  await press('In den Warenkorb');
  await pressIfShown(
    dialog().getByRole('button', { name: 'weiter bestellen' }),
    program.page.locator('article.line').first(),
  );
  await expect.poll(() => program.page.url()).toContain('/app/warenkorb');
}

/** Returns how many photos are on a project's pages, and how many of them the shop has for the customer. */
async function photos(albumCode: string, token: string): Promise<{ shown: number; there: number }> {
  const { text } = await ask(program.shop, 'album/projectxml', { albumCode }, token);
  const { data } = await ask(program.shop, 'user/projectimages', { albumCode }, token);
  const known = (data as { Image: string }[]).map(({ Image }) => Image);
  // A photo used on two pages counts once. Without any photo `match` returns null, which makes an
  // empty set and so a count of 0.
  const shown = [...new Set(String(text).match(/PHOTO_[\w-]+\.\w+/g))];
  // If both numbers are equal, the customer has every photo on the pages. With 5 shown and 4
  // there, one would be missing.
  return { shown: shown.length, there: shown.filter((image) => known.includes(image)).length };
}

/** Returns the album code of the project in the editor. */
const openCode = () => new URL(program.page.url()).hash.split(/[/?]/)[3]!;

test('a book keeps the photos that a friend added, after sharing ends and in copies and orders', async () => {
  const { page, shop } = program;
  // Taken before the friend changes anything, so that the later checks can expect exactly one
  // photo more.
  const { shown } = await photos(book.albumCode, token);
  const rights = { albumId: book.albumCode, emails: 'felix@example.com', allowEdit: 'Yes', allowDuplicate: 'Yes' };
  await ask(shop, 'album/updatesharedproject', rights, token);

  // The friend takes over the same window. His token is kept, because he deletes his photo later
  // while the owner is signed in on the page.
  const friend = await signInAs(program, 'felix@example.com');
  await program.go(`/pro/${book.productCode}/${book.albumCode}`);
  const panel = page.locator('app-photos-panel');
  const photo = 'IMG_0702.jpg';
  await panel.locator('input[type=file]').setInputFiles(demoPhoto(photo));
  await page.getByRole('button', { name: '8–9' }).click();
  await panel.getByRole('button', { name: photo, exact: true }).last().dblclick();
  // The photo has to be uploaded and then saved with the book before the owner signs in again;
  // otherwise the checks below could read a book without it.
  await page.locator('app-upload-strip').waitFor({ state: 'hidden' });
  await page.keyboard.press('Control+s');
  // The disabled button with its icon serves as the sign that saving has finished.
  await page.locator('.ed-top button[aria-disabled=true]', { hasText: 'Speichern' }).locator('lib-icon').waitFor();

  token = await signInAs(program);
  await choose(name, 'Teilen beenden');
  await dialog().locator('.modal-footer .btn').last().click();
  await dialog().waitFor({ state: 'detached' });
  // The page must show one photo more, and the owner must have that photo too, although it came
  // from the friend and sharing has ended.
  expect(await photos(book.albumCode, token)).toEqual({ shown: shown + 1, there: shown + 1 });

  await choose(name, 'Kopieren');
  await dialog().getByLabel('Name der Kopie').fill('Für die Großeltern');
  await press('Kopieren & öffnen');
  await page.locator('.ed-strip canvas').first().waitFor();
  // Reads the code from the address: `#/pro/PB-A4P-HC/abc?x=1`, split at slashes and question
  // marks, gives `#`, `pro`, `PB-A4P-HC`, `abc` and `x=1`, and the part at index 3 is the album
  // code.
  const copy = openCode();
  expect(copy).not.toBe(book.albumCode);
  expect(await photos(copy, token)).toEqual({ shown: shown + 1, there: shown + 1 });

  await order('Für die Großeltern');
  // The latest cart line comes first.
  await page.locator('article.line').first().getByRole('heading', { name: 'Für die Großeltern' }).waitFor();

  await orderCart(page, async () => {
    await page.getByText('Vorkasse').click();
    await page.getByLabel('Ich überweise den Betrag').check();
  });
  await page.locator('app-bank-transfer').getByText('IBAN').waitFor();
  // The friend deletes the photo, and the book is ordered once more.
  const friends = 'select max(photos.id) id from photos join users on users.id = userId where email = ?';
  // The highest id among the friend's photos belongs to the one uploaded last, which is the photo
  // added to the book above.
  const { id } = shop.database.get<{ id: number }>(friends, 'felix@example.com')!;
  expect(await ask(shop, 'album/removephotos', { type: 'library', imageId: String(id) }, friend)).toMatchObject({
    success: true,
  });
  await program.go('/app/bestellungen');
  await page.locator('app-order-card').first().getByRole('button', { name: 'Mehr' }).click();
  await page.getByRole('button', { name: 'Erneut bestellen', exact: true }).click();
  const line = page.locator('article.line', { hasText: 'Für die Großeltern' });
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), line);
  await line.waitFor();
  // Deleting the photo from the friend's library must not take it out of the copy that was
  // ordered.
  expect(await photos(copy, token)).toEqual({ shown: shown + 1, there: shown + 1 });
});

test("opens a copy for its own product, which the address needn't name, and lets its owner save it at once", async () => {
  const { page, shop } = program;
  // Other programs copy a project for another product without converting its pages.
  const copy = '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c10';
  // Changes only the product in the row and leaves the document as it was. The address below names
  // yet another product than the row, so the move to PB-A4P-HC shows that the row decides.
  shop.database.run("update projects set productCode = 'PB-A4P-HC' where albumCode = ?", copy);
  await program.go(`/pro/PB-A5L-SC/${copy}`);
  await expect.poll(() => page.url()).toContain(`/pro/PB-A4P-HC/${copy}`);
  // The button has to be enabled although nobody has edited anything, because the document still
  // differs from what the editor shows.
  await page.locator('.ed-top button[aria-disabled=false]', { hasText: 'Speichern' }).click();
  await expect
    .poll(() => storedDocument(program, copy))
    .toMatch(/<productDetails[^>]+templateWidth="21" templateHeight="28"/);
});

test('orders and copies both formats of a print project', async () => {
  const { page, shop } = program;
  const prints = 'Abzüge fürs Album';
  // Asks the shop instead of reading the page, and returns the number of prints for each print
  // line in the order of the cart.
  const lines = async () => {
    const { data } = await ask(shop, 'cart/load', {}, token);
    const { items } = (data as { cartData: { items: { productCode: string; totalPrints: number }[] } }).cartData;
    return items.filter(({ productCode }) => productCode.startsWith('PR-')).map(({ totalPrints }) => totalPrints);
  };
  // Removes print lines that are already in the cart, as the checks below compare the complete
  // list.
  for (const line of shop.database.all<{ id: number }>("select id from cartLines where productCode like 'PR-%'"))
    await ask(shop, 'cart/deleteitem', { cartId: line.id }, token);
  await order(prints);
  // One project makes two lines, one for each format.
  await expect.poll(lines).toEqual([12, 8]);

  await choose(prints, 'Kopieren');
  await dialog().getByLabel('Name der Kopie').fill('Noch einmal');
  await press('Kopieren & öffnen');
  // The tabs may show more than the number, so each text only has to contain it.
  const formats = ['12 Abzüge', '8 Abzüge'].map((count): unknown => expect.stringContaining(count));
  await expect.poll(() => page.locator('.ed-tab').allTextContents()).toEqual(formats);
  await order('Noch einmal');
  await expect.poll(lines).toEqual([12, 8, 12, 8]);

  // The first prints were ordered before, so a copy of both formats replaces them in the cart.
  const codes = "select albumCode from cartLines where productCode like 'PR-%'";
  // The first two rows are the lines of the original project. Their codes are noted before
  // editing, to be looked for afterwards.
  const ordered = shop.database.all(codes).slice(0, 2);
  // The page lists the latest line first, so the last match belongs to the project that was
  // ordered first.
  const line = page.locator('article.line', { hasText: '13 × 18' }).last();
  await line.getByRole('button', { name: 'Bearbeiten' }).click();
  await expect.poll(() => page.locator('.ed-tab').allTextContents()).toEqual(formats);
  // The copy has the same numbers of prints, so this only shows that no line was added or lost.
  // Whether the old ones were replaced has to be seen from their codes.
  expect(await lines()).toEqual([12, 8, 12, 8]);
  for (const album of ordered) expect(shop.database.all(codes)).not.toContainEqual(album);
});

test('editing from the cart changes only that line, and is offered only where it is allowed', async () => {
  const { page, shop } = program;
  const shared = { albumCode: '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c16', productCode: 'WC-A4P' };
  const ordered = { albumCode: 'faab254d-bc8e-4105-a40a-c1e7e0f23ca8', productCode: 'WC-A3P' };
  // One calendar is already in the cart.
  const again = { ...ordered, reorderId: '2026105' };
  await ask(shop, 'cart/add', { cartData: { items: [shared, again] } }, token);
  await program.go('/app/projekte');
  await page.locator('app-project-card').first().waitFor();
  await program.go('/app/warenkorb');
  const onlyToOrder = page.locator('article.line', { hasText: 'Bootskalender' });
  await onlyToOrder.waitFor();
  // Checked only once the line is there, since a line that is still missing would also have 0
  // buttons.
  await expect.poll(() => onlyToOrder.getByRole('button', { name: 'Bearbeiten' }).count()).toBe(0);

  const lines = page.locator('article.line', { hasText: 'Kalender für Oma' });
  // This project was ordered before and stays unchanged, so editing opens a copy.
  await lines.first().getByRole('button', { name: 'Bearbeiten' }).click();
  await expect.poll(() => page.url()).toContain('/pro/WC-A3P/');
  const copy = openCode();
  await page.locator('.ed-strip canvas').first().waitFor();
  const { data } = await ask(shop, 'cart/load', {}, token);
  const { items } = (data as { cartData: { items: { albumCode: string; projectName: string }[] } }).cartData;
  const calendars = items.filter(({ projectName }) => projectName === 'Kalender für Oma');
  // Both lines had the same album code before. The page shows the latest first and the shop lists
  // it last, so the line edited above is the second one here, and the first keeps its code.
  expect(calendars.map(({ albumCode }) => albumCode)).toEqual([ordered.albumCode, copy]);
});

test('warns about photos that the shop lacks, when ordering from the list and from the editor', async () => {
  const { page } = program;
  const listsOfPhotos = '**/{user/projectimages,album/imagesbyids}';
  // Answers both requests with the same empty result, so every photo seems to be missing while the
  // shop's data stays as it is.
  await page.route(listsOfPhotos, (route) => route.fulfill({ json: { success: true, data: [], images: [] } }));
  await choose('Norwegen im Quadrat', 'In den Warenkorb');
  await press('In den Warenkorb');
  await dialog().getByText('Diese Fotos fehlen und werden nicht gedruckt').waitFor();
  await press('Ohne sie bestellen');
  // One text of this book isn't written yet.
  await press('Einverstanden – weiter bestellen');
  await expect.poll(() => page.url()).toContain('/app/warenkorb');
  // The editor should open with its photos in place, so the shop answers again until the book is
  // ordered.
  await page.unroute(listsOfPhotos);

  await program.go('/pro/PB-A4L-RB/5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c02');
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.route(listsOfPhotos, (route) => route.fulfill({ json: { success: true, data: [], images: [] } }));
  await page.getByRole('button', { name: 'Bestellen' }).click();
  await page.locator('app-order-summary > button').click();
  await dialog().getByText('Diese Fotos fehlen und werden nicht gedruckt').waitFor();
});

test('shows a cart that another window has changed again before ordering it, even at the same price', async () => {
  const { page, shop } = program;
  // Both calendars are the same product, so the total alone wouldn't give the exchange away.
  const [shown, other] = [
    { albumCode: 'faab254d-bc8e-4105-a40a-c1e7e0f23ca8', productCode: 'WC-A3P' },
    { albumCode: '4f0c8a52-6a0e-4c0e-9f55-1c1de4f0a7d1', productCode: 'WC-A3P' },
  ];
  // The highest order id serves as a mark: if it is the same at the end, no order was made.
  const { id: before } = shop.database.get<{ id: number }>('select max(id) id from orders')!;
  shop.database.run('delete from cartLines');
  await ask(shop, 'cart/add', { cartData: { items: [shown] } }, token);
  // Visits the project list in between, so the cart is opened anew after its lines were changed
  // behind the page's back.
  await program.go('/app/projekte');
  await page.locator('app-project-card').first().waitFor();
  await program.go('/app/warenkorb');
  // The cart is exchanged while the payment is being filled in, after the page has shown the first
  // calendar and before it is ordered.
  await orderCart(page, async () => {
    await page.getByText('Vorkasse').click();
    await page.getByLabel('Ich überweise den Betrag').check();
    shop.database.run('delete from cartLines');
    await ask(shop, 'cart/add', { cartData: { items: [other] } }, token);
  });
  await page.locator('article.line', { hasText: 'Unser Jahr 2027' }).waitFor();
  expect(shop.database.get('select max(id) id from orders')).toEqual({ id: before });
});

test('asks again about a project that somebody has emptied while it was being paid', async () => {
  const { page, shop } = program;
  const { id: before } = shop.database.get<{ id: number }>('select max(id) id from orders')!;
  const album = { albumCode: 'faab254d-bc8e-4105-a40a-c1e7e0f23ca8', productCode: 'WC-A3P' };
  shop.database.run('delete from cartLines');
  await ask(shop, 'cart/add', { cartData: { items: [album] } }, token);
  await program.go('/app/projekte');
  await page.locator('app-project-card').first().waitFor();
  await program.go('/app/warenkorb');
  // `.*?` stops at the nearest closing tag, also across lines, so each image node goes by itself:
  // of an image node followed by a text node, the text node remains.
  const empty = storedDocument(program, album.albumCode).replaceAll(/<node[^>]*type="image".*?<\/node>/gs, '');
  // The emptied document is written straight to the database during payment, so the page still has
  // the filled one in view.
  await orderCart(page, () =>
    shop.database.run('update projects set document = ? where albumCode = ?', empty, album.albumCode),
  );
  await dialog().getByText('Leere Seite: ').waitFor();
  expect(shop.database.get('select max(id) id from orders')).toEqual({ id: before });
});
