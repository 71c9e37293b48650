/*
 * Orders and pays in many ways, mostly with disturbances, and then compares the order with the
 * payments in the shop's database. One program serves most tests; the later ones that need a fresh
 * start close it and put another in its place. The shop reads its clock and its planned errors
 * from variables of this file, so a test can change both while the program runs. In the payment
 * tests, a new guest with a filled cart is prepared through the shop's interface, and the table of
 * cases supplies just the steps between the cart and the thank-you page.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import type { Order } from '#local-shop/orders/tables';
import { ask, guestOf } from '#local-shop/testing';
import type { Trouble } from '#local-shop/trouble';
import { agreeToTerms, orderCart, payByCard, pressIfShown } from './checkout';
import { type Program, startProgram } from './harness';
import { signInAs } from './sign-in';

let program: Program;
/** Errors for the next request to a path. */
let trouble: Partial<Record<string, Trouble>> = {};
/** How far the shop's clock is ahead. */
let aheadMs = 0;

async function start(): Promise<void> {
  program = await startProgram({
    shop: {
      demo: true,
      // Computed anew at each call, so raising aheadMs takes effect without a restart.
      now: () => new Date(Date.now() + aheadMs),
      trouble(path) {
        const next = trouble[path];
        // Each error is used up by one request. The next request to the same path gets a normal
        // reply, which lets a retry succeed.
        delete trouble[path];
        return next;
      },
    },
  });
  await program.page.locator('main h1').first().waitFor();
}
beforeAll(start);
afterAll(() => program.close());
// Errors that a test planned but didn't use up would otherwise hit the next one. The clock isn't
// set back, so its lead stays for the tests that follow.
beforeEach(() => {
  trouble = {};
});

/**
 * The exact name matters, because "Weiter" would otherwise also match "weiter bestellen".
 */
const button = (name: string) => program.page.getByRole('button', { name, exact: true });
/**
 * Waits for the thank-you page and returns the order number on it, so a payment that doesn't get
 * there makes the test fail here.
 */
const thanks = () => program.page.locator('app-order-message .num').textContent();

const atBank = (answer: string) => program.page.locator(`button[name=${answer}]`).click();

