/*
 * Drives the program through the routes below /lite, from choosing photos to the cart, and
 * compares a planner with its look in the pro editor. `begin` starts the program, opens a project
 * and chooses photos, but returns while they are still uploading, so that a test designs in the
 * meantime and calls the returned function before it needs the upload to be complete. `program` is
 * shared by `begin`, the tests and the hook that closes it after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { pressIfShown } from './checkout';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { saveByKey } from './save-by-key';
import { signInAs } from './sign-in';
import { storedDocument } from './stored-document';

let program: Program;
afterEach(() => program.close());

const files = demoPhotos(50);

/**
 * Starts a project from the shop's pages and adds photos from this computer. Returns a function that waits for the
 * upload.
 */
async function begin(
  product: string,
  project: string,
  photos: readonly string[],
  first: () => unknown = () => {},
): Promise<() => Promise<void>> {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/lite/${product}/${project}`);
  // Runs after the project has opened and before photos are chosen, for products that ask
  // something first. `program` is already set, so the function may use it.
  await first();
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Fotos hochladen').click();
  await page.getByText('Von diesem Computer').click();
  await (await choosing).setFiles([...photos]);
  await page.getByText(`Weiter (${photos.length})`).click();
  // Starts waiting now, because the notice disappears after a while.
  const uploaded = page.getByText(`${photos.length} Fotos hochgeladen`).waitFor({ timeout: 120_000 });
  // Keeps a failed wait from being reported as an unhandled rejection if the test ends early. The
  // caller still gets the error, because `uploaded` itself is unchanged.
  uploaded.catch(() => {});
  // Returns a function, because an async function that returned the promise itself would only
  // finish after the upload.
  return () => uploaded;
}

test('a book fills itself, gets a moved photo, a heading and a design, and is ordered', async () => {
  const project = '64463525-7e2c-4af8-a29d-bf06c2888c11';
  const uploaded = await begin('PB-21-HC', project, files);
  const { page } = program;
  await page.getByRole('button', { name: 'AutoDesign starten' }).click();
  await page.getByRole('textbox').fill('Norwegen');
  await page.getByRole('button', { name: 'OK' }).click();

  const boxes = page.locator('.page-box');
  const photosOn = (box: number) => boxes.nth(box).locator('.photo').count();
  // Counts before the move, since AutoDesign decides how many photos a page gets.
  const [from, to] = [await photosOn(2), await photosOn(3)];
  await boxes
    .nth(2)
    .locator('.photo')
    .first()
    .dragTo(boxes.nth(3).locator('.page-sheet'), { targetPosition: { x: 30, y: 30 } });
  // Polls until the photo has arrived. After that, a single look at the page it came from is
  // enough.
  await expect.poll(() => photosOn(3)).toBe(to + 1);
  expect(await photosOn(2)).toBe(from - 1);

  await boxes.nth(3).locator('.photo').first().click();
  await page.getByRole('button', { name: 'Text', exact: true }).click();
  await page.getByRole('button', { name: 'Überschrift' }).click();
  const heading = page.locator('textarea');
  await heading.fill('Am Fjord');
  // Undoes the words and then the heading itself.
  for (let step = 0; step < 2; step++) await page.keyboard.press('Control+z');
  await heading.waitFor({ state: 'detached' });
  for (let step = 0; step < 2; step++) await page.keyboard.press('Control+y');
  // Both steps have to come back in order: the heading first, then its words.
  await expect.poll(() => heading.inputValue()).toBe('Am Fjord');
  await page.getByRole('button', { name: 'Design', exact: true }).click();
  await page.getByRole('button', { name: 'Mare' }).click();
  await page.getByText('Design: Mare').waitFor();
  await uploaded();
  await page.getByRole('button', { name: 'In den Warenkorb' }).click();
  // If a page has lost its only photo, the customer is warned first.
  const line = page.locator('article.line', { hasText: 'Norwegen' });
  await pressIfShown(page.getByRole('button', { name: 'Einverstanden' }), line);
  await line.waitFor();
  expect(storedDocument(program, project)).toContain('Am Fjord');
});

test('orders retro prints only when each print of the set has a photo', async () => {
  const uploaded = await begin('RP-9X11', '64463525-7e2c-4af8-a29d-bf06c2888c12', files.slice(0, 9));
  const { page } = program;
  await page.getByRole('button', { name: 'Mit 9 Fotos starten' }).click();
  await page.getByRole('button', { name: 'Weiter' }).click();
  const order = page.getByRole('button', { name: 'In den Warenkorb' });
  // With the upload complete, only the number of photos can hold up the order.
  await uploaded();
  await order.click();
  // The set has 12 prints and 9 photos. One new photo and two repeated ones fill the gap below: 9
  // + 1 + 2 = 12.
  await page.getByText('3 Fotos fehlen noch: Jeder der 12 Abzüge').waitFor();

  // Adds one more photo and prints two photos twice: one from the list, one by duplicating its print.
  await page.getByRole('button', { name: 'Fotos hinzufügen' }).click();
  await page.getByRole('button', { name: 'Fotos hochladen' }).click();
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Von diesem Computer').click();
  await (await choosing).setFiles(files.slice(9, 10));
  // Starts waiting before the next steps, so that the notice isn't missed if it disappears while
  // they run.
  const arrived = page.getByText('1 Foto hochgeladen').waitFor();
  arrived.catch(() => {});
  await page.getByText('Weiter (10)').click();
  await page.getByRole('button', { name: 'Automatisch platzieren' }).click();

  const photos = page.locator('app-day-panel .tile > [aria-pressed]');
  await photos.first().click();
  await page.getByRole('button', { name: 'Hinzufügen (1)' }).click();
  await page.locator('.ed-strip .page').nth(1).click();
  await page.locator('app-page-view[aria-busy=false]').waitFor();
  const paper = (await page.locator('.paper').boundingBox())!;
  // Clicks in the middle of the width and a third of the way down. For a paper of 300 by 360
  // pixels at 100, 50, that is the point 250, 170.
  await page.mouse.click(paper.x + paper.width / 2, paper.y + paper.height / 3);
  // The button shows that the click has selected a photo, which the copy by keyboard needs.
  await page.getByRole('button', { name: 'Foto bearbeiten' }).waitFor();
  for (const key of ['c', 'v']) await page.keyboard.press(`Control+${key}`);
  await page.getByRole('button', { name: 'Neuer Abzug' }).click();
  await arrived;
  await order.click();
  // Looks only inside the dialog, because the button of the editor has the same name.
  await page.getByRole('dialog').getByRole('button', { name: 'In den Warenkorb' }).click();
  await page.getByText('Retro-Abzüge 9 × 11').first().waitFor();
});

test('a planner shows the family and its dates, and looks the same in the pro editor', async () => {
  const project = '64463525-7e2c-4af8-a29d-bf06c2888c13';
  const uploaded = await begin('FP-A3P', project, files.slice(0, 13), async () => {
    await program.page.getByRole('button', { name: 'Jetzt gestalten' }).click();
    const family = program.page.getByRole('dialog');
    const members = family.getByPlaceholder('Name');
    await members.first().waitFor();
    for (const [index, name] of ['Anna', 'Ben', 'Clara', 'David'].entries()) {
      // Adds a field only when the form has too few. With three fields, index 3 for David needs a
      // fourth. The wait above matters, because `count` doesn't wait for the form.
      if ((await members.count()) <= index) await family.getByRole('button', { name: 'hinzufügen' }).click();
      await members.nth(index).fill(name);
    }
    await family.locator('button[type=submit]').click();
  });
  const { page } = program;
  await page.getByRole('button', { name: 'AutoDesign starten' }).click();

  // The photo is above the month, and the customer can choose between several layouts.
  await page.locator('.page-box', { hasText: 'März' }).locator('.half').press('Enter');
  await page.getByRole('button', { name: 'Termine eintragen' }).click();
  const day = page.getByRole('dialog', { name: 'Termine eintragen' });
  await day.locator('select').last().selectOption('Ben');
  await day.getByPlaceholder('Neuer Eintrag').fill('Zahnarzt');
  // Saving takes over what is still being typed.
  await saveByKey(program);
  await expect.poll(() => storedDocument(program, project)).toContain('Zahnarzt');
  await uploaded();

  const march = page
    .locator('.ed-strip .page-tile', { hasText: 'März' })
    .locator('app-page-picture:not([aria-busy=true]) canvas');
  // Keeps the picture as a data URL, because the canvas is gone once the other editor opens.
  const designed = await march.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
  await program.go(`/pro/FP-A3P/${project}`);
  // Makes sure that the pro editor is on screen. `march` also matches the tile of the editor
  // before it, which would then be compared with itself.
  await page.locator('app-pro-editor .ed-strip canvas').first().waitFor();
  // `differenceTo` runs inside the page, so it can use only its arguments and what the browser
  // offers, nothing else from this module.
  await expect.poll(() => march.evaluate(differenceTo, designed)).toBeLessThan(2);
});

test('asks nothing more when the customer leaves a new planner before choosing its months', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await page.locator('main h1').first().waitFor();
  await signInAs(program);
  await program.go(`/lite/FP-A3P/${crypto.randomUUID()}`);
  await page.getByRole('dialog', { name: 'Ihr Fotokalender' }).waitFor();
  await page.goBack();
  await page.locator('main h1').first().waitFor();
  // Another question would already have appeared by now.
  await page.waitForTimeout(500);
  // `count` answers at once, so without the pause a dialog that opens late would go unnoticed.
  expect(await page.getByRole('dialog').count()).toBe(0);
});

/**
 * Returns the average difference between two pictures of a page, from 0 to 255. Compares them at a small size, because
 * photos from this computer are sharper than those from the shop.
 */
async function differenceTo(canvas: HTMLCanvasElement | SVGElement | HTMLElement, address: string): Promise<number> {
  const shown = canvas as HTMLCanvasElement;
  const { width, height } = shown;
  const picture = Object.assign(new Image(), { src: address });
  // A picture that isn't decoded yet would be drawn as nothing.
  await picture.decode();
  const [one, two] = [shown, picture].map((each) => {
    const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;
    // Has to be set before drawing, since it only affects later calls. The blur evens out
    // differences in sharpness.
    context.filter = 'blur(6px)';
    context.drawImage(each, 0, 0, width, height);
    return context.getImageData(0, 0, width, height).data;
  });
  // Averages over all four channels of each pixel, including opacity. If two opaque pictures
  // differ by 4 in red, green and blue, the result is (4 + 4 + 4 + 0) / 4 = 3.
  return one!.reduce((sum, value, index) => sum + Math.abs(value - two![index]!), 0) / one!.length;
}
