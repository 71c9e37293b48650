/*
 * Works on one photo of an open spread with mouse, keys and touch, and checks its geometry in the
 * saved project. openSpread must come first: it assigns the shared program and waits until the
 * photos can be dragged. Tests give positions in centimetres, which at turns into screen pixels,
 * so they don't depend on the window size. saved stores the project and returns its text, from
 * which holder reads the numbers to compare.
 */
import { afterEach, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { startTouching } from './finger';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const albumCode = '80b99ceb-9235-475d-a14a-543328fd5a14';
/** Width of the book's open spread in centimetres, bleed included. */
const SPREAD = 56.6;

/** Opens the first spread. Its left page has a photo of 12.33 × 16.46 cm, 1.77 cm from the left and top edges. */
async function openSpread(): Promise<string> {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  const token = await signInAs(program);
  await program.go(`/pro/PB-A4L-HC/${albumCode}`);
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.locator('.ed-strip .page').nth(2).click();
  await page.getByText('Seite 2', { exact: true }).waitFor();
  // Photos can only be dragged once they have loaded.
  await page.locator('app-page-view[aria-busy=false]').waitFor();
  return token;
}

/** Converts a position on the spread into screen coordinates. */
async function at(x: number, y: number): Promise<[number, number]> {
  // Measured at each call, so a moved or resized paper does no harm. If the paper is 1132 pixels
  // wide, a centimetre has 20 pixels, and (6, 8) lies 120 and 160 pixels from its corner.
  const paper = (await program.page.locator('.paper').boundingBox())!;
  const scale = paper.width / SPREAD;
  return [paper.x + x * scale, paper.y + y * scale];
}

async function drag(from: [number, number], to: [number, number]): Promise<void> {
  const { mouse } = program.page;
  const [start, end] = [await at(...from), await at(...to)];
  await mouse.move(...start);
  // Moves right away, because holding still would pick the photo up out of its holder.
  await mouse.down();
  await mouse.move(...end, { steps: 5 });
  await mouse.up();
}

async function saved(token: string): Promise<string> {
  await saveByKey(program);
  return String((await ask(program.shop, 'album/projectxml', { albumCode }, token)).text);
}

/** Returns the position, size and angle of a photo's holder. */
function holder(xml: string, name: string): number[] {
  // An unknown name gives an empty node and then NaN for each value, so the comparison fails
  // instead of passing by chance.
  const node = xml.split('<node ').find((each) => each.includes(`<name>${name}</name>`)) ?? '';
  const value = (tag: string) => Number(new RegExp(`<${tag}>([^<]*)<`).exec(node)?.[1]);
  return ['holderX', 'holderY', 'holderWidth', 'holderHeight', 'holderRotation'].map(value);
}

/**
 * One decimal place allows a difference of less than 0.05 cm, enough for the rounding to whole
 * pixels.
 */
const near = (...values: number[]) => values.map((value) => expect.closeTo(value, 1));

test('moves, scales and turns a photo with the mouse, and undoes it exactly', async () => {
  const token = await openSpread();
  const { page } = program;
  const before = await saved(token);
  // The photo is found by its position once. Its name is kept, because the position changes with
  // the first real drag.
  const name = /<holderX>1\.7700<.*?<name>(image[^<]*)</.exec(before)![1]!;

  // Snapping could pull the photo away from the exact places expected below.
  await page.getByRole('button', { name: 'Einrasten' }).click();
  // The first drag only selects the photo.
  await drag([4, 6], [9, 9]);
  // Moves by 3 and 1 cm, so the corner goes from 1.77 and 1.77 to 4.77 and 2.77.
  await drag([4, 6], [7, 7]);
  expect(holder(await saved(token), name)).toEqual(near(4.77, 2.77, 12.33, 16.46, 0));
  // Drags the lower right corner, which keeps the aspect ratio.
  await drag([17.1, 19.23], [10.93, 11]);
  // The corner was at 4.77 + 12.33 = 17.1 and 2.77 + 16.46 = 19.23. Its new place leaves 6.16 by
  // 8.23 cm, half of each side, with the upper left corner fixed.
  expect(holder(await saved(token), name)).toEqual(near(4.77, 2.77, 6.16, 8.23, 0));
  // The rotation handle is 40 pixels above the photo.
  const { width } = (await page.locator('.paper').boundingBox())!;
  const above = (40 * SPREAD) / width;
  // The middle of the photo is at 4.77 + 6.16 / 2 = 7.85 and 2.77 + 8.23 / 2 = 6.88. The handle
  // goes from straight above it to straight right of it, a quarter turn.
  await drag([7.85, 2.77 - above], [20, 6.88]);
  expect(holder(await saved(token), name)[4]).toBeCloseTo(90, 0);

  // Move, scaling and turn are three steps. The drag that only selected the photo must not count
  // as one.
  for (let step = 0; step < 3; step++) await page.keyboard.press('Control+z');
  expect(await saved(token)).toBe(before);
});

test('keys, toolbar and context menu work on the same objects', async () => {
  await openSpread();
  const { page } = program;
  const toolbar = page.getByRole('toolbar');
  const layers = async () => {
    await page.getByRole('button', { name: 'Ebenen' }).click();
    await page.locator('.layer').first().waitFor();
    const count = await page.locator('.layer').count();
    // Closes the list again, so that the next click or key reaches the page.
    await page.keyboard.press('Escape');
    return count;
  };
  const atFirst = await layers();
  await page.mouse.click(...(await at(6, 8)), { button: 'right' });
  await page.getByRole('menuitem', { name: 'Duplizieren' }).click();
  expect(await layers()).toBe(atFirst + 1);
  await toolbar.getByRole('button', { name: 'Sperren', exact: true }).click();
  // The copy is still selected but locked, so Delete must leave the count alone. After unlocking,
  // the same key removes it.
  await page.keyboard.press('Delete');
  expect(await layers()).toBe(atFirst + 1);
  await toolbar.getByRole('button', { name: 'Entsperren' }).click();
  await page.keyboard.press('Delete');
  expect(await layers()).toBe(atFirst);
});

test('a double click opens a photo, which is cropped, mirrored and recoloured in one step', async () => {
  const token = await openSpread();
  const { page } = program;
  const before = await saved(token);
  // Finds the photo by its left edge, which the edits must not move. Otherwise there is no match
  // and the test fails.
  const photo = (xml: string) => /<holderX>1\.7700<.*?<\/node>/.exec(xml)![0];
  const dialog = page.getByRole('dialog');
  await page.mouse.dblclick(...(await at(6, 8)));
  await dialog.locator('app-crop-frame i').last().dragTo(dialog.locator('app-crop-frame .frame'));
  for (const name of ['Spiegeln', 'Sepia']) await dialog.getByRole('button', { name, exact: true }).click();
  await dialog.getByRole('button', { name: 'Anwenden' }).click();
  await dialog.waitFor({ state: 'detached' });

  const after = photo(await saved(token));
  const width = (xml: string) => Number(/<width>([^<]*)</.exec(xml)![1]);
  expect(after).toContain('<filter name="Sepia"/>');
  expect(after).toContain('<flipH>-1</flipH>');
  // A smaller section shown in the same holder needs a larger picture. The 2 percent keep mere
  // rounding from passing as a crop.
  expect(width(after)).toBeGreaterThan(width(photo(before)) * 1.02);
  // One undo has to take back crop, mirroring and filter together.
  await page.keyboard.press('Control+z');
  expect(await saved(token)).toBe(before);
});

test('a long press on a photo opens its menu, or carries the photo to the other page', async () => {
  await openSpread();
  const { page } = program;
  const finger = await startTouching(program);
  const touch = async (type: Parameters<typeof finger>[0], place?: [number, number]) =>
    finger(type, place && (await at(...place)));
  const inHand = page.locator('body > img');
  await touch('touchStart', [6, 8]);
  // The picture under the finger appears only after the long press. Letting go without moving then
  // opens the menu.
  await inHand.waitFor();
  await touch('touchEnd');
  await page.getByRole('menuitem', { name: 'Duplizieren' }).waitFor();
  await page.keyboard.press('Escape');

  await touch('touchStart', [6, 8]);
  await inHand.waitFor();
  // The right page begins at 56.6 / 2 = 28.3 cm, so 30 is already on it.
  await touch('touchMove', [30, 19]);
  await touch('touchMove', [31, 19]);
  await touch('touchEnd');
  // There is already a photo at this place. Confirms that it is replaced.
  await page.locator('.modal-footer .btn').last().click();
  await expect.poll(() => page.getByRole('button', { name: 'Rückgängig' }).isEnabled()).toBe(true);
});