describe('payment', () => {
  // Kept as text, because it goes into the page's address as well as into the queries.
  let userId: string;

  /** Creates a new guest with a gift in the cart. */
  beforeEach(async () => {
    const { shop, page } = program;
    const auth = await guestOf(shop);
    const items = [{ productCode: 'GB-21', albumCode: 'GB-21', quantity: 1, projectPrice: 0 }];
    await ask(shop, 'cart/add', { cartData: { items } }, auth);
    // Serves for delivery and billing alike, so the checkout can go on without showing an address
    // form.
    const address = {
      FirstName: 'Gerd',
      LastName: 'Gast',
      gender: 'Male',
      Address1: 'Hafenweg',
      Address2: '3',
      Zip: '48155',
      City: 'Münster',
      Country: 'DE',
      Email: 'gerd@gast.test',
      Phone: '+49-2514711',
      IsDefaultShipping: '1',
      IsDefaultBilling: '1',
    };
    await ask(shop, 'user/setaddress', { address: [address], from: 'cart' }, auth);
    // The guest was created last, so the highest userId in the cart lines is theirs.
    userId = String(shop.database.get<{ userId: number }>('select max(userId) userId from cartLines')!.userId);
    // Stores the session in the host as well, because the host passes its session to every page that loads.
    await page.evaluate(
      async (userInfo) => {
        // Removes what the previous guest has left behind, such as a session or a coupon code.
        localStorage.clear();
        localStorage.setItem('isUserTypeGuest', 'true');
        // The open page may still store its session in the host, too.
        localStorage.setItem('userInfo', userInfo);
        await window.desktopBridge!.saveUserInfo(JSON.stringify({ userInfo, lastActivity: null }));
      },
      JSON.stringify({ auth, userType: 'Guest', SSO_ID: '' }),
    );
    // The number in the query makes the address differ for each guest, which forces the page to
    // load. A change after the # alone would keep the old page running with its old session.
    await page.goto(`${new URL(page.url()).origin}/?${userId}#/app/warenkorb`);
  });

  // Each entry has a title and the steps that lead from the cart to the thank-you page. The checks
  // at the end are the same for all of them.
  test.each<[string, () => Promise<void>]>([
    [
      'refused, then another card',
      async () => {
        await orderCart(program.page);
        await payByCard(program.page, 'refused');
        await program.page.getByText('Der Sicherheitscode stimmt nicht.').waitFor();
        // The form stays open after a refusal, so the second card is entered without ordering
        // again.
        await payByCard(program.page);
      },
    ],
    [
      'the bank asks for a confirmation',
      async () => {
        await orderCart(program.page);
        await payByCard(program.page, 'challenge');
        await button('Bestätigen').click();
      },
    ],
    [
      'another window has changed the order',
      async () => {
        await orderCart(program.page);
        // The form must be open before the amount changes, so that the page and the shop disagree
        // about it when the card is sent.
        await program.page.locator('.payment-form').waitFor();
        program.shop.database.run('update orders set toPay = 1 where userId = ?', userId);
        await payByCard(program.page);
        await program.page.getByText('geändert').waitFor();
        await program.page.locator('ngb-modal-window .btn-icon').click();
        await program.page.locator('.payment-form').waitFor({ state: 'detached' });
        // Ordering again picks up the shop's current state. The check at the end still allows just
        // one order for this guest.
        await button('Zahlungspflichtig bestellen').click();
        await payByCard(program.page);
      },
    ],
    [
      'cancelled at the bank, then paid there',
      async () => {
        await orderCart(program.page);
        await payByCard(program.page, 'redirect');
        await atBank('cancelled');
        // Cancelling at the bank leads back to the cart, so all steps are done again.
        await orderCart(program.page);
        await payByCard(program.page, 'redirect');
        await atBank('authorised');
      },
    ],
    [
      'by express and with a coupon, which a cancelled payment keeps',
      async () => {
        const { page } = program;
        // Locators search again at each use, so these two still work after the detour to the bank.
        const [express, isReduced] = [page.locator('#MAIL-EXPRESS_radio'), page.getByText('sind abgezogen')];
        await page.locator('.qty input').fill('2');
        await button('Zu den Adressen').click();
        await page.locator('label[for=MAIL-EXPRESS_radio]').click();
        await button('Weiter').click();
        await page.getByLabel('Gutscheincode').fill('DANKE5');
        await button('Einlösen').click();
        await isReduced.waitFor();
        // Without a way to send the parcel, the browser's Forward button doesn't lead to the payment.
        await page.goBack();
        // Chooses to collect the order but no shop, which leaves the delivery incomplete.
        await page.locator('label[for=PICKUP_radio]').click();
        await page.goForward();
        await button('Weiter').waitFor();
        await page.locator('label[for=MAIL-EXPRESS_radio]').click();
        await button('Weiter').click();
        await agreeToTerms(page);
        await button('Zahlungspflichtig bestellen').click();
        await payByCard(page, 'redirect');
        await atBank('cancelled');
        await button('Zu den Adressen').click();
        // The kind of delivery has to survive the cancelled payment, and so does the coupon that
        // is checked on the next page.
        expect(await express.isChecked()).toBe(true);
        await button('Weiter').click();
        await isReduced.waitFor();
        await agreeToTerms(page);
        await button('Zahlungspflichtig bestellen').click();
        await payByCard(page);
      },
    ],
    [
      'an older bank that needs a form',
      async () => {
        await orderCart(program.page);
        // The customer is again sent to the bank's page, but by submitting a form instead of
        // following an address.
        await payByCard(program.page, 'form');
        await atBank('authorised');
      },
    ],
    [
      'everything is clicked twice',
      async () => {
        // The second argument is an optional step before the order is sent. It is left out here to
        // pass the options for the clicks.
        await orderCart(program.page, undefined, { clickCount: 2 });
        await payByCard(program.page, 'late', { clickCount: 2 });
      },
    ],
    [
      'the replies to order and payment are lost',
      async () => {
        // Each of the three replies gets lost once. The program has to ask again or find out what
        // happened, without ordering or paying a second time.
        trouble = { 'cart/submitorder': 'lost', 'adyen/payments': 'lost', 'cart/paymentstatus': 'lost' };
        await orderCart(program.page);
        await payByCard(program.page);
      },
    ],
    [
      'two windows are at the bank at the same time',
      async () => {
        // Pages of one context share their storage, so the second window has the same guest and
        // the same cart.
        const other = await program.page.context().newPage();
        await other.goto(program.page.url());
        // Brings both windows to the bank before either of them pays. Both payments are therefore
        // open when the first one is authorised.
        for (const page of [other, program.page]) {
          await orderCart(page);
          await payByCard(page, 'redirect');
        }
        await other.locator('button[name=authorised]').click();
        await other.locator('app-order-message').waitFor();
        await other.close();
        // The order is already paid by now. This second approval must not add to the amount taken,
        // which the final sum would show.
        await atBank('authorised');
      },
    ],
    [
      'the reply about the bank is lost',
      async () => {
        await orderCart(program.page);
        await payByCard(program.page, 'redirect');
        // Planned only now, so that it hits the request made after the return from the bank.
        trouble = { 'adyen/paymentdetails': 'lost' };
        await atBank('authorised');
      },
    ],
    [
      'the shop doesn’t say how the payment ended',
      async () => {
        const { page } = program;
        await orderCart(program.page);
        await payByCard(program.page, 'redirect');
        // Answers in the shop's place, so the shop doesn't receive this request. The thank-you
        // page must appear all the same.
        await page.route('**/adyen/paymentdetails', (route) => route.fulfill({ json: { success: false } }));
        await atBank('authorised');
        await thanks();
        // The page is shared with the following tests, so the replaced reply has to be removed
        // again.
        await page.unroute('**/adyen/paymentdetails');
      },
    ],
    [
      'the shop doesn’t say at first which payments it takes',
      async () => {
        const { page } = program;
        await page.route('**/setting/oem', (route) => route.fulfill({ status: 404 }));
        // This step runs on the payment page before the order is sent, while the shop's settings
        // are still missing.
        await orderCart(program.page, async () => {
          await page.locator('app-payment-area').getByText('Wir erreichen den Shop gerade nicht').waitFor();
          expect(await button('Zahlungspflichtig bestellen').isDisabled()).toBe(true);
          await page.unroute('**/setting/oem');
          // The kinds of payment must appear by themselves, without a reload.
          await page.getByText('Karte, Wallet & mehr').waitFor();
        });
        await payByCard(program.page);
      },
    ],
    [
      'a reload with an open order',
      async () => {
        await orderCart(program.page);
        await program.page.locator('.payment-form').waitFor();
        await program.page.reload();
        // The reload closes the payment form and leaves an order that isn't paid. Ordering again
        // must not create a second one.
        await orderCart(program.page);
        await payByCard(program.page);
      },
    ],
    [
      'a step back and forth, and Back during the payment',
      async () => {
        const { page } = program;
        await orderCart(page, async () => {
          await page.evaluate(() => history.back());
          await page.locator('app-address-card').first().waitFor();
          await button('Weiter').click();
          // The consent given before going back has to be remembered.
          expect(await page.getByLabel('Ich akzeptiere die').isChecked()).toBe(true);
        });
        // Starts listening before the payment is sent. If it came later, the request could already
        // be over, and the wait would never end.
        const asked = page.waitForRequest('**/adyen/payments');
        await payByCard(page, 'late');
        await asked;
        // The request is on its way at this point, so leaving the page can't stop the payment any
        // more.
        await page.evaluate(() => history.back());
      },
    ],
    [
      'a reload during the payment',
      async () => {
        await orderCart(program.page);
        const asked = program.page.waitForRequest('**/adyen/payments');
        await payByCard(program.page, 'late');
        await asked;
        // Waits until the shop has booked the money, so that the reload hits the moment when the
        // shop knows of the payment and the page may not.
        await expect
          .poll(() => program.shop.database.get("select 1 from orders where status = 'paid' and userId = ?", userId))
          .toBeTruthy();
        await program.page.reload();
      },
    ],
    [
      'the program ends during the payment and starts with another page',
      async () => {
        await orderCart(program.page);
        const asked = program.page.waitForRequest('**/adyen/payments');
        await payByCard(program.page, 'late');
        await asked;
        // The payment has been sent, but its result may not have arrived. After the restart, the
        // program must find out by itself and show the thank-you page.
        await program.restart();
      },
    ],
    [
      'the connection breaks right after the payment, and the cart is opened later',
      async () => {
        const { page } = program;
        await orderCart(page);
        await page.locator('.payment-form').waitFor();
        await page.route('**/service/app/**', async (route) => {
          // The payment does reach the shop, but its reply is thrown away. All other requests fail
          // before they get there.
          if (route.request().url().endsWith('adyen/payments')) await route.fetch();
          await route.abort();
        });
        await payByCard(page);
        await page.getByText('Wir erreichen den Shop gerade nicht').waitFor();
        await page.locator('ngb-modal-window .btn-icon').click();
        await page.getByText('Wir wissen noch nicht').waitFor();
        await page.unroute('**/service/app/**');
        // The connection works again, and the page loads anew. It has to resolve the open question
        // about the payment and thank the customer.
        await page.reload();
      },
    ],
    [
      'declined at the bank, then paid',
      async () => {
        await orderCart(program.page);
        await payByCard(program.page, 'challenge');
        await button('Ablehnen').click();
        await payByCard(program.page);
      },
    ],
    [
      'the coupon of the account has expired',
      async () => {
        const { page } = program;
        await page.route('**/user/getprofiledetails', async (route) => {
          const reply = (await (await route.fetch()).json()) as { data: object };
          // Keeps the shop's real reply and replaces two of its fields. The later entries win over
          // those spread before them.
          await route.fulfill({
            json: { ...reply, data: { ...reply.data, migrated: 'Yes', applyCoupon: 'SOMMER26' } },
          });
        });
        // The profile has been loaded already, so the page must ask for it once more to receive
        // the changed reply.
        await page.reload();
        await orderCart(program.page, () => page.getByText('Dieser Gutschein galt bis').waitFor());
        await page.unroute('**/user/getprofiledetails');
        await payByCard(program.page);
      },
    ],
    [
      'a coupon pays for everything',
      async () => {
        const { page } = program;
        // No card is needed in this case. The amount to pay and the sum of the payments are both
        // 0, so the shared checks still hold.
        await button('Zu den Adressen').click();
        await button('Weiter').click();
        await page.getByLabel('Gutscheincode').fill('TESTDRUCK');
        await button('Einlösen').click();
        await page.getByText('Diese Bestellung ist kostenlos.').waitFor();
        await agreeToTerms(page);
        await button('Zahlungspflichtig bestellen').click();
      },
    ],
    [
      'a coupon from a link, and a change of the cart after it',
      async () => {
        const { page } = program;
        const isFree = page.getByText('Diese Bestellung ist kostenlos.');
        await program.go('/app/fotobuecher?couponcode=TESTDRUCK');
        // Waits until the page has started with the link, so that the code is noticed before the
        // next change of address.
        await button('Fotobuch gestalten').first().waitFor();
        await program.go('/app/warenkorb');
        await button('Zu den Adressen').click();
        await button('Weiter').click();
        await isFree.waitFor();
        await page.locator('.steps button').first().click();
        // Two pieces cost more than one, so the coupon has to be worked out anew to cover the
        // whole amount.
        await page.locator('.qty input').fill('2');
        await button('Zu den Adressen').click();
        await button('Weiter').click();
        await isFree.waitFor();
        await agreeToTerms(page);
        await button('Zahlungspflichtig bestellen').click();
      },
    ],
  ])('%s: one order, paid once', async (_, pay) => {
    await pay();
    const { database } = program.shop;
    const number = await thanks();
    const orders = database.all<{ id: number; toPay: number; status: string }>(
      'select * from orders where userId = ?',
      userId,
    );
    // Comparing with a list of one entry also checks the length, so a second order of this guest
    // would fail here, even an unpaid one.
    expect(orders).toMatchObject([{ id: Number(number), status: 'paid' }]);
    const { taken } = database.get<{ taken: number }>(
      "select coalesce(sum(amount), 0) taken from payments where reference = ? and state = 'authorised'",
      number,
    )!;
    // A double payment would show in the sum: for an order of 1990, two payments would make 3980.
    expect(taken).toBe(orders[0]!.toPay);
  });

  test.each([
    ['refused', 'Ihre Bank hat die Zahlung abgelehnt.'],
    ['cancelled', 'Die Zahlung wurde abgebrochen. Es ist nichts abgebucht.'],
    ['error', 'Die Zahlung war nicht möglich.'],
  ])('tells the customer that the bank answered "%s", and keeps the cart', async (answer, text) => {
    const { page } = program;
    await orderCart(program.page);
    await payByCard(program.page, 'redirect');
    const asked = page.waitForRequest('**/adyen/paymentdetails');
    await page.locator(`button[name=${answer}]`).waitFor();
    // A link to the program only brings its window to the front.
    await program.host.secondStart(['vlkde://open']);
    await atBank(answer);
    await asked;
    await page.getByText(text).waitFor();
    // Some answers come in a dialog that covers the cart, others in the page itself. By now the
    // text is visible, so it is enough to look once without waiting.
    const ok = button('OK');
    if (await ok.isVisible()) await ok.click();
    await page.locator('article.line').waitFor();
    // The bank's result must not stay in the address, where a reload would find it again.
    expect(page.url()).not.toContain('redirectResult');
  });

  test('shows where to transfer a payment in advance, even after a lost reply, and waits for the money', async () => {
    const { page } = program;
    await page.route('**/cart/paymentstatus', async (route) => {
      // The shop handles the request, but the page doesn't hear about it. The order therefore
      // exists although the customer sees an error.
      await route.fetch();
      await route.abort();
    });
    await orderCart(program.page, async () => {
      await page.getByText('Vorkasse').click();
      await page.getByLabel('Ich überweise den Betrag').check();
    });
    await page.getByText('Wir erreichen den Shop gerade nicht').waitFor();
    await page.unroute('**/cart/paymentstatus');
    await page.reload();
    const transfer = page.locator('app-bank-transfer');
    await transfer.getByText('IBAN').waitFor();
    // The present costs 14,95 € and the postage 4,95 €, together 19,90 €.
    await transfer.getByText('19,90 €').waitFor();
    await button('Bestellung ansehen').click();
    await page.getByRole('dialog').getByText('Wartet auf Ihre Überweisung').waitFor();
  });

  test('empties the cart while the money is on its way, so that nothing is ordered twice', async () => {
    const { page, shop } = program;
    await orderCart(program.page);
    await payByCard(program.page, 'redirect');
    await atBank('pending');
    // The order has its number before the money has arrived.
    const number = Number(await thanks());
    await program.go('/app/warenkorb');
    const emptyCart = page.locator('app-cart-page app-categoryhome');
    await emptyCart.waitFor();
    // Puts the shop's clock a minute ahead. The order counts as paid after that, and the cart must
    // still be empty when the page loads again.
    aheadMs += 60_000;
    await page.reload();
    await emptyCart.waitFor();
    expect(shop.database.all('select id, status from orders where userId = ?', userId)).toEqual([
      { id: number, status: 'paid' },
    ]);
  });
});

