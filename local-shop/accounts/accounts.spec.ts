/*
 * Sends requests to a running shop and checks sign-in, mailed codes and links, and the fate of
 * account data by the replies and the database. One shop and one clock serve all tests: time only
 * moves forward, through minutes(), and accounts and mails stay for later tests, so the tests use
 * separate addresses. Codes and keys are read from the mails table, which means that the request
 * that sends a mail must finish before codeIn() or keyIn() is called.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';
import { openSession, userOf } from './sessions';

let shop: Shop;
/**
 * The shop reads this clock through now(), so a test can let ten minutes or 90 days pass without
 * waiting.
 */
let time = Date.parse('2026-12-31T08:00:00Z');
const minutes = (count: number) => (time += count * 60_000);

beforeAll(async () => (shop = await startShop({ now: () => new Date(time) })));
afterAll(() => shop.close());

/**
 * The optional token is the guest session whose data the account takes over. Of the status codes
 * below, 0 lets the customer in, 2 refuses the password or code, 5 asks for a confirmed address
 * and 9 blocks further tries.
 */
const signIn = async (email: string, password: string, token?: string) =>
  (await ask(shop, 'auth/login', { email, password }, token)) as { status: { code: number }; auth: string };
const register = (email: string, token?: string) =>
  ask(shop, 'user/guest', { email, password: 'Fotobuch1', langCode: 'en' }, token);
/**
 * Uses the same path as register(), but the empty password and generateOtp make the shop mail a
 * code instead.
 */
const askForCode = (email: string) => ask(shop, 'user/guest', { email, password: '', generateOtp: true });
/**
 * The highest id comes first, because one address may have received several mails and only the
 * latest holds the current code or key.
 */
const newestMail = (email: string) =>
  shop.database.get<{ subject: string; link: string }>(
    'select * from mails where recipient = ? order by id desc',
    email,
  )!;
const codeIn = (email: string) => /\d{6}/.exec(newestMail(email).subject)![0];
const keyIn = (email: string) => newestMail(email).link.split('=').at(-1)!;

// The account is registered with a capital letter and found again in small letters, because
// addresses are stored in lower case. Each of the two guests brings one item, so the account ends
// up with two.
it("keeps a guest's cart when the guest registers or signs in", async () => {
  const guest = await guestOf(shop);
  const item = { productCode: 'GB-21', albumCode: 'GB-21', quantity: 1 };
  await ask(shop, 'cart/add', { cartData: { items: [item] } }, guest);
  const { userAuth } = await register('Mia@example.com', guest);
  const another = await guestOf(shop);
  await ask(shop, 'cart/add', { cartData: { items: [item] } }, another);
  const { auth } = await signIn('mia@example.com', 'Fotobuch1', another);
  expect(auth).not.toBe(userAuth);
  expect(await ask(shop, 'cart/itemcount', {}, auth)).toMatchObject({ data: { items: 2 } });
});

// Both addresses are marked as default. The guest's wins, so Köln drops from 1 to 0 and Bonn keeps
// its 1.
it('uses the address that a guest has just entered, and takes over the phone that uploads photos', async () => {
  const { userAuth } = await register('parcel@example.com');
  const address = { LastName: 'Berg', Address1: 'Weg', City: 'Köln', Country: 'DE', IsDefaultShipping: '1' };
  await ask(shop, 'user/setaddress', { address: [address] }, String(userAuth));
  const guest = await guestOf(shop);
  await ask(shop, 'user/setaddress', { address: [{ ...address, City: 'Bonn' }] }, guest);
  // Sessions for an album move to the account, so the phone's token stays valid and now leads to
  // the customer.
  const phone = openSession(shop, userOf(shop, guest)!.id, 'album');
  const { auth } = await signIn('parcel@example.com', 'Fotobuch1', guest);
  const { data } = await ask(shop, 'user/getaddress', {}, auth);
  expect(
    (data as { City: string; IsDefaultShipping: number }[]).map((each) => [each.City, each.IsDefaultShipping]),
  ).toEqual([
    ['Köln', 0],
    ['Bonn', 1],
  ]);
  expect(userOf(shop, phone)).toMatchObject({ email: 'parcel@example.com' });
});

