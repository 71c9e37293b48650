/*
 * Follows one customer through the account page: saved addresses, account data, password,
 * newsletter and finally deletion. All tests share one program and one signed-in account, and they
 * build on each other, so their order matters. The new e-mail address from the second test and the
 * new password from the third are needed by those after them. Most steps wait for a visible text,
 * which serves as the assertion, because a missing text runs into a timeout.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { mailedLink } from './mails';
import { signInAs } from './sign-in';

let program: Program;
let token: string;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
  token = await signInAs(program, 'felix@example.com');
  await program.go('/app/konto');
});
afterAll(() => program.close());

/**
 * A confirmation can open above the form, so the last dialog is the one in front.
 */
const dialog = () => program.page.getByRole('dialog').last();
/**
 * The exact name keeps "Löschen" from also matching "Konto löschen".
 */
const press = (name: string) => dialog().getByRole('button', { name, exact: true }).click();
const type = (label: string, text: string) => dialog().getByRole('textbox', { name: label, exact: true }).fill(text);
const section = (name: string) =>
  program.page.locator('app-settings-section', { has: program.page.getByRole('heading', { name }) });
const change = (name: string) => section(name).getByRole('button').last().click();

test('offers a saved address in the cart', async () => {
  const { page } = program;
  await change('Gespeicherte Adressen');
  const fields = { Vorname: 'Felix', Nachname: 'Brandt', Straße: 'Am Hafen', 'Nr.': '7', PLZ: '24103', Ort: 'Kiel' };
  for (const [label, text] of Object.entries(fields)) await dialog().getByLabel(`${label} *`).fill(text);
  await dialog().getByRole('button', { name: 'Speichern' }).click();
  await section('Gespeicherte Adressen').getByText('Am Hafen 7').waitFor();
  // The cart is filled by a direct request with the customer's token, since only the address step
  // is under test here.
  await ask(program.shop, 'cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } }, token);
  await program.go('/app/warenkorb');
  await page.getByRole('button', { name: 'Zu den Adressen' }).first().click();
  await page.getByText('Am Hafen 7').first().waitFor();
  // The next test begins on the account page, so this one has to return to it.
  await program.go('/app/konto');
});

test('a customer changes the name, birthday and e-mail address of the account', async () => {
  const { page } = program;
  await change('Kontodaten');
  await type('Vorname', 'Felix 2');
  // Two fields are wrong at once: 31 February doesn't exist, and the e-mail address belongs to
  // another account. The date is reported first, and the address only after the date has been
  // corrected.
  await type('Geburtsdatum', '31/02/1990');
  await type('E-Mail-Adresse', 'clara@example.com');
  await press('Speichern');
  await dialog().getByText('Bitte ein Datum bis heute').waitFor();
  await type('Geburtsdatum', '17/05/1990');
  await press('Speichern');
  await dialog().getByText('gibt es schon ein Konto').waitFor();
  await type('E-Mail-Adresse', 'felix@neu.test');
  await press('Speichern');
  await dialog().getByText('Änderungen speichern?').waitFor();
  await press('Speichern');
  await section('Kontodaten').getByText('17.05.1990').waitFor();
  await section('Kontodaten').getByText('Link in der E-Mail an felix@neu.test').waitFor();
  // The old address stays in place until the link from the mail is opened.
  await section('Kontodaten').getByText('felix@example.com').waitFor();
  // Reloading shows that the pending change isn't just kept in the open page.
  await page.reload();
  await section('Kontodaten').getByText('sobald Sie den Link öffnen').waitFor();

  await page.goto(await mailedLink(program, 'felix@neu.test'));
  await dialog().getByText('Ihre E-Mail-Adresse ist bestätigt.').waitFor();
  await press('OK');
  await program.go('/app/konto');
  await section('Kontodaten').getByText('felix@neu.test').waitFor();
  // The confirmed address also has to reach the saved postal addresses, not only the account data.
  await section('Gespeicherte Adressen').getByText('felix@neu.test').first().waitFor();
  expect(await section('Kontodaten').locator('dd').first().textContent()).toBe('Felix Brandt');
  // Opening the link a second time must report that it has expired, and then lead back to the
  // account page.
  await page.goto(await mailedLink(program, 'felix@neu.test'));
  await dialog().getByText('Dieser Link ist abgelaufen').waitFor();
  await press('OK');
  await page.waitForURL(/#\/app\/konto$/);
});

test('changes the password only when the current one is right', async () => {
  await change('Passwort');
  // The wrong password is refused only after the confirmation. The form keeps its other entries,
  // so only this field is filled in again.
  await type('Aktuelles Passwort', 'Falsch123');
  await type('Neues Passwort', 'Kalender2');
  await type('Neues Passwort wiederholen', 'Kalender2');
  await press('Speichern');
  await press('Ändern');
  await dialog().getByText('Das aktuelle Passwort stimmt nicht.').waitFor();
  await type('Aktuelles Passwort', 'Fotobuch1');
  await press('Speichern');
  await press('Ändern');
  await dialog().getByText('Ihr neues Passwort ist gespeichert.').waitFor();
  await press('OK');
  await section('Passwort').getByText('Gespeichert').waitFor();
});

test('starts the newsletter after a confirmation by mail, and asks for a reason when it ends', async () => {
  const { page } = program;
  await change('Newsletter');
  await section('Newsletter').getByText('Bitte bestätigen Sie den Link').waitFor();
  await section('Newsletter').getByRole('button', { name: 'Anmeldung bestätigen' }).waitFor();
  // The link is fetched by the test and not opened in the browser, so the page learns of the
  // confirmation only by reloading.
  await fetch(await mailedLink(program, 'felix@neu.test'));
  await page.reload();
  await section('Newsletter').getByText('Newsletter seit:').waitFor();
  await change('Newsletter');
  // For a subscriber the same button leads away from the account page, so the section has to
  // disappear first.
  await section('Newsletter').waitFor({ state: 'detached' });
  // The first click is made without a reason and must be refused. The second one, with a reason
  // selected, ends the subscription.
  await page.getByRole('button', { name: 'Abbestellen' }).click();
  await page.getByText('Bitte einen Grund angeben').waitFor();
  await page.getByLabel('Grund auswählen').selectOption({ label: 'Zu viele E-Mails' });
  await page.getByRole('button', { name: 'Abbestellen' }).click();
  await page.getByText('Sie erhalten unseren Newsletter nicht mehr.').waitFor();
  await section('Newsletter').getByRole('button', { name: 'Abonnieren' }).waitFor();
});

test('a deleted account can no longer sign in', async () => {
  const { page } = program;
  await change('Konto löschen');
  // This is the password from before the change, so its refusal also proves that the old one no
  // longer works. It's refused before any confirmation appears.
  await type('Aktuelles Passwort', 'Fotobuch1');
  await press('Konto löschen');
  await dialog().getByText('stimmt nicht').waitFor();
  await type('Aktuelles Passwort', 'Kalender2');
  await press('Konto löschen');
  await press('Löschen');
  await dialog().getByText('Ihr Konto und alle Daten wurden gelöscht.').waitFor();
  await press('OK');
  await page.getByRole('button', { name: 'Anmelden', exact: true }).click();
  await dialog().getByLabel('E-Mail-Adresse').fill('felix@neu.test');
  // Being offered a new account for this address shows that the shop no longer knows it.
  await dialog().getByText('Kostenloses Konto anlegen').waitFor();
});
