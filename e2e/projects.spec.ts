import { afterAll, beforeAll, expect, test } from 'vitest';
import { digest } from '#local-shop/accounts/sessions';
import { ask } from '#local-shop/testing';
import { pressIfShown } from './checkout';
import { demoPhoto } from './demo-photos';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
});
afterAll(() => program.close());

const card = (name: string) => program.page.locator('app-project-card', { hasText: name });
const dialog = () => program.page.getByRole('dialog').last();
const press = (name: string) => dialog().getByRole('button', { name, exact: true }).click();

async function choose(project: string, action: string): Promise<void> {
  await card(project).getByRole('button', { name: 'Mehr' }).click();
  await program.page.getByRole('button', { name: action, exact: true }).click();
}

/** Accepts the blank pages of a project, and waits until it is in the cart. */
async function orderAnyway(name: string): Promise<void> {
  const line = program.page.locator('article.line', { hasText: name });
  await pressIfShown(program.page.getByRole('button', { name: 'weiter bestellen' }), line);
  await line.waitFor();
}

test('a project is renamed, copied and shared, and the friend orders it', async () => {
  const { page } = program;
  await signInAs(program);
  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').fill('skiwoch');
  await expect.poll(() => page.locator('app-project-card').count()).toBe(1);

  await choose('Skiwochenende', 'Projekt umbenennen');
  await dialog().getByLabel('Projektname').fill('Drei Tage Schnee');
  await press('Speichern');
  await page.getByPlaceholder('Projekte suchen').fill('schnee');

  // After a look at a project, the customer finds the same search again.
  await card('Drei Tage Schnee').locator('.ph').click();
  await press('Vorschau');
  await page.waitForURL(/preview/);
  await page.goBack();
  await card('Drei Tage Schnee').waitFor();
  expect(await page.getByPlaceholder('Projekte suchen').inputValue()).toBe('schnee');

  // The first Escape ends renaming and removes the focused text field. The second one must still close the dialog.
  await card('Drei Tage Schnee').locator('.ph').click();
  await dialog().getByRole('button', { name: 'Projekt umbenennen' }).click();
  await dialog().getByRole('textbox').press('Escape');
  await dialog().getByRole('textbox').waitFor({ state: 'detached' });
  await page.keyboard.press('Escape');
  await dialog().waitFor({ state: 'detached' });

  // A copy for another product of the same kind opens at once. It is stored in its own format by then, because it can be
  // ordered from now on.
  await choose('Drei Tage Schnee', 'Kopieren');
  await dialog().getByLabel('Name der Kopie').fill('Schnee für Oma');
  await dialog().getByLabel('Produkt').selectOption({ label: 'Ringbuch A4 quer' });
  await press('Kopieren & öffnen');
  await expect.poll(() => page.url()).toContain('/pro/PB-A4L-RB/');
  const [, copy] = /PB-A4L-RB\/([\w-]+)/.exec(page.url())!;
  expect(storedDocument(program, copy!)).toContain('preview="RINGBOOK"');
  await page.getByText('Schnee für Oma').first().waitFor();
  await program.go('/app/projekte');
  await card('Schnee für Oma').getByText('Ringbuch A4 quer').waitFor();

  await choose('Schnee für Oma', 'Teilen');
  await dialog().getByLabel('Per E-Mail einladen').fill('felix@example.com');
  await dialog().getByText('Das Projekt für sich bestellen').click();
  await press('Jetzt teilen');
  await dialog().getByText('Bitte stimmen Sie den AGB zu').waitFor();
  await dialog().getByText('gelesen').click();
  await press('Jetzt teilen');
  await card('Schnee für Oma').getByText('Geteilt').waitFor();

  await signInAs(program, 'felix@example.com');
  await program.go('/app/geteilte-projekte');
  await card('Schnee für Oma').getByText('Geteilt von clara@example.com').waitFor();
  await choose('Schnee für Oma', 'In den Warenkorb');
  await orderAnyway('Schnee für Oma');
});