it('accepts a mailed code once, within ten minutes', async () => {
  await register('code@example.com');
  await askForCode('code@example.com');
  const late = codeIn('code@example.com');
  // The limit itself is already too late: a code is refused after exactly ten minutes.
  minutes(10);
  expect((await signIn('code@example.com', late)).status.code).toBe(2);
  await askForCode('code@example.com');
  const code = codeIn('code@example.com');
  expect((await signIn('code@example.com', code)).status.code).toBe(0);
  expect((await signIn('code@example.com', code)).status.code).toBe(2);
});

it('blocks sign-in after too many wrong passwords, and limits mailed codes', async () => {
  await register('guess@example.com');
  // Five wrong passwords are enough, so that even the right one is then answered with 9 until ten
  // minutes have passed.
  for (let i = 0; i < 5; i++) await signIn('guess@example.com', `Wrong${i}`);
  expect((await signIn('guess@example.com', 'Fotobuch1')).status.code).toBe(9);
  minutes(10);
  expect((await signIn('guess@example.com', 'Fotobuch1')).status.code).toBe(0);
  const replies = [];
  for (let i = 0; i < 4; i++) replies.push((await askForCode('guess@example.com')).success);
  expect(replies).toEqual([true, true, true, false]);
});

// The clock stands still here, so it is the code or the new password that gets past the block, not
// the waiting time. Six wrong tries are one more than the block needs.
it('lets a customer in by code or with a new password after too many wrong passwords', async () => {
  const email = 'forgetful@example.com';
  await register(email);
  const guess = async () => {
    for (let i = 0; i < 6; i++) await signIn(email, `Wrong${i}`);
  };
  await guess();
  await askForCode(email);
  expect((await signIn(email, codeIn(email))).status.code).toBe(0);
  await guess();
  await ask(shop, 'auth/forgotpassword', { name: email });
  await ask(shop, 'auth/changepassword', { key: keyIn(email), password: 'Kalender2', repassword: 'Kalender2' });
  expect((await signIn(email, 'Kalender2')).status.code).toBe(0);
});

it('requires the mailed link before the first sign-in where addresses have to be confirmed', async () => {
  await ask(shop, 'auth/register', { name: 'new@example.com', password: 'Fotobuch1' });
  expect(await signIn('new@example.com', 'Fotobuch1')).toMatchObject({ success: true, status: { code: 5 } });
  const key = keyIn('new@example.com');
  // Without a session the link alone confirms nothing. The customer first has to set a password
  // with its key, even if it is the same one, and this uses up the key, which changes the code
  // from 6 to 5.
  expect(await ask(shop, 'auth/emailverify', { key })).toMatchObject({ success: false, code: '6' });
  const known = { key, password: 'Fotobuch1', repassword: 'Fotobuch1' };
  expect(await ask(shop, 'auth/changepassword', known)).toMatchObject({ success: true });
  expect(await ask(shop, 'auth/emailverify', { key })).toMatchObject({ success: false, code: '5' });
  expect((await signIn('new@example.com', 'Fotobuch1')).status.code).toBe(0);
});

it('keeps password and session when the customer confirms the address where they are signed in', async () => {
  const { userAuth } = await register('self@example.com');
  const token = String(userAuth);
  const key = keyIn('self@example.com');
  // With the token of the signed-in customer the key is enough, and unlike a password change this
  // leaves the session open.
  expect(await ask(shop, 'auth/emailverify', { key }, token)).toMatchObject({ success: true });
  expect(await ask(shop, 'user/getaddress', {}, token)).toMatchObject({ success: true });
  expect((await signIn('self@example.com', 'Fotobuch1')).status.code).toBe(0);
});

it('changes the password by a mailed link and ends all sessions', async () => {
  const { userAuth } = await register('forgot@example.com');
  await ask(shop, 'auth/forgotpassword', { name: 'forgot@example.com' });
  const change = { key: keyIn('forgot@example.com'), password: 'Kalender2', repassword: 'Kalender2' };
  expect(await ask(shop, 'auth/changepassword', change)).toMatchObject({ success: true });
  // The key works once. The old session must end too, or somebody signed in elsewhere would stay
  // in after the change.
  expect(await ask(shop, 'auth/changepassword', change)).toMatchObject({ success: false });
  expect(await ask(shop, 'user/getaddress', {}, String(userAuth))).toMatchObject({ success: false });
  expect((await signIn('forgot@example.com', 'Fotobuch1')).status.code).toBe(2);
  expect((await signIn('forgot@example.com', 'Kalender2')).status.code).toBe(0);
});