test('a customer designs a book, has it sent to somebody else, and pays at the bank', async () => {
  const { page, shop } = program;
  // Closes the last dialog, because the previous one may still be fading out.
  const closeDialog = () => page.locator('ngb-modal-window').last().locator('.btn-icon').click();
  await signInAs(program);
  await program.go('/app/fotobuecher?product=PB-A5L-SC');
  await button('Fotobuch gestalten').first().click();
  await page.locator('section', { hasText: 'Profi' }).getByRole('button').click();
  await page.locator('.ed-strip canvas').first().waitFor();
  await page.getByText('Fotos hochladen').first().waitFor();
  // Closes the dialog that opens over the editor, as it would keep the next buttons from being
  // clicked.
  await closeDialog();
  await button('Bestellen').click();
  await button('In den Warenkorb').click();
  await button('Ohne Titel').click();
  // Accepts the warning of the order check about empty pages.
  await page.locator('ngb-modal-window .modal-footer .btn').last().click();

  const book = page.locator('article.line', { hasText: 'Softcover' });
  await book.getByRole('button', { name: 'Mehr', exact: true }).click();
  // The button has raised the quantity from 1 to 2. The field is polled, because the new number
  // may appear a little later.
  await expect.poll(() => book.locator('.qty input').inputValue()).toBe('2');
  await button('Zu den Adressen').click();
  // Another book in the demo cart has blank pages, too.
  await pressIfShown(page.getByRole('button', { name: 'weiter bestellen' }), button('Mehr: Lieferadresse'));
  await button('Mehr: Lieferadresse').click();
  await button('Neue Adresse').click();
  const form = page.locator('app-address-form');
  // The postcode has four digits on purpose, as German ones have five. The form must refuse it and
  // keep the other entries, so that correcting this field is enough.
  const entries = { Vorname: 'Oma', Nachname: 'Lindner', Straße: 'Am Deich', 'Nr.': '7', PLZ: '2168', Ort: 'Stade' };
  for (const [label, text] of Object.entries(entries)) await form.getByLabel(`${label} *`).fill(text);
  await button('Speichern').click();
  await form.getByText('Bitte eine gültige PLZ eingeben').waitFor();
  await form.getByLabel('PLZ *').fill('21680');
  await button('Speichern').click();
  await page.locator('app-address-card', { hasText: 'Am Deich 7' }).waitFor();
  await page.getByText('Expressversand').click();
  await button('Weiter').click();
  // The new address has no phone number, which the express delivery needs. The customer stays on
  // this page and can choose the standard delivery instead.
  await page.getByText('Für den Expressversand brauchen wir eine Telefonnummer.').waitFor();
  await page.getByText('Standardversand').click();
  await button('Weiter').click();
  await agreeToTerms(page);
  await button('Zahlungspflichtig bestellen').click();
  await payByCard(program.page, 'redirect');
  await atBank('authorised');

  const order = shop.database.get<Order>('select * from orders where id = ?', await thanks())!;
  // Checks the address as well, because the order must go to the new one and not to the customer's
  // own.
  expect([order.status, order.shippingAddress]).toEqual(['paid', expect.stringContaining('Am Deich')]);

  // The customer looks up the number of this order while preparing the next one.
  await program.go('/app/fotobuecher?couponcode=POSTFREI');
  await button('Fotobuch gestalten').first().waitFor();
  await page.goBack();
  await thanks();
  // Showing the old thank-you page again must not remove the coupon, which is meant for the next
  // order.
  expect(await page.evaluate(() => localStorage.getItem('couponcode'))).toBe('POSTFREI');
});

