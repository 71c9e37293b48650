/*
 * Uploads, sorts, shares and deletes photos in the library, and compares what the customer sees
 * with the rows in the shop's database. Each test starts its own program, and the small helpers
 * look it up when they are called. Changes reach the shop some time after a click, so the database
 * is polled, while the counts in the window are awaited as text. Some tests also change the
 * database behind the open page, to see how it copes with outdated contents.
 */
import { afterEach, expect, test } from 'vitest';
import { demoPhotos } from './demo-photos';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

/**
 * Made once for all tests. Each test uploads all of them or a slice, and the expected counts
 * follow from the number chosen here.
 */
const files = demoPhotos(40, 'IMG');

let program: Program;
afterEach(() => program.close());

/**
 * A function, because each test has a new program. A locator created while the file loads would
 * have no page to belong to.
 */
const library = () => program.page.locator('app-my-photos');
const side = () => library().locator('app-library-side');
const bar = () => library().locator('app-selection-bar');
const tiles = () => library().locator('app-photo-tile');
/**
 * The last one is on top if dialogs are stacked or an older one is still closing.
 */
const dialog = () => program.page.locator('.modal.show').last();
const press = (name: string) => dialog().getByRole('button', { name, exact: true }).click();
/**
 * With isRange, a click with Shift also ticks the photos between the last ticked one and this one.
 */
const tick = (index: number, isRange = false) =>
  tiles()
    .nth(index)
    .locator('button.tile')
    .click(isRange ? { modifiers: ['Shift'] } : {});

async function showDay(day: string): Promise<void> {
  await library().locator('.day-button').click();
  await library().locator('app-day-list').getByText(day).click();
}

/** Returns the names of an album's photos in the order stored by the shop. */
const stored = (album: string) =>
  program.shop.database
    .all<{ imageName: string }>(
      `select imageName from albumPhotos join photos on photos.id = photoId
       join photoAlbums on photoAlbums.id = albumId where albumName = ? order by place`,
      album,
    )
    .map(({ imageName }) => imageName);

/** Signs in as another customer on the same computer. */
async function change(email: string, route: string): Promise<void> {
  // Leaves the library before the session changes, so that the previous customer's view is gone
  // when the next one signs in.
  await program.go('/');
  await program.page.locator('app-my-photos').waitFor({ state: 'detached' });
  await signInAs(program, email);
  // Drops everything that the page still holds in memory about the previous customer.
  await program.page.reload();
  await program.go(route);
}