it('changes the e-mail address only after its link was followed', async () => {
  const { userAuth } = await register('old@example.com');
  const change = { newemail: 'moved@example.com', oldemail: 'old@example.com' };
  // The link goes to the new address, which proves that the customer can read mail there. Until it
  // is followed, the old address still signs in.
  expect(await ask(shop, 'admin/customer/updateemail', change, String(userAuth))).toMatchObject({ code: 1 });
  expect((await signIn('old@example.com', 'Fotobuch1')).status.code).toBe(0);
  await ask(shop, 'admin/customer/setupdatedemail', { code: keyIn('moved@example.com') });
  expect((await signIn('moved@example.com', 'Fotobuch1')).status.code).toBe(0);
  expect((await signIn('old@example.com', 'Fotobuch1')).status.code).toBe(2);
});

it('opens a session in other windows by one code, until the session ends', async () => {
  const { userAuth } = await register('window@example.com');
  const { otp } = await ask(shop, 'user/getotp', {}, String(userAuth));
  // Unlike a mailed code, this one may be used repeatedly, but it depends on the session and fails
  // once deleting the profile has ended that.
  for (let i = 0; i < 2; i++)
    expect(await ask(shop, 'user/getuserbyotp', { otp })).toMatchObject({ data: { Email: 'window@example.com' } });
  await ask(shop, 'user/deleteprofile', { email: 'window@example.com', reason: '' }, String(userAuth));
  expect(await ask(shop, 'user/getuserbyotp', { otp })).toMatchObject({ success: false });
});

it('does not reopen an expired session', async () => {
  const { otp } = await ask(shop, 'user/getotp', {}, await guestOf(shop));
  // These are 90 days in minutes. The code must not bring back a session that has run out by then.
  minutes(90 * 24 * 60);
  expect(await ask(shop, 'user/getuserbyotp', { otp })).toMatchObject({ success: false });
});

it.each([
  ['paid', 'authorised'],
  // The bank hasn't confirmed the payment yet.
  ['open', 'pending'],
])('keeps the orders of a deleted account without a name: %s', async (status, state) => {
  // Orders outlive their account, so the first case's order would otherwise appear in the second
  // case's result. The address can be registered again, because deletion has freed it.
  shop.database.run('delete from orders');
  const { userAuth, userNumber } = await register('gone@example.com');
  const token = String(userAuth);
  await ask(shop, 'cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } }, token);
  const address = { firstName: 'Ada', street: 'Weg', city: 'Köln', selectedCountryCode: 'DE' };
  const price = { grosstotal: 19.9, paidAmount: 19.9, shippingFee: 4.95 };
  await ask(shop, 'cart/submitorder', { ...price, shippingAddress: address, billingAddress: address }, token);
  shop.database.run('update orders set status = ? where userId = ?', status, String(userNumber));
  // Copies reference, amount and currency from the only order. The state also serves as the
  // payment's id, which differs between the two cases.
  shop.database.run(
    `insert into payments (id, reference, amount, currency, method, state)
     select ?, id, toPay, currency, 'Adyen', ? from orders`,
    ...[state, state],
  );
  expect(await ask(shop, 'user/deleteprofile', { email: 'gone@example.com', reason: '' }, token)).toMatchObject({
    success: true,
  });
  // The order keeps its status and still finds a user by the join, but that user is now a guest
  // without an email address.
  expect(shop.database.all('select orders.status, kind, email from orders join users on userId = users.id')).toEqual([
    { status, kind: 'Guest', email: '' },
  ]);
  expect((await signIn('gone@example.com', 'Fotobuch1')).status.code).toBe(2);
});

it('ends the newsletter only for the owner of the address', async () => {
  const email = 'subscriber@example.com';
  const { userAuth } = await ask(shop, 'user/guest', { email, password: 'Fotobuch1', newsletter: 'true' });
  const newsletter = async () => (await ask(shop, 'user/getprofiledetails', {}, String(userAuth))).data;
  // Knowing the address isn't enough: this request leaves the newsletter at 1, and only the key
  // from the mail sets it to 0.
  await ask(shop, 'user/newsletter', { email, type: 'unsubscribe', reason: 'A joke' });
  expect(await newsletter()).toMatchObject({ newsletter: '1' });
  expect(await ask(shop, 'user/unsubscribeedmemail', { code: 'guessed' })).toMatchObject({ success: false });
  await ask(shop, 'user/unsubscribeedmemail', { code: keyIn(email) });
  expect(await newsletter()).toMatchObject({ newsletter: '0' });
});
