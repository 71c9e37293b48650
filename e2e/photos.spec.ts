import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import type { Trouble } from '#local-shop/trouble';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

const folder = join(import.meta.dirname, '../local-shop/demo/photos');
const files = readdirSync(folder)
  .filter((name) => name.startsWith('IMG'))
  .map((name) => join(folder, name));

/** The demo customer's book about Norway, with 31 photos. */
const book = '80b99ceb-9235-475d-a14a-543328fd5a14';
const openBook = '/pro/PB-A4L-HC/' + book;

let program: Program;
afterEach(() => program.close());

const panel = () => program.page.locator('app-photos-panel');
const tiles = () => panel().locator('div.tile');
const tile = (name: string) => tiles().filter({ has: program.page.getByRole('button', { name }) });
const stored = (image: string) =>
  program.shop.database.all<{ imageName: string }>('select imageName from photos where album = ?', image);

async function openEditor(trouble?: (path: string) => Trouble | undefined): Promise<void> {
  program = await startProgram({ shop: { demo: true, trouble } });
  await signInAs(program);
  await program.go(openBook);
  await expect.poll(() => tiles().count()).toBeGreaterThan(10);
}

test('photos are there at once, upload while the customer designs, and know how often they are used', async () => {
  await openEditor();
  const { page } = program;
  await panel().locator('input[type=file]').setInputFiles(files.slice(0, 8));
  await panel().getByText('39 Fotos').waitFor();
  await expect.poll(() => stored(book).length).toBe(8);
});
