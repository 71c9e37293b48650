/*
 * Keeps customers' postal addresses as JSON text, one row each, and serves the requests that list,
 * save and delete them. Saving passes each sent address through readAddress, updates or inserts
 * its row, and then moves the default marks. For resellers, billsOf is read before and after that
 * loop, and the request is refused if the default billing address has changed.
 */
import type { Area, Shop, User } from '../area';
import { countries, countryName } from '../catalogue/postage';
import { type Fields, Refusal, yes } from '../fields';
import { accountOf, profileOf } from './account';

export const addressTables = `
  create table if not exists addresses (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    fields text not null,
    isShipping integer not null default 0,
    isBilling integer not null default 0
  );`;

/**
 * Country isn't listed here because readAddress checks it against the known country codes instead
 * of copying it.
 */
const names = ['FirstName', 'LastName', 'gender', 'Company', 'Address1', 'Address2', 'City', 'Zip', 'Email', 'Phone'];
const needed = ['LastName', 'Address1', 'City', 'Country'];

interface Stored {
  readonly id: number;
  readonly fields: string;
  readonly isShipping: number;
  readonly isBilling: number;
}

/** The customer's address book. One address is the default for shipping, one for billing. */
export const addresses: Area = {
  'user/getaddress': {
    token: 'user',
    handle: ({ user, language }, shop) => ({
      data: shop.database
        .all<Stored>('select * from addresses where userId = ? order by id', user.id)
        .map((address) => {
          const fields = JSON.parse(address.fields) as Record<string, string>;
          return {
            ID: String(address.id),
            ...fields,
            CountryName: countryName(fields.Country!, language),
            IsDefaultShipping: address.isShipping,
            IsDefaultBilling: address.isBilling,
          };
        }),
      billingAddressEditable: yes(!isBillingFixed(shop, user)),
    }),
  },
  'user/setaddress': {
    token: 'user',
    handle({ data, user }, shop) {
      const { database } = shop;
      // False for ordinary customers and undefined for a reseller without a default billing
      // address, who can therefore still choose a first one. Otherwise it is the row as it was
      // before this request.
      const fixed = isBillingFixed(shop, user) && billsOf(shop, user);
      const sent = data.list('address');
      if (!sent.length) throw new Refusal('"address" is empty.');
      for (const address of sent) {
        // readAddress builds its keys in a fixed order, so equal addresses give equal text. The
        // lookup by fields below depends on that.
        const fields = JSON.stringify(readAddress(address));
        const id = address.text('ID', '');
        if (id) database.owned(user, 'addresses', { id });
        // The cart sends its addresses with every order, so an identical address isn't added again.
        const known =
          id || database.get<Stored>('select id from addresses where userId = ? and fields = ?', user.id, fields)?.id;
        if (known) database.run('update addresses set fields = ? where id = ?', fields, known);
        const place = known || database.run('insert into addresses (userId, fields) values (?, ?)', user.id, fields).id;
        for (const [mark, column] of [
          ['IsDefaultShipping', 'isShipping'],
          ['IsDefaultBilling', 'isBilling'],
        ] as const)
          if (address.text(mark, '') === '1')
            database.run(`update addresses set ${column} = (id = ?) where userId = ?`, place, user.id);
      }
      // With row 7 as the fixed address, marking row 9 makes the ids differ, and editing row 7
      // makes the texts differ. Both are refused.
      const bills = billsOf(shop, user);
      if (fixed && (fixed.id !== bills?.id || fixed.fields !== bills.fields))
        throw new Refusal('The billing address of this account is fixed.');
      return {};
    },
  },
  'user/deleteaddress': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, { database }) {
      const { id } = database.owned<Stored>(user, 'addresses', { id: data.filled('ID') });
      database.run('delete from addresses where id = ?', id);
      return {};
    },
  },
};

/** The billing address of resellers is fixed by their contract. */
const isBillingFixed = (shop: Shop, user: User): boolean => profileOf(accountOf(shop, user.id)).isReseller === true;
const billsOf = ({ database }: Shop, user: User): Stored | undefined =>
  database.get<Stored>('select * from addresses where userId = ? and isBilling', user.id);

/**
 * Values that consist only of spaces count as missing. Optional fields that weren't sent are
 * stored as empty text, and longer ones are cut to 200 characters.
 */
function readAddress(sent: Fields): Record<string, string> {
  const missing = needed.find((name) => !sent.text(name, '').trim());
  if (missing) throw new Refusal(`"${missing}" is missing in the address.`);
  const Country = sent.word(
    'Country',
    countries.map(({ code }) => code),
  );
  return { ...Object.fromEntries(names.map((name) => [name, sent.text(name, '').trim().slice(0, 200)])), Country };
}