test('copies a project with the paper that was chosen in the cart or in an order', async () => {
  const { page, shop } = program;
  await signInAs(program);
  await program.go('/app/warenkorb');
  await page.getByRole('button', { name: 'Papier: Seidenmatt 200 g, Ein Jahr mit Lina' }).click();
  await page.getByRole('button', { name: 'Fotopapier Layflat' }).click();
  await program.go('/app/projekte');
  await choose('Ein Jahr mit Lina', 'Kopieren');
  await press('Kopieren & öffnen');
  const copy = () => /[\w-]{36}/.exec(page.url())?.[0] ?? '';
  await expect.poll(() => storedDocument(program, copy())).toContain('paperCode="PHOTO"');

  shop.database.run("update orderLines set paperCode = 'PHOTO' where projectName = 'Anna & Paul'");
  await program.go('/app/bestellungen');
  const order = page.locator('app-order-card', { hasText: 'Fotobuch Hardcover quadratisch' });
  await order.getByRole('button', { name: 'Bestellung ansehen' }).click();
  await dialog().getByRole('button', { name: 'Projekt kopieren' }).first().click();
  await press('Kopieren');
  await expect.poll(() => storedDocument(program, copy())).toContain('paperCode="PHOTO"');
});

test('says that a project was deleted in another window, and only copies an ordered one', async () => {
  const { page, shop } = program;
  const token = await signInAs(program);
  await program.go('/app/projekte');
  const look = (words: string) => page.getByPlaceholder('Projekte suchen').fill(words);
  await look('Alle unsere');
  await card('Alle unsere Tiere').waitFor();
  const { id } = shop.database.get<{ id: number }>("select id from projects where projectName = 'Alle unsere Tiere'")!;
  await ask(shop, 'album/deleteproject', { projectId: String(id) }, token);
  await choose('Alle unsere Tiere', 'Bearbeiten');
  await page.getByText('„Alle unsere Tiere“ wurde inzwischen gelöscht.').waitFor();
  await card('Alle unsere Tiere').waitFor({ state: 'detached' });

  await look('Dankeskarte');
  await choose('Dankeskarte', 'Bearbeiten');
  await dialog().getByText('Schon bestellt – Kopie bearbeiten').waitFor();
  await press('Abbrechen');

  // The product's format now has another size.
  await look('Unser Garten');
  await choose('Unser Garten', 'In den Warenkorb');
  await press('Projekt öffnen');
  await expect.poll(() => page.url()).toContain('/pro/PB-21-HC/');
  await page.getByText('Unser Garten').first().waitFor();
  // The shop still has the former size, so the project can be saved without a change.
  await page.locator('button[aria-disabled=false]', { hasText: 'Speichern' }).click();
  await page.locator('button[aria-busy=false][aria-disabled=true]', { hasText: 'Speichern' }).waitFor();
});

