/*
 * Drives a running shop through its requests to check who can get into an account when two people
 * have used the same email address. Most cases come from three tables of steps: one occupies the
 * address, one lets its owner prove it by mail, and one lets the owner carry on. The steps act on
 * `Person` objects, which collect the session tokens and passwords gathered on the way, so that
 * the assertions can try them again at the end. All tests share one shop and its database, so each
 * needs addresses of its own.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Shop } from '../area';
import type { Json } from '../fields';
import { startShop } from '../server';
import { ask, guestOf } from '../testing';

let shop: Shop;
/**
 * Numbers both addresses and passwords. It never goes back, so no test meets an account that an
 * earlier one left in the shared database.
 */
let count = 0;

beforeAll(async () => (shop = await startShop()));
afterAll(() => shop.close());

/** Someone with a mailbox and one or more devices. */
class Person {
  /**
   * In the order of signing in: `at(-1)` is the latest session, and undefined if there has been
   * none.
   */
  readonly tokens: string[] = [];
  readonly passwords: string[] = [];

  constructor(public email: string) {}

  /** The newest link or code that the shop has mailed to this person. */
  mail(): string {
    const mail = shop.database.get<{ subject: string; link: string }>(
      'select * from mails where recipient = ? order by id desc',
      this.email,
    )!;
    // A link's key is whatever follows its last "=". A mail without a link has its six-digit code
    // in the subject.
    return mail.link ? mail.link.split('=').at(-1)! : /\d{6}/.exec(mail.subject)![0];
  }

  async send(path: string, data: Json, token?: string): Promise<Json> {
    // Without this, the many sign-ins could be refused for too many tries, and an expected refusal
    // would prove nothing about the password.
    shop.database.run('delete from tries');
    return ask(shop, path, data, token);
  }

  async signIn(email: string, password: string): Promise<boolean> {
    const { status, auth } = await this.send('auth/login', { email, password }, await guestOf(shop));
    if (typeof auth === 'string') this.tokens.push(auth);
    // `success` wouldn't do here, because an unconfirmed account is answered with `success: true`
    // and code 5.
    return (status as { code: number }).code === 0;
  }

  async signInByCode(): Promise<boolean> {
    await this.send('user/guest', { email: this.email, password: '', generateOtp: true });
    // The code goes in the password field, where `authenticate` recognizes it by its six digits.
    return this.signIn(this.email, this.mail());
  }

  /**
   * The default is evaluated at each call that omits the password, so every such call chooses a
   * new one, such as "Kalender7" and then "Kalender8".
   */
  async choosePassword(key: string, password = `Kalender${++count}`): Promise<void> {
    this.passwords.push(password);
    const reply = await this.send('auth/changepassword', { key, password, repassword: password }, this.tokens.at(-1));
    expect(reply).toMatchObject({ success: true });
  }
}

/**
 * The first way yields a session token at once, the second none. Tests therefore check for a token
 * before they use it.
 */
const register = {
  'registers while shopping': async (person: Person, email: string) => {
    person.passwords.push('Sommer2026');
    const { userAuth } = await person.send('user/guest', { email, password: 'Sommer2026' }, await guestOf(shop));
    person.tokens.push(String(userAuth));
  },
  'registers and has to confirm first': async (person: Person, email: string) => {
    person.passwords.push('Sommer2026');
    await person.send('auth/register', { name: email, password: 'Sommer2026' });
  },
};

const claim = {
  ...register,
  'moves an account to the address': async (stranger: Person, email: string) => {
    await register['registers while shopping'](stranger, stranger.email);
    const change = { oldemail: stranger.email, newemail: email };
    await stranger.send('admin/customer/updateemail', change, stranger.tokens[0]);
    // The owner opens the link without knowing who has asked for it.
    const code = new Person(email).mail();
    expect(await stranger.send('admin/customer/setupdatedemail', { code })).toMatchObject({ code: '6' });
    // Makes a registration mail the newest one in the owner's mailbox, which 'opens the
    // registration link' relies on.
    await stranger.send('auth/resendverification', { email });
  },
};

const prove = {
  'signs in by code': (owner: Person) => owner.signInByCode(),
  'opens the registration link': async (owner: Person) => {
    const key = owner.mail();
    expect(await owner.send('auth/emailverify', { key })).toMatchObject({ code: '6' });
    await owner.choosePassword(key);
  },
  'asks for a new password': async (owner: Person) => {
    await owner.send('auth/forgotpassword', { name: owner.email });
    await owner.choosePassword(owner.mail());
  },
};

const proceed = {
  'does nothing more': async () => {},
  'chooses another password': async (owner: Person) => {
    await owner.signInByCode();
    await owner.send('auth/forgotpassword', { name: owner.email });
    await owner.choosePassword(owner.mail());
  },
  'gets a new address': async (owner: Person) => {
    // The owner may have proved the address without signing in, and the change of address needs a
    // session.
    await owner.signInByCode();
    const [oldemail, newemail] = [owner.email, `new-${owner.email}`];
    await owner.send('admin/customer/updateemail', { oldemail, newemail }, owner.tokens.at(-1));
    // Has to come before `mail()`, which looks up the current address: the confirmation goes to
    // the new one. The final assertions also sign in with it.
    owner.email = newemail;
    await owner.send('admin/customer/setupdatedemail', { code: owner.mail() }, owner.tokens.at(-1));
  },
};