test('a customer finds photos by day, sorts and shares an album, and a friend makes a book from it', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page, shop } = program;
  await signInAs(program, 'felix@example.com');
  await program.go('/app/fotos?action=upload');
  await library().locator('app-upload-start input[type=file]').setInputFiles(files);
  await dialog().getByText(`${files.length} Fotos sind jetzt`).waitFor();
  await press('Zum Album hinzufügen');
  await press('Neues Album');
  await dialog().locator('input').fill('Reise');
  await press('Anlegen');
  // The dialog closes before the shop has necessarily stored all 40 photos, so the count is
  // polled.
  await expect.poll(() => stored('Reise').length).toBe(files.length);

  await side().getByText('Aufnahmedatum').click();
  await showDay('8. November 2025');
  await library()
    .getByRole('checkbox', { name: /8\. November 2025/ })
    .check();
  await bar().getByText('markiert').waitFor();
  await bar().getByRole('button', { name: 'Favorit', exact: true }).click();
  // The day was ticked as a whole, so its photos must now be favourites. The pattern compares just
  // the date and ignores the time after it.
  const favourites = "select count(*) count from photos where isFavourite = 'Yes' and taken like '2025-11-08%'";
  await expect.poll(() => shop.database.get<{ count: number }>(favourites)?.count).toBeGreaterThan(0);

  await side().getByText('Reise').click();
  // The photos of the day are still ticked when the album opens, and a dialog comes up. The count
  // of 4 shared photos further down relies on starting without these ticks.
  await press('Nein');
  await tiles().nth(3).locator('img').waitFor();
  // Remembers the order before the drag, as the expected result is built from it.
  const [first, ...others] = stored('Reise');
  await tiles().nth(0).dragTo(tiles().nth(2));
  // Dropping the first photo on the third puts it behind that one: A, B, C becomes B, C, A.
  await expect.poll(() => stored('Reise').slice(0, 3)).toEqual([others[0], others[1], first]);

  await tick(0);
  // Ticks the places 0 to 3, which makes the 4 photos that the shared album must contain.
  await tick(3, true);
  await bar().getByRole('button', { name: 'Teilen' }).click();
  await press('Neues geteiltes Album');
  await dialog().locator('#sharedalbumname').fill('Für alle');
  await dialog().locator('#emailToAdd').fill('clara@example.com');
  await press('Hinzufügen');
  // Without accepting the terms, the customer can't invite anybody.
  await press('Anlegen & teilen');
  // The dialog stays open with its entries, so the same button can be pressed again once the terms
  // are accepted.
  await dialog().getByRole('alert').waitFor();
  await dialog().locator('#shareTerms').check();
  await press('Anlegen & teilen');
  await expect.poll(() => stored('Für alle').length).toBe(4);
  await bar().waitFor({ state: 'detached' });

  // The invitation is the newest mail. Its link is used as the route for the invited customer.
  const mail = shop.database.get<{ link: string }>('select link from mails order by id desc limit 1')!;
  await change('clara@example.com', mail.link);
  await library().getByRole('button', { name: 'Annehmen' }).click();
  await tiles().nth(3).locator('img').waitFor();
  await library().locator('header input[type=file]').setInputFiles(files[0]!);
  // Clara adds one photo of her own to the 4 that Felix shared.
  await expect.poll(() => stored('Für alle').length).toBe(5);
  // The fifth photo has to be on screen before all are ticked, or the count could stay at 4.
  await tiles().nth(4).locator('img').waitFor();
  await library().getByRole('checkbox').first().check();
  await bar().getByText('5 markiert').waitFor();
  await bar().getByRole('button', { name: 'Jetzt gestalten' }).click();
  await library().locator('app-product-kinds').getByText('Fotobücher').click();
  await page.getByText('Mit 5 Fotos gestalten').waitFor();
  // They stay chosen while the customer looks at other products.
  await page.getByRole('link', { name: 'Kalender' }).first().click();
  await page
    .getByRole('heading', { name: /Wandkalender/ })
    .first()
    .waitFor();
  await page.getByRole('link', { name: 'Fotobücher' }).first().click();
  await page
    .getByRole('heading', { name: /Hardcover/ })
    .first()
    .waitFor();
  await page.getByText('Mit 5 Fotos gestalten').waitFor();
  await page.locator('app-produtselector .info').getByRole('button', { name: 'Fotobuch gestalten' }).click();
  await page.locator('section', { hasText: 'Profi' }).getByRole('button').click();
  // Some of these photos belong to another customer.
  await page.locator('app-photos-panel').getByText('5 Fotos').waitFor();
});

test('finds and deletes duplicates, and projects keep the photos that they show', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { shop } = program;
  await signInAs(program);
  await program.go('/app/fotos');
  // Deleting a photo sets a mark and keeps the row, so only rows without the mark count as the
  // customer's photos.
  const count = () =>
    shop.database.get<{ count: number }>('select count(*) count from photos where isDeleted = 0')!.count;
  const before = count();
  // A ticked photo that isn't shown among the duplicates must not be deleted with them.
  await tick(0);
  await library().getByRole('button', { name: 'Duplikate finden' }).click();
  await press('Nein');
  await library().getByRole('button', { name: 'Duplikate auswählen' }).click();
  // Five and not six: the photo ticked at the start isn't among them.
  await bar().getByText('5 markiert').waitFor();
  await program.page.keyboard.press('Delete');
  await press('Löschen');
  await expect.poll(count).toBe(before - 5);
  await bar().waitFor({ state: 'detached' });

  // The library can show all photos of a project.
  await side().getByText('Projektfotos').click();
  await library().getByRole('button', { name: 'Norwegen 2026', exact: true }).first().click();
  await tiles().first().locator('img').waitFor();
  // The tile's title is the file name, which leads to the photo's row and finds the same photo
  // again in another view.
  const name = await tiles().first().locator('button.tile').getAttribute('title');
  // Several photos may have the same name, and get returns a single row, so the order by id makes
  // the choice definite.
  const image = shop.database.get<{ id: number }>('select id from photos where imageName = ? order by id', name)!;
  await side().getByText('Aufnahmedatum').click();
  await showDay('19. August 2026');
  await library().locator(`button.tile[title="${name}"]`).first().dblclick();
  // The view is named after its photo. Deleting the photo makes this locator disappear even though
  // the view stays open with the next one.
  const large = program.page.getByRole('dialog', { name: name!, exact: true });
  await large.getByRole('button', { name: 'Löschen' }).click();
  await press('Löschen');
  // The 5 duplicates and this photo are gone: from 100 photos, 94 would be left.
  await expect.poll(count).toBe(before - 6);
  // After a photo is deleted, the next one appears, until the customer closes the view.
  await large.waitFor({ state: 'detached' });
  await program.page.locator('.large-photo img').waitFor();
  await program.page.keyboard.press('Escape');
  await program.page.locator('.large-photo').waitFor({ state: 'detached' });
  // The row must still exist, because the project from which the photo was picked shows it.
  expect(shop.database.get('select id from photos where id = ?', image.id)).toBeDefined();

  // Other photos are added to an existing book.
  await side().getByText('Importdatum').click();
  await tick(0);
  await bar().getByRole('button', { name: 'Jetzt gestalten' }).click();
  await library().locator('app-own-projects').getByText('Norwegen 2026', { exact: true }).click();
  await program.page.getByText('1 Foto zu „Norwegen 2026“ hinzugefügt').waitFor();
});

