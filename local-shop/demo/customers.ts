import type { Account } from '../accounts/account';
import { hashPassword } from '../accounts/passwords';
import type { Shop, User } from '../area';
import { giveMoreAlbums } from './albums';
import { createDemoData } from './belongings';

/** The password of every demo customer who has one. */
const demoPassword = 'Fotobuch1';

type Row = Partial<Omit<Account, 'id' | 'password' | 'profile'>> & {
  readonly name: string;
  readonly hasPassword?: false;
  readonly isReseller?: true;
};

/** One customer for each possible result of signing in. */
const customers: Readonly<Record<string, Row>> = {
  'clara@example.com': { name: 'Clara Lindner', newsletter: 1, newsletterSince: '2026-03-12 18:20:00' },
  'felix@example.com': { name: 'Felix Brandt' },
  'nora@example.com': { name: 'Nora Winter', kind: 'Nonverified' },
  /** Has to open the mailed link before signing in. */
  'wim@example.com': { name: 'Wim de Boer', kind: 'Nonverified', status: 'Unconfirmed' },
  'bruno@example.com': { name: 'Bruno Hart', status: 'Blocked' },
  'tina@example.com': { name: 'Tina Sommer', hasAcceptedTerms: 0 },
  'otto@example.com': { name: 'Otto Kern', hasPassword: false },
  'dora@example.com': { name: 'Dora Feld', isDesigner: 1 },
  'lena@example.com': { name: 'Lena Vogt' },
  'karl@example.com': { name: 'Karl Brenner', allowedPhotos: 10 },
  /** Customer of the DV brand's old shop, from which her projects and photos haven't been moved yet. */
  'olga@example.com': { name: 'Olga Stein', migrated: 'No' },
  'rita@example.com': { name: 'Rita Kaufmann', isReseller: true },
};

const addresses: Readonly<Record<string, readonly (readonly string[])[]>> = {
  'clara@example.com': [
    ['Clara', 'Lindner', 'Female', '', 'Lindenstraße', '14', '50674', 'Köln', 'DE', '+49-2215550142'],
    ['Clara', 'Lindner', 'Female', 'Lindner & Roth Architekten', 'Hafenweg', '3', '48155', 'Münster', 'DE', ''],
    ['Rosa', 'Lindner', 'Female', '', 'Getreidegasse', '20', '5020', 'Salzburg', 'AT', '+43-6625550110'],
  ],
  'rita@example.com': [
    ['Rita', 'Kaufmann', 'Female', 'Kaufmann Fotohandel', 'Marktplatz', '9', '50667', 'Köln', 'DE', '+49-2215550199'],
  ],
};

/** Creates the demo customers in an empty shop. The first one gets photos, projects and orders. */
export async function createDemoCustomers(shop: Shop, oemCode = 'VLK-DE'): Promise<void> {
  const { database, now } = shop;
  const password = hashPassword(demoPassword);
  const users = database.transaction(() =>
    Object.entries(customers).map(([email, { name, hasPassword, isReseller, ...more }]): User => {
      const [FirstName, ...rest] = name.split(' ');
      const row = { kind: 'Normal', hasAcceptedTerms: 1, ...more, email, oemCode } as const;
      const id = database.insert('users', {
        ...row,
        password: hasPassword === false ? '' : password,
        profile: JSON.stringify({ FirstName, LastName: rest.join(' '), Country: 'DE', isReseller }),
        created: now().toISOString(),
      });
      return { ...row, id: String(id) };
    }),
  );
  const [clara, felix] = users as [User, User];
  for (const { id: userId, email: Email } of users)
    addresses[Email]?.forEach((address, index) => {
      const [FirstName, LastName, gender, Company, Address1, Address2, Zip, City, Country, Phone] = address;
      const name = { FirstName, LastName, gender, Company };
      const fields = JSON.stringify({ ...name, Address1, Address2, City, Zip, Email, Phone, Country });
      database.insert('addresses', { userId, fields, isShipping: !index, isBilling: !index });
    });
  await createDemoData(shop, clara, felix);
  await giveMoreAlbums(shop, users);
}
