/*
 * Shows and changes a customer's own data, and deletes accounts. The form's values are JSON in the
 * account's profile, with profileFields naming them for both writing and reading. A new email
 * address takes two requests: the first mails a key that carries the address, the second redeems
 * it and changes the account. Deletion moves the orders that have to stay, removes the user in the
 * same transaction, and clears the folders afterwards.
 */
import { countryOf } from '#editions/editions';
import type { Area, Shop, User } from '../area';
import { countries, countryName } from '../catalogue/postage';
import { Refusal, yes } from '../fields';
import { isPlaced } from '../orders/tables';
import { customerFolders } from '../projects/folders';
import { message } from '../store/texts';
import { type Account, accountOf, accountWith, updateAccount, profileOf, readEmail } from './account';
import { endKeys, newKey, useKey } from './codes';
import { mailLink } from './letters';

/** Maps the fields of the program's form to their names in the profile. */
const profileFields = {
  firstName: 'FirstName',
  lastName: 'LastName',
  street: 'Street',
  houseNumber: 'HouseNumber',
  zipCode: 'zipCode',
  city: 'City',
  state: 'state',
  country: 'Country',
  phone: 'Phone',
  gender: 'gender',
  title: 'Title',
  subtitle: 'subtitle',
  aboutMe: 'AboutMe',
} as const;

export const profile: Area = {
  'user/getprofiledetails': {
    token: 'user',
    handle({ user, language, oemCode }, shop) {
      const account = accountOf(shop, user.id);
      return {
        data: profileRecord(shop, account, language),
        oemCountries: oemCountries(oemCode, language),
        businessInfo: { resellerStatus: profileOf(account).isReseller ? 'confirm' : '' },
      };
    },
  },
  'user/updateprofile': {
    token: 'user',
    handle({ data, user, language }, shop) {
      const account = accountOf(shop, user.id);
      const known = profileOf(account);
      // Starts from the stored profile, so fields that weren't sent keep their values. Only the
      // names in this map can be written here, which keeps entries such as isReseller and
      // applyCoupon out of the form's reach.
      for (const [field, name] of Object.entries(profileFields))
        if (data.has(field)) known[name] = data.text(field).slice(0, 500);
      if (data.has('dateofbirth')) known.Dateofbirth = birthday(data.text('dateofbirth'));
      // Spreading false or an empty string adds no properties, so newsletter and email stay
      // untouched unless their condition holds.
      updateAccount(shop, user.id, {
        profile: JSON.stringify(known),
        ...(data.has('newsletter') && { newsletter: Number(data.flag('newsletter')) }),
        // A guest enters an email address for the order. Other customers can change theirs only by a mailed link.
        ...(user.kind === 'Guest' &&
          data.text('displayEmail', '') && { email: readEmail(data, 'displayEmail', language) }),
      });
      return { message: message(language, 'saved') };
    },
  },

  'admin/customer/updateemail': {
    token: 'user',
    handle(request, shop) {
      const { data, user, language } = request;
      const account = accountOf(shop, user.id);
      const email = readEmail(data, 'newemail', language);
      // Only the sent address is lowercased, so the comparison relies on the stored one being in
      // lower case.
      if (user.kind === 'Guest' || data.text('oldemail').toLowerCase() !== account.email)
        return { success: false, code: 3, message: message(language, 'wrongPassword') };
      if (accountWith(shop, email))
        return {
          success: false,
          code: 2,
          message: message(language, 'emailTaken'),
        };
      // The account keeps its old address for now. The new one waits as the detail of the key
      // until the link is opened.
      mailLink(shop, 'email', account, request, email);
      return { code: 1, message: message(language, 'emailChangeSent', email) };
    },
  },
  'admin/customer/setupdatedemail': {
    token: 'default',
    isOnce: true,
    handle({ data, user, language }, shop) {
      // This spends the key at once, so a link that fails one of the checks below can't be tried
      // again.
      const code = useKey(shop, 'email', data.filled('code'));
      if (!code) return { success: false, code: '2' };
      if (code.state !== 'open') return { success: false, code: '3' };
      // Checked a second time, because another account may have taken the address in the 24 hours
      // for which the link is valid.
      if (accountWith(shop, code.detail)) return { success: false, code: '4' };
      const account = accountOf(shop, code.userId);
      if (account.status === 'Blocked') throw new Refusal('blocked');
      const id = String(account.id);
      // Anyone could have asked for a link to this address, so it is only proved where the customer is signed in.
      const isProved = user?.id === id;
      updateAccount(shop, id, { email: code.detail, kind: isProved ? 'Normal' : 'Nonverified' });
      // Somebody else may read the mails to the old address.
      endKeys(shop, id);
      // The key that follows has to be created after endKeys, which would mark it as used. Sent to
      // auth/changepassword together with the account's password, it confirms the address.
      if (isProved || !account.password) return {};
      // Elsewhere, the password proves the address, as after a registration.
      const key = newKey(shop, 'verify', id);
      return { success: false, code: '6', key, message: message(language, 'passwordNeeded') };
    },
  },

  'user/deleteprofile': {
    token: 'user',
    isOnce: true,
    async handle(request, shop) {
      const { user, data } = request;
      if (user.kind === 'Guest' || data.filled('email').toLowerCase() !== user.email)
        throw new Refusal('This is not the address of your account.');
      await removeAccount(shop, user);
      return {};
    },
  },
};

/** SQL condition for orders that outlast their account: those that are placed, or being paid. */
const isKept = `(${isPlaced} or cast(orders.id as text) in (select reference from payments where state = 'approved'))`;

