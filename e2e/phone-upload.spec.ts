import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { findChromium } from '../host/chromium/find-chromium.mjs';
import { demoPhoto } from './demo-photos';
import { patienceMs, type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

/** Photos as phones store them: one is sideways, and one has a format that browsers can't show. */
const photos = [demoPhoto('Ausrichtung_6.jpg'), join(import.meta.dirname, 'files/IMG_2193.heic')];

/** The demo customer's book about Norway, with 31 photos. */
const book = '80b99ceb-9235-475d-a14a-543328fd5a14';

let program: Program;
let phones: Browser;
beforeAll(async () => void (phones = await chromium.launch({ executablePath: findChromium() })));
afterAll(() => phones.close());
afterEach(() => program.close());

/** Opens an address in a separate browser, in which nobody is signed in. */
async function openOnPhone(address: string): Promise<Page> {
  const phone = await phones.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true });
  phone.setDefaultTimeout(patienceMs);
  const page = await phone.newPage();
  await page.goto(address);
  return page;
}

test('a phone uploads photos with the code of the photo picker, which ticks them', async () => {
  program = await startProgram({ shop: { demo: true } });
  await signInAs(program);
  await program.go(`/pro/PB-A4L-HC/${book}`);
  const { page } = program;
  await page.getByRole('button', { name: 'Meine Fotos' }).click();
  const picker = page.locator('app-photo-picker');
  await picker.getByRole('button', { name: 'Fotos hochladen' }).click();
  await picker.getByRole('button', { name: 'Vom Smartphone' }).click();
  const code = picker.locator('a', { has: page.locator('img[src^="data:image/png"]') });

  const phone = await openOnPhone((await code.getAttribute('href'))!);
  // Meanwhile, the customer looks at other photos.
  await picker.getByRole('button', { name: 'Importdatum' }).click();
  await phone.getByText('Fotos auswählen').waitFor();
  expect(phone.url()).not.toContain('id=');
  // Phones often reload pages that were in the background.
  await phone.reload();
  const send = (photo: string) => phone.locator('input[type=file]:enabled').setInputFiles(photo);
  await send(photos[0]!);
  await picker.getByText('Weiter (32)').waitFor();
  // The customer doesn't wait until the computer shows the second photo.
  await send(photos[1]!);
  const isStored = () => program.shop.database.get("select 1 from photos where imageName = 'IMG_2193.heic'");
  await expect.poll(isStored, { timeout: patienceMs }).toBeTruthy();
  await picker.getByText('Weiter (32)').click();
  await page.locator('app-photos-panel').getByText('33 Fotos').waitFor();
  const stored = 'select imageName, width, height, taken from photos order by id desc limit 2';
  expect(program.shop.database.all(stored)).toEqual(
    expect.arrayContaining([
      { imageName: 'Ausrichtung_6.jpg', width: 1600, height: 1200, taken: '2026-08-21 09:05:00' },
      { imageName: 'IMG_2193.heic', width: 3200, height: 2400, taken: '2026-08-22 12:25:08' },
    ]),
  );
});

test('says that a code has expired, and takes no photos', async () => {
  program = await startProgram();
  const phone = await openOnPhone(`${program.shop.url}/site/fotos-hochladen?id=old`);
  await phone.getByText('Dieser Link ist abgelaufen').waitFor();
  expect(await phone.locator('input[type=file]').isDisabled()).toBe(true);
});
