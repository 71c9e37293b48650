/*
 * Checks that a stopped order leaves the saved book as it was, and that an order still reports its
 * result after the customer has left the editor. One program with one signed-in customer serves
 * all tests, and they share a single book. The four editor cases can do so because each declines
 * to save at the end, which the comparison of the stored document confirms.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program);
});
afterAll(() => program.close());

const albumCode = '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c05';
/**
 * Takes the last match, so of two buttons with the same name the one later in the page is pressed.
 * `program` is read at each call, as it isn't set yet when this line runs.
 */
const button = (name: string) => program.page.getByRole('button', { name, exact: true }).last();

async function deleteCoverPhoto(): Promise<void> {
  const { page } = program;
  // The click below goes to plain coordinates, so the page has to be ready before its box is
  // measured.
  await page.locator('app-page-view[aria-busy=false]').first().waitFor();
  const { x, y, width, height } = (await page.locator('.paper').first().boundingBox())!;
  await page.mouse.click(x + width * 0.75, y + height * 0.4);
  await page.keyboard.press('Delete');
}

test.each<[string, route: string, change: () => Promise<void>]>([
  [
    'pro',
    `/pro/PB-A4P-HC/${albumCode}`,
    async () => {
      await deleteCoverPhoto();
      await button('Bestellen').click();
    },
  ],
  [
    'simple',
    `/editor?productCode=PB-A4P-HC&albumCode=${albumCode}`,
    async () => {
      await deleteCoverPhoto();
      await program.page.getByRole('dialog').getByRole('button', { name: 'Entfernen' }).click();
    },
  ],
  ['instant', `/lite/PB-A4P-HC/${albumCode}`, deleteCoverPhoto],
  [
    'easy',
    `/create/easy/PB-A4P-HC/${albumCode}`,
    async () => {
      // A locator looks for its element at each use, so it can be created before the step that
      // shows the theme.
      const theme = button('Luna');
      await button('Weiter').click();
      await theme.click();
      await expect.poll(() => theme.getAttribute('aria-busy')).toBe('false');
      await button('Weiter').click();
    },
  ],
])('keeps the saved book when the customer stops its order in the %s editor', async (_, route, change) => {
  const { page } = program;
  const saved = storedDocument(program, albumCode);
  await program.go(route);
  await change();
  await button('In den Warenkorb').click();
  const check = page.getByRole('dialog', { name: 'Bearbeitung prüfen' });
  await check.getByRole('button', { name: 'Schließen' }).click();
  await program.go('/app/projekte');
  await button('Nicht speichern').click();
  await page.getByPlaceholder('Projekte suchen').waitFor();
  expect(storedDocument(program, albumCode)).toBe(saved);
});

test('says that a book is in the cart if the customer has gone to another page in the meantime', async () => {
  const { page } = program;
  await program.go('/app/projekte');
  await page.getByPlaceholder('Projekte suchen').waitFor();
  await program.go(`/lite/PB-A4P-HC/${albumCode}`);
  await page.locator('app-page-view[aria-busy=false]').first().waitFor();
  // The promise calls its function at once, so `answer` is set before anything can use it. Until
  // it is called, the route holds the request back, and the customer can leave while the cart is
  // still waiting.
  let answer!: () => void;
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/cart/add', (route) => mayAnswer.then(() => route.continue()));
  // Listens before the click, so that a request sent immediately isn't missed.
  const asked = page.waitForRequest('**/cart/add');
  await button('In den Warenkorb').click();
  await button('Einverstanden – weiter bestellen').click();
  await asked;
  await page.goBack();
  await page.getByPlaceholder('Projekte suchen').waitFor();
  answer();
  await page.getByText('liegt schon im Warenkorb').waitFor();
  expect(page.url()).toContain('/app/projekte');
});