test('says when an album or an invitation is gone, and keeps the uploaded photos', async () => {
  program = await startProgram({ shop: { demo: true } });
  const { page, shop } = program;
  // A condition for the where clause, shared by the update and the query below, so that both
  // concern the same invitation.
  const city = "sharedId = (select id from photoAlbums where albumName = 'Stadt bei Nacht')";
  // Gives the invitation to another address, while the mail that Clara received stays as it was.
  // Her link is now outdated.
  shop.database.run(`update invitations set email = 'clara@example.org' where ${city}`);
  const { referenceCode } = shop.database.get<{ referenceCode: string }>(`select * from invitations where ${city}`)!;
  await signInAs(program);
  const withdrawn = "select link from mails where recipient = 'clara@example.com' order by id desc limit 1";
  await program.go(shop.database.get<{ link: string }>(withdrawn)!.link);
  await press('Annehmen');
  await page.getByText('Diese Einladung gilt nicht mehr.').waitFor();

  // The link also works for customers who were invited by another address. They can leave the album again.
  await program.go(`/app/fotos?invitation=${referenceCode}`);
  await press('Annehmen');
  await tiles().first().waitFor();
  await library().getByRole('button', { name: 'Geteiltes Album verlassen' }).click();
  await press('Verlassen');
  await side().getByText('Stadt bei Nacht').waitFor({ state: 'detached' });

  await side().getByText('Chorfest').click();
  // The album is already open, so its button is still there when the invitation vanishes. The
  // click then has to remove the album from the side.
  shop.database.run(
    "delete from invitations where sharedId in (select id from photoAlbums where albumName = 'Chorfest')",
  );
  await library().getByRole('button', { name: 'Annehmen' }).click();
  await side().getByText('Chorfest').waitFor({ state: 'detached' });

  // A photo that is deleted while others are uploaded doesn't keep them out of their album.
  await side().getByText('Für den Kalender').click();
  const before = stored('Für den Kalender').length;
  await page.route(
    '**/album/addphotos',
    (route) => {
      // Runs between the upload and the request that puts the photos into the album. The highest
      // id is the photo stored last, so one of those just uploaded is lost.
      shop.database.run('update photos set isDeleted = 1 where id = (select max(id) from photos)');
      return route.continue();
    },
    { times: 1 },
  );
  await library().locator('header input[type=file]').setInputFiles(files.slice(1, 4));
  // Three files were uploaded and one of them was deleted on the way, which leaves 2 more in the
  // album.
  await expect.poll(() => stored('Für den Kalender').length).toBe(before + 2);

  // If the album is deleted during an upload, the photos stay in the account and can be added to another album.
  await side().getByText('Norwegen 2026').click();
  await tiles().first().waitFor();
  // Must come after the album's photos have appeared. Otherwise the page would find out about the
  // deletion before the upload starts.
  shop.database.run("delete from photoAlbums where albumName = 'Norwegen 2026'");
  await library().locator('header input[type=file]').setInputFiles(files[0]!);
  // The same message as after an upload without an album: the photo has reached the account,
  // although its album is gone.
  await dialog().getByText('1 Foto ist jetzt').waitFor();
  await dialog().getByLabel('Schließen').click();
  await library().getByText('Dieses Album gibt es nicht mehr.').waitFor();
  await library().getByRole('button', { name: 'Alben', exact: true }).click();
  await library().getByText('Für den Kalender').first().waitFor();
});

test('uploads photos in a phone-sized window without an account', async () => {
  // No demo customer is requested here, and nobody signs in, so the library starts empty and shows
  // the upload area.
  program = await startProgram({ size: { width: 390, height: 844 } });
  await program.go('/app/fotos');
  await program.page.locator('.modal.show [aria-label="Schließen"]').click();
  await library().locator('app-upload-start input[type=file]').setInputFiles(files.slice(0, 3));
  await dialog().getByText('3 Fotos sind jetzt').waitFor();
  await press('Fotos ansehen');
  await tiles().nth(2).locator('img').waitFor();
  await tick(1);
  await bar().getByText('1 markiert').waitFor();
});