test('prints the months of a calendar that an older program stored without them', async () => {
  const { page, shop } = program;
  await signInAs(program);
  const [name, albumCode] = ['Küchenkalender 2027', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c04'];
  const bare = storedDocument(program, albumCode)
    .replace(' form="canvas"', '')
    .replaceAll(/<gridnode.*?<\/gridnode>/gs, '');
  shop.database.run('update projects set document = ? where albumCode = ?', bare, albumCode);
  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').fill(name);
  await choose(name, 'In den Warenkorb');
  await press('In den Warenkorb');
  await orderAnyway(name);
  expect(storedDocument(program, albumCode).match(/<gridsvg><!\[CDATA\[<svg/g)).toHaveLength(12);
});

test('orders an older book again without printing placeholder text', async () => {
  const { page, shop } = program;
  await signInAs(program);
  const [name, albumCode] = ['Norwegen im Quadrat', 'b7f4a3c6-2c1b-4d39-8f0a-5d9f6f0c9e12'];
  const isHintPrinted = (document: string) =>
    /isPrint="(\w+)"[^>]*>(?:(?!<\/node>).)*<textData><!\[CDATA\[Text\]\]>/s.exec(document)?.[1];
  const ordered = storedDocument(program, albumCode);
  expect(isHintPrinted(ordered)).toBe('true');
  shop.database.run(
    `update orderLines set albumCode = ? where id = (select min(orderLines.id) from orderLines
     join orders on orderId = orders.id where status = 'paid' and stage != 'CANCELLED')`,
    albumCode,
  );

  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').fill(name);
  await choose(name, 'In den Warenkorb');
  await press('In den Warenkorb');
  await orderAnyway(name);
  const inCart = shop.database.get<{ albumCode: string }>('select albumCode from cartLines order by id desc limit 1')!;
  expect(isHintPrinted(storedDocument(program, inCart.albumCode))).toBe('false');
  expect(storedDocument(program, albumCode)).toBe(ordered);
});

test('updates the list of projects when another customer signs in', async () => {
  await signInAs(program, 'felix@example.com');
  await program.go('/app/projekte');
  await card('Bootskalender').waitFor();
  await signInAs(program);
  await card('Norwegen 2026').waitFor();
  expect(await card('Bootskalender').count()).toBe(0);
});

test('cancels an order with the cancellation form', async () => {
  const { page, shop } = program;
  const order = shop.database.get<{ id: number; placed: string }>(
    "select id, placed from orders where stage = 'INP' order by id desc",
  )!;
  await program.go('/app/bestellung-stornieren');
  await page.getByLabel('Bestellnummer').fill(String(order.id));
  await page.getByLabel('Bestelldatum').first().fill(order.placed.slice(0, 10).split('-').reverse().join('/'));
  await page.getByLabel('Vorname').fill('Clara');
  await page.getByLabel('Nachname').fill('Lindner');
  await page.getByLabel('E-Mail-Adresse').fill('clara@example.com');
  await page.getByLabel('Zeichen im Bild').fill('wrong');
  const send = page.getByRole('button', { name: 'Bestellung stornieren' });
  await send.click();
  // The error message must also be connected to its field for screen readers.
  const answer = page.getByLabel('Zeichen im Bild');
  const note = () => answer.evaluate((field) => field.ariaDescribedByElements?.[0]?.textContent?.trim());
  await expect.poll(note).toBe('Die Zeichen stimmen nicht.');

  // The answer can't be read from the picture.
  await page.locator('app-cancellation-form .characters img').waitFor();
  shop.database.run('update captchas set answer = ?', digest('KNOWN'));
  await answer.fill('known');
  await send.click();
  await dialog().getByText('Anfrage erhalten').waitFor();
  await press('OK');
  const stage = () => shop.database.get<{ stage: string }>('select stage from orders where id = ?', order.id)!.stage;
  expect(stage()).toBe('INP');
  const link = shop.database.get<{ link: string }>('select link from mails order by id desc')!.link;
  expect((await fetch(shop.url + link)).ok).toBe(true);
  expect(stage()).toBe('INP');
  await fetch(shop.url + link, { method: 'POST' });
  expect(stage()).toBe('CANCELLED');
});

test('a project can be ordered once its photos have arrived, even if the customer has left it', async () => {
  const { page, shop } = program;
  await signInAs(program);
  const [name, albumCode] = ['Rezepte von Oma', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c02'];
  const isOnItsWay = () => shop.database.get('select uploadInProgress from projects where albumCode = ?', albumCode);
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/album/imageupload', (route) => arrival.then(() => route.continue()));
  await program.go(`/pro/PB-A4L-RB/${albumCode}`);
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.locator('app-photos-panel input[type=file]').setInputFiles(demoPhoto('IMG_0702.jpg'));
  await page.locator('app-photos-panel').getByRole('button', { name: 'IMG_0702.jpg', exact: true }).last().waitFor();
  await saveByKey(program);
  expect(isOnItsWay()).toEqual({ uploadInProgress: 'Yes' });

  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').fill(name);
  await card(name).getByRole('button', { name: 'Mehr' }).click();
  await page.getByRole('button', { name: 'Kopieren', exact: true }).waitFor();
  expect(await page.getByRole('button', { name: 'In den Warenkorb', exact: true }).count()).toBe(0);
  arrive();
  await expect.poll(isOnItsWay).toEqual({ uploadInProgress: 'No' });
  await page.unroute('**/album/imageupload');
});
