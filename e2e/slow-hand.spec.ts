/*
 * Drags uploaded photos onto the pages of a book with the mouse and checks after each drop that
 * only the targeted page has gained one. A single test takes the same project through two editors,
 * first from the tray and then from the day panel. The tally in `expected` runs on across both, so
 * the second part also relies on the photos placed in the first still being there.
 */
import type { Locator } from 'playwright';
import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const files = demoPhotos(6);
const project = '64463525-7e2c-4af8-a29d-bf06c2888c33';

/** Drags a photo like a real hand: it rests over the target with small movements before letting go. */
async function carry(photo: Locator, sheet: Locator, across: number): Promise<void> {
  const { mouse } = program.page;
  await photo.hover();
  await mouse.down();
  const { x, y, width, height } = (await sheet.boundingBox())!;
  // `across` is a share of the sheet's width: on a sheet 400 wide that starts at x = 100, 0.25
  // aims at x = 200.
  const goal = { x: x + across * width, y: y + height / 2 };
  await mouse.move(goal.x, goal.y, { steps: 12 });
  // The offsets run through 0, 1, 2 across and 0, 1 down, so each step moves the pointer, yet it
  // stays within two pixels of the goal for about 350 ms.
  for (let step = 0; step < 7; step++) {
    await mouse.move(goal.x + (step % 3), goal.y + (step % 2));
    await program.page.waitForTimeout(50);
  }
  await mouse.up();
}

test('adds a photo where a slow hand drops it on a page, also beside other photos', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/create/easy/PB-21-HC/${project}`);
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Fotos hochladen' }).click();
  await (await choosing).setFiles(files);
  await page.getByText('6 Fotos hochgeladen').waitFor();
  const sheets = page.locator('.page-box .page-sheet');
  const counts = () => sheets.evaluateAll((all) => all.map((sheet) => sheet.querySelectorAll('.photo').length));
  const expected = await counts();
  const drop = async (photo: Locator, index: number, across: number) => {
    await carry(photo, sheets.nth(index), across);
    // Counts up before polling the whole list, so a photo that lands on another page fails too.
    expected[index]!++;
    await expect.poll(counts).toEqual(expected);
  };
  const tray = page.locator('aside .tile > button').first();
  await drop(tray, 2, 0.25);
  await drop(tray, 2, 0.75);
  await drop(tray, 2, 0.75);

  await program.go(`/lite/PB-21-HC/${project}`);
  await page.getByRole('button', { name: 'Speichern', exact: true }).click();
  await page.getByRole('button', { name: 'Storyboard' }).click();
  const panel = page.locator('app-day-panel button.tile');
  await drop(panel.first(), 3, 0.25);
  await drop(panel.last(), 3, 0.25);
});
