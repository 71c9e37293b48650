/*
 * Judges previews by their looks: pictures are shrunk to a few colour values and compared by their
 * average difference, not pixel by pixel. open starts a program, signs in and opens a demo
 * project, and it must come first because button uses the program it assigns. A small difference
 * then means that the preview matches the design, and a large one that an action has changed it.
 * The comparisons are polled, as drawing takes time.
 */
import type { Locator, Page } from 'playwright';
import sharp from 'sharp';
import { afterEach, expect, test } from 'vitest';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
afterEach(() => program.close());

const projects = {
  'PB-A4L-HC': '80b99ceb-9235-475d-a14a-543328fd5a14',
  'MG-325': '0c2ef9d8-57a1-4f15-a53f-4c689cfa7e4f',
  'CF-A6P': 'f51d42f4-7fe6-4964-ad55-009c9d708bd5',
};
/** This project hasn't been ordered, so it opens without creating a copy. */
const card = '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c07';

/**
 * The mug and the card open as copies with another id, so the address is polled until the old id
 * is gone. Returning earlier would hand the test a page that is about to change.
 */
async function open(screen: 'pro' | 'lite' | 'preview', productCode: keyof typeof projects): Promise<Page> {
  program = await startProgram({ shop: { demo: true } });
  await program.page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/${screen}/${productCode}/${projects[productCode]}`);
  if (screen === 'pro' && productCode !== 'PB-A4L-HC') {
    // An ordered project opens as a copy.
    await button('Kopieren & öffnen').click();
    await expect.poll(() => program.page.url()).not.toContain(projects[productCode]);
    await program.page.locator('.ed-strip canvas').first().waitFor();
  }
  return program.page;
}

const button = (name: string) => program.page.getByRole('button', { name, exact: true });

/** Returns the colors of a canvas at 24 points. */
const colours = (canvas: Locator): Promise<number[]> =>
  canvas.evaluate((element: HTMLCanvasElement) => {
    // Scaling down averages the picture: 8 × 3 points with red, green, blue and alpha give 96
    // numbers, whatever the size of the canvas. Canvases of different sizes can thus be compared,
    // and small shifts hardly count.
    const places = new OffscreenCanvas(8, 3).getContext('2d')!;
    places.imageSmoothingQuality = 'high';
    places.drawImage(element, 0, 0, 8, 3);
    return [...places.getImageData(0, 0, 8, 3).data];
  });

/** Returns the average difference between two lists of colors, from 0 to 255. */
const difference = (a: readonly number[], b: readonly number[]): number =>
  a.reduce((sum, value, index) => sum + Math.abs(value - b[index]!), 0) / a.length;

test('shows a book with its own photos in the preview, also after a change', async () => {
  const page = await open('pro', 'PB-A4L-HC');
  const tiles = page.locator('.ed-strip .page-tile canvas');
  const designed = async (index: number) => colours(tiles.nth(index));
  const preview = page.locator('app-preview-window');
  const shown = preview.locator('figure.is-open canvas');
  // Two blank tiles would differ by 0. Without this wait, an empty preview could match an empty
  // tile.
  await expect.poll(async () => difference(await designed(2), await designed(3))).toBeGreaterThan(20);

  await button('Vorschau').click();
  await preview.locator('output').getByText('Vorderseite').waitFor();
  // Tile 0 of the strip belongs to the cover, so page 1 is compared with tile 1 and the spread 2–3
  // with tile 2.
  for (const [index, label] of [
    [1, '1'],
    [2, '2–3'],
  ] as const) {
    await preview.getByRole('button', { name: 'Nächste Seite' }).click();
    await preview.locator('output').getByText(label, { exact: true }).waitFor();
    await expect.poll(async () => difference(await colours(shown), await designed(index))).toBeLessThan(15);
  }
  const before = await colours(shown);

  // The editor returns to the page that was shown last, and now its photos are deleted.
  await preview.getByRole('button', { name: 'Zurück zum Editor' }).click();
  await preview.waitFor({ state: 'detached' });
  await expect.poll(() => page.locator('.ed-strip .page[aria-current]').textContent()).toContain('2–3');
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Delete');
  await button('Vorschau').click();
  await expect.poll(async () => difference(await colours(shown), before)).toBeGreaterThan(30);
});

test('turns a mug with its photos, and shows the side of a card that is being designed', async () => {
  const page = await open('pro', 'MG-325');
  await button('Vorschau').click();
  const model = page.locator('app-model-view');
  // A turning model would change between two screenshots by itself, and the comparison after the
  // drag would prove nothing.
  await button('Animation stoppen').click();
  await model.locator('.spinner-border').waitFor({ state: 'detached' });
  // Without alpha, the screenshot shrinks to 12 × 9 points with three values each, 324 numbers in
  // all. isGreen relies on this order of red, green and blue.
  const seen = async () => [
    ...(await sharp(await model.screenshot())
      .removeAlpha()
      .resize(12, 9, { fit: 'fill' })
      .raw()
      .toBuffer()),
  ];
  // Green areas come from the meadow in the photos, which is visible from both sides.
  const isGreen = (_: number, at: number, all: readonly number[]) =>
    at % 3 === 1 && all[at]! > all[at - 1]! + 5 && all[at]! > all[at + 1]! + 20;
  // Counts the points whose green stands out. Of 90, 120, 80 the middle value passes, as 120 is
  // more than 95 and more than 100. An even grey doesn't.
  const greens = async () => (await seen()).filter(isGreen).length;
  await expect.poll(greens).toBeGreaterThan(3);
  const atFirst = await seen();
  const box = (await model.boundingBox())!;
  await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2);
  await page.mouse.down();
  await page.mouse.move(box.x + 10, box.y + box.height / 2, { steps: 5 });
  await page.mouse.up();
  await expect.poll(async () => difference(await seen(), atFirst)).toBeGreaterThan(3);

  // A new mug opens with its preview.
  await program.go(`/pro/MG-325/${crypto.randomUUID()}`);
  await page.getByText('Neue Fotos auf diesem Gerät').waitFor();
  await page.keyboard.press('Escape');
  await button('Animation stoppen').waitFor();

  await program.go(`/pro/CF-A6P/${card}`);
  await page.locator('.ed-strip .page').nth(3).waitFor();
  await button('Vorschau').click();
  await model.locator('canvas:last-child').waitFor();
  await expect.poll(greens).toBeGreaterThan(3);
  // The inside of the card is blank.
  await page.locator('.ed-strip .page').nth(1).click();
  // The count that had to exceed 3 for the outside must now be 0, which shows that the preview
  // follows the selected page.
  await expect.poll(greens).toBe(0);
});

test('moves a photo in its holder in the preview of a book', async () => {
  const page = await open('lite', 'PB-A4L-HC');
  await button('Vorschau').click();
  const next = page.locator('app-preview-window').getByRole('button', { name: 'Nächste Seite' });
  await next.click();
  await next.click();
  const leaf = page.locator('app-flip-view figure.is-open');
  await leaf.locator('canvas').waitFor();
  const before = await colours(leaf.locator('canvas'));
  // `hover` waits until the page has finished turning.
  await leaf.hover();
  const box = (await leaf.boundingBox())!;
  // The drag covers a tenth of the width in the left half. Much of the picture stays the same, so
  // a difference of 0.5 is enough to count as a change.
  await page.mouse.move(box.x + 0.1 * box.width, box.y + box.height / 2);
  await page.mouse.down();
  await page.mouse.move(box.x + 0.2 * box.width, box.y + box.height / 2, { steps: 4 });
  await page.mouse.up();
  await expect.poll(async () => difference(await colours(leaf.locator('canvas')), before)).toBeGreaterThan(0.5);
  await button('Zurück zum Editor').click();
  // Undo becoming available shows that the move has reached the project and not just the preview.
  await expect.poll(() => button('Rückgängig').isEnabled()).toBe(true);
});

test('a preview link shows the finished product without an editor, and leads to the cart', async () => {
  const page = await open('preview', 'PB-A4L-HC');
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await page.locator('app-flip-view figure.is-open canvas').waitFor();
  await button('In den Warenkorb').click();
  await expect.poll(() => page.url()).toContain('warenkorb');
  await page.getByText('Norwegen 2026').first().waitFor();
  expect(asked.filter((url) => url.includes('showeditor'))).toEqual([]);
});

// A row holds the name for %s and a function that takes away the 3D view in its own way. The
// function runs after the editor has opened and before the preview does.
test.each<[string, (page: Page) => Promise<unknown>]>([
  ['without a model', (page) => page.route('**/*.glb', (route) => route.abort())],
  [
    'without 3D in the window',
    (page) =>
      page.evaluate(() => {
        // Requests for a WebGL context get null, as in a browser without it. Other kinds go on to
        // the real method with the right canvas as this, so the 2D drawing of the editor still
        // works.
        const known = Reflect.get(HTMLCanvasElement.prototype, 'getContext') as (...all: unknown[]) => unknown;
        const without3d = function (this: HTMLCanvasElement, kind: string, ...rest: unknown[]) {
          return kind.includes('webgl') ? null : known.call(this, kind, ...rest);
        };
        Reflect.set(HTMLCanvasElement.prototype, 'getContext', without3d);
      }),
  ],
])('%s, shows a card in a photo of the product', async (_, prepare) => {
  const page = await open('pro', 'CF-A6P');
  await prepare(page);
  await button('Vorschau').click();
  const flat = page.locator('app-in-page-view canvas');
  await flat.waitFor();
  const designed = page.locator('.ed-strip .page-tile canvas').first();
  await expect.poll(async () => difference(await colours(flat), await colours(designed))).toBeLessThan(20);
  expect(await button('3D').count()).toBe(0);
});