/**
 * Deletes an account with all its photos, projects and addresses. Ordered products move to an anonymous user, because
 * they may still have to be printed and invoices have to be kept.
 */
async function removeAccount({ database, files, now }: Shop, { id: userId, oemCode }: User): Promise<void> {
  // One transaction, so that a failure can't leave orders moved while the account remains. Orders
  // have to move first, because the statements for projects and photos find their rows through the
  // orders that the anonymous user owns by then.
  const albums = database.transaction(() => {
    if (database.get(`select 1 from orders where userId = ? and ${isKept}`, userId)) {
      const nobody = database.insert('users', { oemCode, kind: 'Guest', created: now().toISOString() });
      database.run(`update orders set userId = ? where userId = ? and ${isKept}`, nobody, userId);
      database.run(
        `update projects set userId = ?1 where userId = ?2 and albumCode in
           (select albumCode from orderLines join orders on orderId = orders.id where userId = ?1)`,
        ...[nobody, userId],
      );
      // A photo moves if its album belongs to a moved project, or if its image name occurs in the
      // document of a moved project or order line. The others stay with the customer.
      database.run(
        `update photos set userId = ?1 where userId = ?2 and exists
           (select 1 from projects where userId = ?1 and (albumCode = album or instr(document, image))
            union select 1 from orderLines join orders on orderId = orders.id
              where userId = ?1 and instr(document, image))`,
        ...[nobody, userId],
      );
    }
    // SQLite applies these set operators from left to right: the customer's remaining albums,
    // minus those in which another user has photos or projects. If album A was ordered and B
    // wasn't, A now has rows of the anonymous user and drops out, even if some of its photos
    // stayed behind, so only B is returned. The query has to run before the user is deleted.
    const unused = database.all<{ album: string }>(
      `select albumCode album from projects where userId = ?1
       union select album from photos where userId = ?1
       except select album from photos where userId != ?1
       except select albumCode from projects where userId != ?1`,
      userId,
    );
    database.run('delete from users where id = ?', userId);
    return unused;
  });
  // Files can't be rolled back, so they are removed only once the transaction has succeeded.
  for (const { album } of albums)
    for (const folder of [customerFolders.photos, customerFolders.thumbnails, customerFolders.photoLists])
      await files.remove(`${folder}/${album}`);
}

/**
 * Builds the record that the program shows, from the account, its profile and a few lookups.
 * Status becomes "Emailconfirmlink" while a registration or a new email address waits for
 * confirmation, and the coupon is left out as soon as the customer has an order that isn't open.
 */
function profileRecord({ database, url, now }: Shop, account: Account, language: string) {
  const known = profileOf(account);
  const id = String(account.id);
  const hasOrdered = database.get("select 1 from orders where userId = ? and status != 'open'", id) !== undefined;
  // Somebody who was asked to confirm the newsletter but isn't subscribed is reported as "2"
  // instead of the stored number.
  const isAsked =
    !account.newsletter &&
    database.get("select 1 from subscribers where email = ? and state = 'asked'", account.email) !== undefined;
  // The same limit as in findKey: a key whose expiry equals the current time no longer counts.
  const newAddressWaits = database.get(
    `select 1 from codes where userId = ? and purpose = 'email' and not isUsed and expires > ?`,
    ...[account.id, now().getTime()],
  );
  // Entries that are absent or aren't text become empty strings.
  const text = (name: string) => (typeof known[name] === 'string' ? known[name] : '');
  return {
    ID: id,
    CosUserId: id,
    userNumber: id,
    userEmail: account.email,
    user_type: account.kind,
    ...Object.fromEntries(Object.values(profileFields).map((name) => [name, text(name)])),
    Salutation: text('gender').toLowerCase(),
    Dateofbirth: text('Dateofbirth'),
    countryName: text('Country') && countryName(text('Country'), language),
    ProfileImage: '',
    newsletter: isAsked ? '2' : String(account.newsletter),
    newsletterUpdateDate: account.newsletterSince,
    Status: account.status === 'Unconfirmed' || newAddressWaits ? 'Emailconfirmlink' : 'Active',
    isConfirmed: yes(account.kind === 'Normal'),
    migrated: account.migrated,
    applyCoupon: hasOrdered ? '' : text('applyCoupon'),
    referalLink: `${url}/site/referral/${id}`,
    isReferalRegister: text('isReferalRegister') || 'No',
    referalRegisterDate: text('referalRegisterDate'),
  };
}

/** Countries in which the edition's customers may live. The edition's own country is preselected. */
function oemCountries(oemCode: string, language: string) {
  return countries.map(({ code, phone, postal, hasLetters }) => ({
    countryCode: code,
    countryName: countryName(code, language),
    ISD: phone,
    MinPostalLength: postal[0],
    PostalLength: postal[1],
    isAlphaNumeric: yes(hasLetters),
    isDefault: yes(code === countryOf(oemCode)),
  }));
}

/** Converts a date to the form of profiles, "2001-05-31 00:00:00". Empty if there is none. */
function birthday(text: string): string {
  if (!text) return '';
  // Takes the first ten characters, so "2001-05-31T12:00" becomes "2001-05-31 00:00:00".
  // "2001-13-01" fits the pattern but has no such month, and is refused.
  const day = /^\d{4}-\d\d-\d\d/.exec(text)?.[0];
  if (!day || Number.isNaN(Date.parse(day))) throw new Refusal('"dateofbirth" has to be a date.');
  return `${day} 00:00:00`;
}
