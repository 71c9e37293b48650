/*
 * Takes a customer's account through registration, sign-in, password reset and lost sessions in
 * the real page. All tests share one program and must run in order: the first ends signed out, the
 * second sets a password and signs in, and the later ones rely on both. Small helpers click and
 * type in the open dialog, while cart requests go straight to the shop with the token that the
 * page keeps in localStorage. The size of the cart thereby shows whether a session still belongs
 * to the same customer.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ask } from '#local-shop/testing';
import { type Program, startProgram } from './harness';
import { mailedLink, newestMail } from './mails';

let program: Program;
beforeAll(async () => {
  program = await startProgram({ shop: { demo: true } });
});
afterAll(() => program.close());

const dialog = () => program.page.getByRole('dialog');
/**
 * Searches only inside the dialog, because names such as "Anmelden" belong both to a button of the
 * page and to one in the dialog.
 */
const press = (name: string) => dialog().getByRole('button', { name, exact: true }).click();
const type = (label: string, text: string) => dialog().getByLabel(label, { exact: true }).fill(text);
const openSignIn = () => program.page.getByRole('button', { name: 'Anmelden', exact: true }).click();

async function beGuest(): Promise<void> {
  await openSignIn();
  await press('Als Gast fortfahren');
  // Callers use the guest's session right after this, so the dialog has to be gone first.
  await dialog().waitFor({ state: 'detached' });
}

async function signOut(): Promise<void> {
  await program.page.getByRole('button', { name: 'Konto', exact: true }).click();
  await program.page.getByRole('button', { name: 'Abmelden' }).click();
}

