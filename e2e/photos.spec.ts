/*
 * Drives the photo editor in a browser against a local shop and checks both what the page shows
 * and what the shop's database holds. A test starts a program, usually opens the same demo book,
 * and feeds files straight into the file input, while holdUploads, the trouble option or direct
 * SQL disturb the uploads on their way. The helpers read the shared program when they are called,
 * so a test has to assign it first. Uploads and saving run apart from the clicks, so their results
 * are mostly polled. The demo book starts with 31 photos, and most counts build on that number.
 */
import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import sharp from 'sharp';
import { afterEach, expect, test } from 'vitest';
import type { ShopOptions } from '#local-shop/server';
import { pressIfShown } from './checkout';
import { demoPhoto, demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { norway as book, openNorway } from './norway';
import { signInAs } from './sign-in';

/**
 * These are paths: tests hand them to the file input and use basename to compare them with the
 * names in the database. Together with the 31 photos in the book, all twelve give the 43 that the
 * first test waits for.
 */
const files = demoPhotos(12, 'IMG');

/**
 * A test assigns its own program here, and afterEach closes it even when the test fails halfway.
 * The helpers below share the variable, so the tests of this file can't run at the same time.
 */
let program: Program;
afterEach(() => program.close());

/**
 * The caller's options are spread after demo, so they add to the demo shop. The tests with failing
 * uploads pass their trouble function this way.
 */
async function openEditor(shop: ShopOptions = {}): Promise<void> {
  program = await startProgram({ shop: { demo: true, ...shop } });
  await openNorway(program);
}

const panel = () => program.page.locator('app-photos-panel');
/**
 * Fills the input directly, so no file dialog of the system opens. A second call acts like another
 * choice by the customer.
 */
const choose = (...chosen: string[]) => panel().locator('input[type=file]').setInputFiles(chosen);
/** Chooses to place new photos by hand. */
const placeByHand = () => program.page.getByRole('button', { name: 'Fotos selbst platzieren' }).click();
/** Returns the newest photo with a name, because the book already contains some of the files. */
const tile = (file: string) =>
  panel()
    // The label of a used photo continues after its name.
    .locator('div.tile', { has: program.page.getByRole('button', { name: new RegExp(`^${basename(file)}(,|$)`) }) })
    .last();
/**
 * Without a use badge on the tile, textContent would wait and then throw, so the timeout is turned
 * into '0'. The wait is cut to 500 ms to let expect.poll ask again soon.
 */
const uses = (file: string) =>
  tile(file)
    .locator('.tile-use')
    .textContent({ timeout: 500 })
    .catch(() => '0');
/** Returns the names of the photos that were uploaded for the book. */
const uploaded = () =>
  program.shop.database
    .all<{ imageName: string }>('select imageName from photos where album = ? order by imageName', book)
    .map(({ imageName }) => imageName);

/** Whether the stored book shows a photo. */
const placed = (file: string) =>
  !!program.shop.database.get(
    'select 1 from projects, photos where albumCode = album and albumCode = ? and imageName = ? and instr(document, image)',
    ...[book, basename(file)],
  );

// The count goes from 31 to 43 with the chosen files and to 42 after one is removed. The book is
// then saved, left, opened again and ordered, so a change that lives only in the open editor would
// fail the later checks.
test('photos can be placed during the upload, and are still there when the book is reopened and ordered', async () => {
  await openEditor();
  const { page } = program;
  const [first, second, ...others] = files as [string, string, ...string[]];
  await choose(first, second, ...others);
  await panel().getByText('43 Fotos').waitFor();
  await placeByHand();

  // The fifth spread has no room in its layout, so both photos become separate objects.
  await page.getByRole('button', { name: '8–9' }).click();
  await tile(first).getByRole('button').first().dblclick();
  await expect.poll(() => uses(first)).toBe('1');
  // The drop point scales with the measured width of the paper: at a width of 1000 pixels it lies
  // 530 pixels from the left edge of app-page-view.
  const paper = await page.locator('.paper').boundingBox();
  await tile(second)
    .getByRole('button')
    .first()
    .dragTo(page.locator('app-page-view'), {
      targetPosition: { x: paper!.width * 0.53, y: paper!.y - 20 },
    });
  await expect.poll(() => uses(second)).toBe('1');

  // Both lists are sorted by name, because the uploads may finish in another order than the files
  // were chosen. The query looks at photos stored under this book's album, where the 31 photos
  // from the start don't appear.
  await expect.poll(uploaded).toEqual([first, second, ...others].map((file) => basename(file)).sort());
  // A removed photo stays out of the project, although the shop still has it.
  const last = tile(others.at(-1)!);
  await last.scrollIntoViewIfNeeded();
  await last.hover();
  await last.locator('.tile-del').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Entfernen', exact: true }).click();
  await panel().getByText('42 Fotos').waitFor();
  await page.getByRole('button', { name: 'Speichern' }).click();
  // Saving runs in the background, so the database is polled. The query finds a row only if the
  // stored document contains the image of the uploaded photo, which proves more than a count of
  // photos would.
  await expect.poll(() => placed(first)).toBe(true);
  // Waits until the book is saved.
  await page.locator('.ed-top button[aria-disabled=true]', { hasText: 'Speichern' }).locator('lib-icon').waitFor();
  // The detour over the home page closes the editor, so the checks below look at a book that was
  // opened anew.
  await program.go('/');
  await page.locator('app-header').waitFor();
  await program.go(`/pro/PB-A4L-HC/${book}`);
  await panel().getByText('42 Fotos').waitFor();
  // Wheel events go to whatever lies under the pointer, so it must be over the grid before the
  // scrolling starts. uses then reads the last tile with the name of the photo.
  await panel().locator('app-photo-grid').hover();
  await page.mouse.wheel(0, 5000);
  await expect.poll(() => uses(first)).toBe('1');

  await page.getByRole('button', { name: 'Bestellen' }).click();
  await page.locator('app-order-summary > button').click();
  await expect.poll(() => page.url()).toContain('warenkorb');
});

// The picker starts with the 31 photos of the book ticked, so a day that adds two more gives 33.
// This number has to survive switching between the views and cancelling the new order, and it
// reaches the panel at the end.
test('finds photos by day in the whole library', async () => {
  await openEditor();
  const { page } = program;
  await page.getByRole('button', { name: 'Meine Fotos' }).click();
  const picker = page.locator('app-photo-picker');
  await picker.getByRole('button', { name: 'Aufnahmedatum' }).click();
  // This day is at the other end of the library and hasn't been scrolled into view yet.
  await picker.getByRole('button', { name: '12. Januar 2025' }).click();
  await picker.getByLabel(/12\. Januar 2025/).check();
  await picker.getByText('Weiter (33)').waitFor();
  // The customer finds the same day again after a look at the chosen photos.
  await picker.getByRole('button', { name: 'Ausgewählte Fotos' }).click();
  await picker.getByRole('button', { name: 'Ordnen' }).waitFor();
  await picker.getByRole('button', { name: 'Aufnahmedatum' }).click();
  await picker.getByLabel(/12\. Januar 2025/).waitFor();
  // A photo that is on a page can't be unticked.
  await picker.getByRole('button', { name: '21. August 2026' }).click();
  // The click only brings up a message, and the later Weiter (33) shows that the photo has stayed
  // ticked.
  await picker.getByRole('button', { name: /^IMG_2133.jpg/ }).click();
  await page.locator('.toast').getByText('Foto ist im Projekt').waitFor();

  // A photo stays turned although the customer cancels the new order.
  await picker.getByRole('button', { name: 'Ausgewählte Fotos' }).click();
  await picker.getByRole('button', { name: 'Ordnen' }).click();
  const order = page.locator('app-autodesign');
  // One press on Drehen leads to the class turned-270. The test looks for it first in the order
  // and then, after Abbrechen, in the picker, so the turn must belong to the photo and not to the
  // cancelled order.
  await order.locator('.photo button').first().click();
  await page.getByRole('button', { name: 'Drehen', exact: true }).click();
  await order.locator('.photos .turned-270').waitFor();
  await order.getByRole('button', { name: 'Abbrechen' }).click();
  await picker.locator('.turned-270').waitFor();

  await picker.getByText('Weiter (33)').click();
  await panel().getByText('33 Fotos').waitFor();
});

/** Holds back all uploads until the returned function is called. */
async function holdUploads(): Promise<() => void> {
  // A promise runs its callback at once, so letIn already holds the resolve function when it is
  // returned. The empty function is just a start value.
  let letIn = () => {};
  const open = new Promise<void>((resolve) => (letIn = resolve));
  // Uploads made after the release pass without delay, because a resolved promise stays resolved.
  // A request may be gone by the time it is let through, for example when its page has closed, and
  // the catch keeps that rejection from failing the test run.
  await program.page.route('**/album/imageupload', async (route) => {
    await open;
    await route.continue().catch(() => {});
  });
  return letIn;
}

/** Leaves the editor. The book saves itself after a while, so no question appears. */
async function leaveFor(address: string): Promise<void> {
  await program.go(address);
  const { page } = program;
  // The exact name keeps longer button labels that contain Speichern out of the match. The pattern
  // below matches a progress count such as 0 / 6, so this helper is meant for leaving while
  // uploads are still running.
  const save = page.getByRole('dialog').getByRole('button', { name: 'Speichern', exact: true });
  await pressIfShown(save, page.locator('app-upload-bar').getByText(/\d+ \/ \d+/));
}

// Nine files meet six prepared answers and an account with room for eight. Eight names must end up
// in the database, the dialog must name the ninth, and choosing that one again completes the list.
test('stores each photo once or reports it as failed when uploads go wrong, and takes it again', async () => {
  const troubles = ['refused', 'lost', 'unreachable', 'broken', undefined, 'lost'] as const;
  let asked = 0;
  await openEditor({
    // The path is compared first, so other requests don't use up an entry. asked++ reads an entry
    // and then moves on: the fifth upload gets undefined and passes, and from the seventh on the
    // length check lets uploads through.
    trouble: (path) => (path === 'album/imageupload' && asked < troubles.length ? troubles[asked++] : undefined),
  });
  const { page, shop } = program;
  // Leaves room for all photos but one.
  const mayHave = (more: number) =>
    shop.database.run(
      `update users set allowedPhotos = ${more} + (select count(*) from photos where userId = users.id and isDeleted = 0)`,
    );
  // The limit is relative to the photos an account has at this moment. With 100 photos it becomes
  // 108, so eight of the nine files fit. The later call with 1 makes room for the one that is
  // left.
  mayHave(8);
  const chosen = files.slice(0, 9);
  await choose(...chosen.slice(0, 5));
  // More photos join the running upload.
  await choose(...chosen.slice(5));
  const question = page.getByRole('dialog');
  await question.getByText('Einige Fotos wurden nicht hochgeladen').waitFor();
  expect(uploaded()).toHaveLength(8);
  mayHave(1);
  // Rejected photos aren't retried. The dialog names them, and the customer can choose them again.
  const [refused] = chosen.filter((file) => !uploaded().includes(basename(file)));
  await question.getByText(basename(refused!)).waitFor();
  await question.getByRole('button', { name: 'OK' }).click();
  await choose(refused!);
  // A photo stored twice would also appear twice in this list, so the comparison catches
  // duplicates from repeated uploads too.
  await expect.poll(uploaded).toEqual(chosen.map((file) => basename(file)).sort());
});

// The uploads are held while the session disappears, so the shop meets them without a session once
// they are let in. The six photos must then arrive without being chosen again.
test('keeps photos waiting until the customer signs in again after a lost session', async () => {
  await openEditor();
  const letIn = await holdUploads();
  await choose(...files.slice(0, 6));
  // 31 photos and six new ones make 37, because the panel counts photos before they are uploaded.
  // The wait makes sure that the editor has taken the files before the session is deleted.
  await panel().getByText('37 Fotos').waitFor();
  program.shop.database.run('delete from sessions');
  letIn();
  const dialog = program.page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Angemeldet bleiben' }).click();
  await dialog.getByLabel('Passwort eingeben', { exact: true }).fill('Fotobuch1');
  await dialog.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await expect.poll(uploaded).toHaveLength(6);
});

// The photo is uploaded and placed first, so the book has changed when another account signs in.
// Saving must then open a dialog whose e-mail field already holds the owner's address.
test('asks the owner of a book to sign in before it saves the book for another customer', async () => {
  await openEditor();
  await choose(files[0]!);
  await panel().getByText('32 Fotos').waitFor();
  await placeByHand();
  await expect.poll(uploaded).toHaveLength(1);
  await tile(files[0]!).getByRole('button').first().dblclick();
  await signInAs(program, 'felix@example.com');
  await program.page.getByRole('button', { name: 'Speichern' }).first().click();
  const email = program.page.getByRole('dialog').getByLabel('E-Mail-Adresse');
  await expect.poll(() => email.inputValue()).toBe('clara@example.com');
});

// Sets up a race on purpose. The book is saved while its photo is held back, and then another
// project is opened. That opening releases the photo, which leads to a second save of the first
// book. The answer to this save is three seconds late, and it must not touch the project that is
// being opened by then.
test('saves a book again when its photos have arrived, and leaves the project opened meanwhile alone', async () => {
  await openEditor();
  const { page, shop } = program;
  const letIn = await holdUploads();
  await choose(files[0]!);
  await panel().getByText('32 Fotos').waitFor();
  await placeByHand();
  await page.keyboard.press('Control+s');
  await page.locator('.ed-top button[aria-disabled=true]', { hasText: 'Speichern' }).locator('lib-icon').waitFor();

  // The first save is finished here, so this catches the second one. This wait and isStored are
  // set up before the navigation, because a request that passes earlier would be missed.
  const isStoredAgain = page.waitForRequest('**/album/save');
  // Opening the other project asks for this address. Holding the request until the second save is
  // on its way fixes the order of the two, which would otherwise depend on timing.
  await page.route('**/product/availableeditors', async (route) => {
    letIn();
    await isStoredAgain;
    await route.continue();
  });
  // Simulates a slow connection.
  await page.route('**/album/save', (route) => void setTimeout(() => void route.continue(), 3000));
  const other = '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c05';
  const isStored = page.waitForResponse('**/album/save');
  await program.go(`/pro/PB-A4P-HC/${other}`);
  await isStored;
  await page.locator('.ed-top').getByText('Anna & Paul').waitFor();
  // Gives late requests time to finish, so that a wrong deletion would already be in the database
  // when it is read.
  await page.waitForLoadState('networkidle');
  expect(shop.database.get('select deleted from projects where albumCode = ?', other)).toEqual({ deleted: null });
});

// Six uploads belong to the book and two to the library. The bar counts them together as 0 / 8,
// while the strip shows its own as 0 / 2, and stopping the strip must take away just those two.
test('finishes the uploads of a book when the customer stops other uploads in My Photos', async () => {
  await openEditor();
  const { page } = program;
  const letIn = await holdUploads();
  const chosen = files.slice(0, 6);
  await choose(...chosen);
  await panel().getByText('37 Fotos').waitFor();
  await leaveFor('/app/fotos');
  const library = page.locator('app-my-photos');
  await library.getByRole('button', { name: 'Fotos hochladen' }).click();
  await library.locator('app-upload-start input[type=file]').setInputFiles(files.slice(6, 8));
  const own = library.locator('app-upload-strip');
  await own.getByText('0 / 2').waitFor();
  await page.locator('app-upload-bar').getByText('0 / 8').waitFor();
  await own.getByRole('button', { name: 'Hochladen stoppen' }).click();
  await page.getByRole('dialog').getByRole('button').last().click();
  await own.waitFor({ state: 'detached' });
  // The uploads are let in after the strip has gone, so the stop is complete before the held
  // photos can go on.
  letIn();
  await page.locator('.toast').getByText('6 Fotos hochgeladen').waitFor();
  expect(uploaded()).toEqual(chosen.map((file) => basename(file)).sort());
});

// letIn is called near the end, so the six photos are still waiting while the customer changes
// pages, loses the connection and asks to sign out. The final count shows that they survived all
// of this.
test('goes on uploading after the customer leaves the editor, and delays signing out until it is done', async () => {
  await openEditor();
  const { page } = program;
  const letIn = await holdUploads();
  await choose(...files.slice(0, 6));
  await panel().getByText('37 Fotos').waitFor();
  await leaveFor('/');
  await page.locator('app-upload-bar').getByText('0 / 6').waitFor();
  // The project already has its photos, although they aren't uploaded yet.
  await program.go(`/pro/PB-A4L-HC/${book}`);
  await panel().getByText('37 Fotos').waitFor();
  await program.go('/');
  // Once the connection is back, the home page reloads, but not while it would lose these photos.
  page.on('dialog', (warning) => void warning.accept());
  const lineIsDead = page.getByText('Ihre Internetverbindung ist unterbrochen');
  await page.context().setOffline(true);
  await lineIsDead.waitFor();
  await page.context().setOffline(false);
  await lineIsDead.waitFor({ state: 'detached' });
  await page.locator('app-account-menu button').first().click();
  await page.getByText('Abmelden').click();
  const notice = page.locator('app-upload-progress');
  // The notice has to be seen before the uploads are let in, because they could otherwise finish
  // before it is looked for. Its disappearance marks the end of the uploads, so the count below
  // needs no polling.
  await notice.waitFor();
  letIn();
  await notice.waitFor({ state: 'detached' });
  expect(uploaded()).toHaveLength(6);
});

// The uploads are interrupted twice. A reload of the page leaves 31 + 2 = 33 photos, and later the
// whole program restarts after three photos were saved with the book but not uploaded.
test('reports an interrupted upload, and adds only the missing photos when the customer tries again', async () => {
  let reached = 2;
  await openEditor({
    // reached is the number of uploads that still get through. It is compared before it is
    // lowered, so 2 and 1 let an upload pass, and from 0 on the shop is unreachable.
    trouble: (path) => (path === 'album/imageupload' && reached-- <= 0 ? 'unreachable' : undefined),
  });
  program.page.on('dialog', (warning) => void warning.accept());
  await choose(...files.slice(0, 6));
  await panel().getByText('37 Fotos').waitFor();
  await expect.poll(uploaded).toHaveLength(2);
  await program.page.reload();
  await program.page.locator('.toast').getByText('Diese Fotos fehlen').waitFor();
  await panel().getByText('33 Fotos').waitFor();
  // Four of the six photos are missing, and just four more uploads may pass. That leaves none for
  // the three photos chosen further down, which therefore can't arrive.
  reached = 4;
  await choose(...files.slice(0, 6));
  // 37 and not 39: the two photos that had arrived are recognised instead of being added a second
  // time.
  await panel().getByText('37 Fotos').waitFor();
  await expect.poll(uploaded).toHaveLength(6);
  await placeByHand();

  // These photos are lost if the whole program ends, because it hasn't stored their names.
  await choose(...files.slice(6, 9));
  await panel().getByText('40 Fotos').waitFor();
  await placeByHand();
  await program.page.getByRole('button', { name: 'Speichern' }).click();
  const stored = 'select photos from projects where albumCode = ?';
  // The project row keeps its photos as one text separated by commas. 31 + 6 + 3 = 40 entries mean
  // that the photos still waiting for their upload were saved as well.
  await expect
    .poll(() => program.shop.database.get<{ photos: string }>(stored, book)!.photos.split(','))
    .toHaveLength(40);
  await program.restart();
  await program.go(`/pro/PB-A4L-HC/${book}`);
  await program.page.locator('.toast').getByText('3 Fotos dieses Projekts sind nie angekommen').waitFor();
  await panel().getByText('37 Fotos').waitFor();
});

// Two broken files come first and must not count, so the three good ones lead to 31 + 3 = 34.
// Stopping their upload takes the book back to 31, although one of them is already on a page.
test('names files that are not photos and leaves them out, and removes the photos of a stopped upload', async () => {
  await openEditor();
  const { page } = program;
  // The returned function is ignored, so the uploads stay held until the test ends. That is why
  // the list of uploaded photos can be expected to be empty.
  await holdUploads();
  const [first, ...others] = files.slice(0, 3) as [string, ...string[]];
  // Both files claim to be JPEGs by name and type, so only their content can give them away.
  const jpeg = (name: string, buffer: Buffer) => ({ name, mimeType: 'image/jpeg', buffer });
  // A negative end counts from the back: a file of 50,000 bytes keeps its first 49,000, so it
  // begins like a photo but is incomplete.
  const cutOff = jpeg('abgeschnitten.jpg', readFileSync(first).subarray(0, -1000));
  await panel()
    .locator('input[type=file]')
    .setInputFiles([jpeg('notiz.jpg', Buffer.from('no photo')), cutOff]);
  await page.getByRole('dialog').getByText('notiz.jpg').waitFor();
  await page.getByRole('dialog').getByText('abgeschnitten.jpg').waitFor();
  await page.getByRole('dialog').getByRole('button').last().click();

  await choose(first, ...others);
  await panel().getByText('34 Fotos').waitFor();
  await placeByHand();
  await tile(first).getByRole('button').first().dblclick();
  await expect.poll(() => uses(first)).toBe('1');
  await panel().getByRole('button', { name: 'Hochladen stoppen' }).click();
  await page.getByRole('dialog').getByRole('button').last().click();
  await panel().getByText('31 Fotos').waitFor();
  // Undo and redo must not bring the removed photos back.
  await page.getByRole('button', { name: 'Rückgängig' }).click();
  await page.getByRole('button', { name: 'Wiederholen' }).click();
  await panel().getByText('31 Fotos').waitFor();
  expect(uploaded()).toEqual([]);
});

// A random album code stands for a new project, so no photos are ticked at the start. Two files
// without the near duplicate leave 1 in the Weiter button, and the pasted picture makes it 2.
test('for the simple editor, leaves out duplicates, takes a pasted screenshot, and ticks photos by touch', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page } = program;
  await signInAs(program);
  await program.go(`/editor?productCode=PB-21-HC&albumCode=${crypto.randomUUID()}`);
  const picker = page.locator('app-photo-picker');
  await picker.getByRole('button', { name: 'Fotos hochladen' }).click();
  const photo = demoPhoto('IMG_2104.jpg');
  // Raising the brightness by 5 percent and encoding again changes the bytes but hardly the
  // picture, so comparing file contents would not find this duplicate.
  const buffer = await sharp(photo).modulate({ brightness: 1.05 }).jpeg().toBuffer();
  const again = { name: 'IMG_2105.jpg', mimeType: 'image/jpeg', buffer };
  const first = { name: 'IMG_2104.jpg', mimeType: 'image/jpeg', buffer: readFileSync(photo) };
  await picker.locator('input[type=file]').setInputFiles([first, again]);
  await picker.getByText('Fast gleiche Fotos in Ihrer Auswahl: 1').waitFor();
  await picker.getByRole('button', { name: 'Überzählige entfernen' }).click();
  await picker.getByRole('button', { name: 'Weiter (1)' }).waitFor();

  // This function runs in the browser and can't see the variables of the test, so it draws its own
  // picture. The event carries its own clipboard data, which leaves the clipboard of the system
  // out of it.
  await page.evaluate(async () => {
    const surface = new OffscreenCanvas(900, 600);
    surface.getContext('2d')!.fillRect(100, 100, 500, 300);
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File([await surface.convertToBlob()], 'image.png', { type: 'image/png' }));
    document.dispatchEvent(new ClipboardEvent('paste', { clipboardData }));
  });
  await picker.getByText('image.png').waitFor();
  await picker.getByRole('button', { name: 'Weiter (2)' }).waitFor();

  // After a long press on a photo, moving the finger ticks further photos, and moving it back unticks them.
  const devtools = await page.context().newCDPSession(page);
  // The parameter tile hides the helper of the same name. The point lies 20 pixels inside the
  // corner of a tile. No touchEnd is sent, so the finger stays down and the three calls form one
  // gesture.
  const touch = async (type: 'touchStart' | 'touchMove', tile: number) => {
    const { x, y } = (await picker.locator('app-photo-tile').nth(tile).boundingBox())!;
    await devtools.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 20, y: y + 20 }] });
  };
  // Two photos are ticked so far. Tile 3 makes three, moving to tile 5 adds tiles 4 and 5 for a
  // total of five, and going back to tile 4 drops tile 5 again. Waiting for the first tick gives
  // the long press its time before the finger moves.
  await touch('touchStart', 3);
  await picker.getByRole('button', { name: 'Weiter (3)' }).waitFor();
  await touch('touchMove', 5);
  await picker.getByRole('button', { name: 'Weiter (5)' }).waitFor();
  await touch('touchMove', 4);
  await picker.getByRole('button', { name: 'Weiter (4)' }).waitFor();
});