test('changes only the delivery address where the billing address is up to the shop', async () => {
  const { page, shop } = program;
  const token = await signInAs(program, 'rita@example.com');
  // Fills the cart through the shop's interface with the token from the sign-in, as this test is
  // just about the addresses.
  await ask(shop, 'cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } }, token);
  await program.go('/app/warenkorb');
  await button('Zu den Adressen').click();
  await button('Mehr: Lieferadresse').click();
  await button('Bearbeiten').click();
  await page.locator('app-address-form').getByLabel('Nr. *').fill('11');
  await button('Speichern').click();
  const cards = page.locator('app-address-card');
  await cards.getByText('Marktplatz 11').waitFor();
  // The number 9 is still there next to the new 11, so the change concerned the delivery address
  // and left the one for the bill alone.
  await cards.getByText('Marktplatz 9').waitFor();
  expect(await button('Mehr: Rechnungsadresse').count()).toBe(0);
  await button('Weiter').click();
  await agreeToTerms(page);
});

test('a guest buys a present, collects it and pays in the shop', async () => {
  // The shared program still has a customer signed in. A guest needs a new one, which also takes
  // over the variable that the helpers use.
  await program.close();
  await start();
  const { page, shop } = program;
  await program.go('/app/geschenke?product=GB-21');
  await button('In den Warenkorb').first().click();
  await page.getByText('Als Gast fortfahren').click();
  await button('Zu den Adressen').click();
  // Customers without an address see the form at once, with the focus in its first field. They can also choose to
  // collect the order.
  await page.locator('#address-firstName:focus').waitFor();
  await page.locator('ngb-modal-window .btn-icon').click();
  await page.getByText('Abholung im Geschäft').click();
  await page.getByText('Foto Lindenhof').first().click();
  await button('Neue Adresse').click();
  const form = page.locator('app-address-form');
  const entries = { Vorname: 'Gerd', Nachname: 'Gast', Straße: 'Hafenweg', 'Nr.': '3', PLZ: '48155', Ort: 'Münster' };
  for (const [label, text] of Object.entries(entries)) await form.getByLabel(`${label} *`).fill(text);
  // This address belongs to a demo customer with an account, so the form has to refuse it for a
  // guest.
  await form.getByLabel('E-Mail *').fill('clara@example.com');
  await button('Speichern').click();
  await page.getByText('Zu dieser E-Mail-Adresse gibt es ein Konto.').waitFor();
  await form.getByLabel('E-Mail *').fill('gerd@gast.test');
  await button('Speichern').click();
  await button('Weiter').click();
  // The tax is contained in the total: 14,95 + 4,95 - 2,48 makes 17,42 €, and 19/119 of that is
  // 2,78 €.
  await page.getByText('Inkl. 2,78 € MwSt.').waitFor();
  await button('Zahlungspflichtig bestellen').click();
  // The first attempt is made without the consents and must end with this message instead of an
  // order.
  await page.getByText('Ihre Zustimmung fehlt noch').waitFor();
  await agreeToTerms(page);
  await page.getByText('Im Shop bezahlen').click();
  await page.getByLabel('Ich bezahle, wenn ich meine Bestellung im Shop abhole.').check();
  await button('Zahlungspflichtig bestellen').click();

  const order = shop.database.get<Order>('select * from orders where id = ?', await thanks())!;
  // The shop pays half of the postage of 4.95.
  expect(order).toMatchObject({ status: 'Unpaid', pickupShop: '1', toPay: 1495 + 495 - 248, tax: 278 });
});

test("opens a customer's cart with the one-time code from an editor", async () => {
  await program.close();
  await start();
  const { page, shop } = program;
  // This guest is created outside the browser, so the page knows nothing of the cart until it
  // opens the address with the code.
  const auth = await guestOf(shop);
  await ask(shop, 'cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } }, auth);
  const { otp } = await ask(shop, 'user/getotp', {}, auth);
  await program.go(`/mycart/${String(otp)}`);
  await page.locator('article.line').first().waitFor();
});

test('an edition with a payment page reaches it only from the cart', async () => {
  await program.close();
  // This edition has a separate page for the payment, so the program is started anew with it. The
  // last program started is the one closed at the end.
  program = await startProgram({ edition: 'DV-DE', shop: { demo: true } });
  const { page, shop } = program;
  await signInAs(program);
  await program.go('/app/warenkorb/zahlung');
  await page.locator('article.line').first().waitFor();
  // The payment page was opened directly and has sent the customer back to the cart.
  expect(page.url()).toMatch(/warenkorb$/);
  // Editors use this address to go to the cart.
  await program.go('/app/mycart');
  await page.waitForURL(/warenkorb$/);
  await orderCart(program.page);
  // The same page is reached when the customer comes through the cart and the steps after it.
  expect(page.url()).toMatch(/zahlung$/);
  await payByCard(program.page);
  const order = shop.database.get<Order>('select * from orders where id = ?', await thanks())!;
  expect(order.status).toBe('paid');
});