/** Sends a request to the shop as the signed-in customer. */
async function askAsUser(path: string, data = {}) {
  // Reads the token anew for each request, since every sign-in and sign-out may change it. Without
  // stored user info, the fallback '{}' leaves auth undefined.
  const userInfo = await program.page.evaluate(() => localStorage.getItem('userInfo'));
  return ask(program.shop, path, data, (JSON.parse(userInfo ?? '{}') as { auth: string }).auth);
}
const fillCart = () => askAsUser('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } });
const cartItems = async () => ((await askAsUser('cart/itemcount')).data as { items: number }).items;

/** Simulates a browser that passes an email link on to the running program. */
const openLinkInProgram = async (to: string) =>
  program.host.secondStart([`vlkde:/${(await mailedLink(program, to)).split('/site')[1]}`]);

test('a guest registers, confirms the e-mail address, signs in with a mailed code and stays signed in', async () => {
  const email = 'neu@mail.test';
  await beGuest();
  await fillCart();

  await openSignIn();
  await type('E-Mail-Adresse', email);
  await dialog().getByText('Kostenloses Konto anlegen').waitFor();
  // This attempt has both a short password and no consent to the terms. The test waits for the
  // message about the terms, then corrects both.
  await type('Passwort', 'zukurz');
  await press('Jetzt registrieren');
  await dialog().getByText('Bitte stimmen Sie den AGB zu').waitFor();
  await type('Passwort', 'Sommer2026');
  await dialog().getByLabel('Mit Klick auf').check();
  await press('Jetzt registrieren');
  await program.page.getByText('Wir haben Ihnen eine E-Mail gesendet.').waitFor();
  // The dialog now offers to add the first photos.
  await dialog().getByText('Von diesem Computer').waitFor();
  await press('Schließen');
  // The guest put this item in the cart before registering, so a count of 1 means that the new
  // account took over the guest's cart.
  expect(await cartItems()).toBe(1);

  await program.page.goto(await mailedLink(program, email));
  await dialog().getByText('Ihre E-Mail-Adresse ist bestätigt.').waitFor();
  await press('OK');
  await signOut();

  await beGuest();
  await fillCart();
  await openSignIn();
  // The capitals differ from the registered address on purpose. The code must still arrive in the
  // mailbox of the lower-case address, where it is looked up below.
  await type('E-Mail-Adresse', 'Neu@Mail.test');
  await press('Anfordern');
  await dialog().getByText('Code per E-Mail geschickt').waitFor();
  // A wrong code has to leave the dialog open, so that the right one can be typed into the same
  // field.
  await type('Einmal-Code', '12');
  await press('Anmelden');
  await dialog().getByText('stimmt nicht').waitFor();
  await type('Einmal-Code', /\d{6}/.exec(await newestMail(program, email))![0]);
  await press('Anmelden');
  await dialog().waitFor({ state: 'detached' });
  // One item was kept in the account and one comes from the new guest's cart: 1 + 1 = 2.
  expect(await cartItems()).toBe(2);

  await program.restart();
  await program.page.getByRole('button', { name: 'Konto', exact: true }).waitFor();
  expect(await cartItems()).toBe(2);

  // A second tab of the same browser context shares localStorage. Signing out there must also sign
  // out the first tab, which isn't touched. It also leaves the program signed out, as the next
  // test needs it.
  const second = await program.page.context().newPage();
  await second.goto(program.page.url());
  await second.getByRole('button', { name: 'Konto', exact: true }).click();
  await second.getByRole('button', { name: 'Abmelden' }).click();
  await program.page.getByRole('button', { name: 'Anmelden', exact: true }).waitFor();
  await second.close();
});

test('a customer replaces a forgotten password with the mailed link', async () => {
  await openSignIn();
  await type('E-Mail-Adresse', 'clara@example.com');
  await press('Passwort vergessen?');
  await press('Link senden');
  await dialog().getByText('Wir haben Ihnen den Link geschickt.').waitFor();
  // The link opens a new dialog above the one that sent it.
  await openLinkInProgram('clara@example.com');
  await type('Neues Passwort', 'Winter2027');
  // The repeated password differs in its last digit, so the first attempt to save has to be
  // refused.
  await type('Passwort wiederholen', 'Winter2028');
  await press('Passwort speichern');
  await dialog().getByText('stimmen nicht überein').waitFor();
  await type('Passwort wiederholen', 'Winter2027');
  await press('Passwort speichern');
  await press('OK');
  await type('E-Mail-Adresse', 'clara@example.com');
  await type('Passwort', 'Winter2027');
  await press('Anmelden');
  await program.page.getByRole('button', { name: 'Konto', exact: true }).waitFor();
  await dialog().waitFor({ state: 'detached' });
});

test('ends a session after a year without activity, and continues it with the password', async () => {
  const { page } = program;
  await page.evaluate(() => {
    // Months count from zero, so this is 1 February 2020, more than a year ago. The pointer event
    // then acts as the customer's first move after the long pause.
    localStorage.setItem('ng2Idle.lastactivity.doneat', String(new Date(2020, 1)));
    dispatchEvent(new Event('pointerdown'));
  });
  await press('Angemeldet bleiben');
  await type('Passwort eingeben', 'Winter2027');
  await press('Anmelden');
  await dialog().waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Konto', exact: true }).waitFor();
});

test('asks for the password when the shop has lost the session, at the next start and on the next page', async () => {
  // The second round needs the session that the first one got back with the password, so the
  // rounds can't run at the same time.
  for (const comeBack of [() => program.restart(), () => program.go('/app/warenkorb')]) {
    // Only the shop forgets the session. The page still holds its token and has to notice that it
    // no longer works.
    program.shop.database.run('delete from sessions');
    await comeBack();
    await press('Angemeldet bleiben');
    await type('Passwort eingeben', 'Winter2027');
    await press('Anmelden');
    await dialog().waitFor({ state: 'detached' });
    expect(await cartItems()).toBeGreaterThan(0);
  }
  await program.page.getByRole('heading', { name: 'Warenkorb' }).waitFor();
});

test('closes all dialogs when the customer leaves after the end of the session', async () => {
  const { page } = program;
  await program.go('/app/konto');
  // Opens a dialog before the session ends, so that the question about the session appears while
  // another dialog is open.
  await page.getByRole('button', { name: 'Ändern', exact: true }).first().click();
  await dialog().getByLabel('Aktuelles Passwort').waitFor();
  await page.evaluate(() => {
    localStorage.setItem('ng2Idle.lastactivity.doneat', String(new Date(2020, 1)));
    dispatchEvent(new Event('pointerdown'));
  });
  await press('Abmelden');
  await page.getByRole('button', { name: 'Anmelden', exact: true }).waitFor();
  // Polls because count() doesn't wait. Zero means that the password dialog below has closed too.
  await expect.poll(() => dialog().count()).toBe(0);
});
