import { afterEach, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';
const route = `/pro/PB-A4L-HC/${albumCode}`;

const sheets = () => program.page.locator('.ed-strip .page-tile');
const pages = () => sheets().evaluateAll((tiles) => tiles.map((tile) => tile.getAttribute('data-page')));
const answer = () => program.page.locator('ngb-modal-window .modal-footer .btn').last().click();
const button = (name: string) => program.page.getByRole('button', { name, exact: true });

async function openBook(): Promise<string> {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  const token = await signInAs(program);
  await program.go(route);
  await program.page.locator('.ed-strip canvas').first().waitFor();
  return token;
}

async function choose(index: number, entry: string): Promise<void> {
  await sheets().nth(index).hover();
  await sheets().nth(index).getByRole('button', { name: 'Mehr' }).click();
  await program.page.locator('.dropdown-menu.show').getByText(entry).click();
  await answer();
}

async function drag(from: number, to: number): Promise<void> {
  const { mouse } = program.page;
  const [start, end] = await Promise.all([sheets().nth(from).boundingBox(), sheets().nth(to).boundingBox()]);
  await mouse.move(start!.x + 40, start!.y + 30);
  await mouse.down();
  await mouse.move(start!.x + 50, start!.y + 30, { steps: 3 });
  await mouse.move(end!.x + end!.width / 2 + 20, end!.y + 30, { steps: 10 });
  await mouse.up();
}

test('a book gets other pages, is saved, is there again as it was, and goes into the cart', async () => {
  const token = await openBook();
  const { page, shop } = program;
  const stored = () => ask(shop, 'album/projectxml', { albumCode }, token).then(({ text }) => String(text));
  const atFirst = await pages();

  await choose(3, 'Seite hinzufügen');
  await choose(5, 'Seite duplizieren');
  await expect.poll(pages).toHaveLength(atFirst.length + 2);
  await drag(3, 7);
  await expect.poll(async () => (await pages()).indexOf(atFirst[3]!)).toBe(7);
  await choose(7, 'Seite löschen');
  await expect.poll(pages).not.toContain(atFirst[3]);
  await button('Rückgängig').click();
  await expect.poll(async () => (await pages()).indexOf(atFirst[3]!)).toBe(7);

  const before = await stored();
  await button('Speichern').click();
  await expect.poll(stored).not.toBe(before);
  await expect.poll(() => button('Speichern').isDisabled()).toBe(true);
  const [saved, order] = [await stored(), await pages()];

  await program.go('/');
  await page.locator('main h1').first().waitFor();
  await program.go(route);
  await expect.poll(pages).toEqual(order);

  // Saved again without a change, it is the same document.
  const saving = page.waitForResponse((reply) => reply.url().endsWith('album/save'));
  await page.keyboard.press('Control+s');
  await saving;
  expect(await stored()).toBe(saved);

  const inCart = () => ask(shop, 'cart/itemcount', {}, token).then(({ data }) => (data as { items: number }).items);
  const linesBefore = await inCart();
  await button('Bestellen').click();
  await button('In den Warenkorb').click();
  // The demo photos are small: the shop's check says so, and is accepted.
  await answer();
  await expect.poll(inCart).toBe(linesBefore + 1);
  await expect.poll(() => new URL(page.url()).hash).toContain('/app/warenkorb');
});