/**
 * Three claims, three proofs and three endings give 27 cases. The cast restores the key types,
 * which `Object.keys` widens to strings.
 */
const everyOrder = Object.keys(claim).flatMap((start) =>
  Object.keys(prove).flatMap((way) => Object.keys(proceed).map((end) => [start, way, end] as const)),
) as [keyof typeof claim, keyof typeof prove, keyof typeof proceed][];

it.each(everyOrder)('shuts a stranger out who %s, once the owner %s and %s', async (start, way, end) => {
  const owner = new Person(`owner${++count}@example.com`);
  const stranger = new Person(`stranger${count}@example.com`);
  await claim[start](stranger, owner.email);
  const codes: string[] = [];
  const [token] = stranger.tokens;
  // While still signed in, the stranger prepares two ways back: a code that opens another session,
  // and a pending move of the account to the stranger's own address.
  if (token) {
    codes.push(String((await stranger.send('user/getotp', {}, token)).otp));
    const change = { oldemail: owner.email, newemail: stranger.email };
    expect(await stranger.send('admin/customer/updateemail', change, token)).toMatchObject({ code: 1 });
  }
  await prove[way](owner);
  await proceed[end](owner);

  // The reply doesn't matter. If the link still moved the account, the owner's sign-ins below
  // would fail.
  if (token) await stranger.send('admin/customer/setupdatedemail', { code: stranger.mail() });
  for (const each of stranger.tokens)
    expect(await stranger.send('user/getaddress', {}, each)).toMatchObject({ success: false });
  for (const otp of codes) expect(await stranger.send('user/getuserbyotp', { otp })).toMatchObject({ success: false });
  for (const password of stranger.passwords) expect(await stranger.signIn(owner.email, password)).toBe(false);
  expect(await owner.signInByCode()).toBe(true);
  // Undefined if the owner has only ever signed in by code.
  const last = owner.passwords.at(-1);
  if (last) expect(await owner.signIn(owner.email, last)).toBe(true);
});

it.each(Object.keys(register) as (keyof typeof register)[])(
  'lets a customer who %s confirm on another device, and keeps the password, the session and the cart',
  async (start) => {
    const owner = new Person(`both${++count}@example.com`);
    await register[start](owner, owner.email);
    const [token] = owner.tokens;
    if (token) await owner.send('cart/add', { cartData: { items: [{ productCode: 'GB-21', quantity: 1 }] } }, token);
    await owner.choosePassword(owner.mail(), 'Sommer2026');
    if (token) expect(await owner.send('cart/itemcount', {}, token)).toMatchObject({ data: { items: 1 } });
    expect(await owner.signIn(owner.email, 'Sommer2026')).toBe(true);
  },
);

it('keeps the session and the password when a new address is confirmed on another device', async () => {
  const owner = new Person('moving@example.com');
  await register['registers while shopping'](owner, owner.email);
  const [token] = owner.tokens;
  const change = { oldemail: owner.email, newemail: 'moved@example.com' };
  await owner.send('admin/customer/updateemail', change, token);
  owner.email = change.newemail;
  // Sent without the session's token, as from a device that isn't signed in. The reply brings the
  // key for choosing a password.
  const { key } = await owner.send('admin/customer/setupdatedemail', { code: owner.mail() });
  await owner.choosePassword(String(key), 'Sommer2026');
  expect(await owner.send('user/getprofiledetails', {}, token)).toMatchObject({ data: { user_type: 'Normal' } });
  expect(await owner.signIn(owner.email, 'Sommer2026')).toBe(true);
});

it('accepts no older link or code after a new password', async () => {
  const owner = new Person('links@example.com');
  await register['registers while shopping'](owner, owner.email);
  const links = [];
  for (let i = 0; i < 2; i++) {
    await owner.send('auth/forgotpassword', { name: owner.email });
    links.push(owner.mail());
  }
  await owner.send('user/guest', { email: owner.email, password: '', generateOtp: true });
  // Read before anything else is mailed. The code is newer than both links, so the test also
  // covers a mail sent after the link that gets used.
  const code = owner.mail();
  await owner.choosePassword(links[1]!);
  const again = { key: links[0]!, password: 'Fremd1234', repassword: 'Fremd1234' };
  expect(await owner.send('auth/changepassword', again)).toMatchObject({ success: false });
  expect(await owner.signIn(owner.email, code)).toBe(false);
});

it('keeps a blocked customer out who asks for the registration link', async () => {
  const email = 'blocked@example.com';
  const customer = new Person(email);
  await register['registers while shopping'](customer, email);
  shop.database.run(`update users set status = 'Blocked' where email = ?`, email);
  // This link was mailed before the account was blocked, so it is the block that has to stop it.
  const key = customer.mail();
  expect(await customer.send('auth/resendverification', { email })).toMatchObject({ success: false });
  expect(await customer.send('auth/emailverify', { key })).toMatchObject({ success: false });
  // The password is the right one; `authenticate` checks for the block only after the password has
  // matched.
  expect(await customer.signIn(email, 'Sommer2026')).toBe(false);
});
