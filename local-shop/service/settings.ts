import { type Edition, editionOf, editions } from '#editions/editions';
import { pagePaths } from '#editions/pages';
import { hasOldShop } from '../accounts/old-shop';
import type { Area } from '../area';
import { Refusal, yes } from '../fields';

export const settingTables = `
  create table if not exists installers (
    oemCode text not null,
    deviceType text not null,
    deviceUrl text not null,
    primary key (oemCode, deviceType)
  );`;

/** Bank account for payments in advance. It is fictitious, like the company. */
export const bankAccountOf = (oemCode: string) => ({
  owner: editionOf(oemCode).legalLine.replace('© ', ''),
  iban: 'DE00 0000 0000 0000 0000 00',
  bic: 'XXXXDEXXXXX',
});

/** Older versions of the program have to be updated before they can be used. */
const oldestVersion = '1.0.0';

/** The settings of an edition, and the version of the program that it offers. */
export const settings: Area = {
  'oem/settings': {
    token: 'default',
    handle({ data, oemCode }, { url }) {
      const edition = editionOfDomain(data.text('domain', '')) ?? editionOf(oemCode);
      const [defaultLanguage] = edition.languages;
      return {
        data: {
          oem_code: edition.oemCode,
          settings: {
            cdn: { cdn_resource_url: `${url}/store`, cdn_lambda_url: `${url}/resizer` },
            site_url: `${url}/site`,
            default_language: defaultLanguage,
            url: pageTable(edition),
          },
        },
      };
    },
  },
  'setting/oem': {
    token: 'default',
    handle: ({ oemCode }, { paymentOptions }) => ({
      data: {
        newsLetterOptIn: 'Double',
        isMigrationRedirect: yes(hasOldShop(oemCode)),
        isMigrationActive: yes(hasOldShop(oemCode)),
        paymentOptions,
        clientId: 'local',
        paypalAction: 'serverSide',
        payPalIntentType: 'authorize',
        stripeClientKey: 'local',
        stripePaymentType: 'intent',
        bankAccount: bankAccountOf(oemCode),
      },
    }),
  },
  /** A reply without data tells the program that it is too old to continue. */
  'device/appversion': {
    token: 'default',
    handle({ data }) {
      const appVersion = data.text('appVersion', oldestVersion);
      const isSupported = appVersion.localeCompare(oldestVersion, 'en', { numeric: true }) >= 0;
      return isSupported ? { data: { appVersion, isMandatory: 'No' } } : {};
    },
  },
  'device/manageapp': {
    token: 'either',
    handle({ data, oemCode }, { database }) {
      const deviceType = data.word('deviceType', ['DesktopApp-Win', 'DesktopApp-Mac']);
      if (data.word('type', ['download', 'upload']) === 'upload') {
        const deviceUrl = data.filled('deviceUrl');
        if (!/^https?:\/\//.test(deviceUrl)) throw new Refusal('"deviceUrl" has to be an address.');
        database.run('insert or replace into installers values (?, ?, ?)', oemCode, deviceType, deviceUrl);
        return {};
      }
      const installer = database.get<{ deviceUrl: string }>(
        'select deviceUrl from installers where oemCode = ? and deviceType = ?',
        ...[oemCode, deviceType],
      );
      if (!installer) throw new Refusal('There is no installer yet.');
      return { data: installer };
    },
  },
};

/** Paths of the pages in every language, such as "CART_PREVIEW": [{ de: "warenkorb" }, …] */
function pageTable(edition: Edition): Record<string, Record<string, string>[]> {
  const paths = edition.languages.map((language) => [language, pagePaths(edition, language)] as const);
  return Object.fromEntries(
    Object.keys(paths[0]![1]).map((key) => [
      key,
      paths.map(([language, byKey]) => ({ [language]: byKey[key as keyof typeof byKey] })),
    ]),
  );
}

/** Finds the edition for one of the program's own domains, such as "vlk-de.example.com". */
const editionOfDomain = (domain: string): Edition | undefined =>
  editions.find(({ oemCode }) => domain.toLowerCase().startsWith(`${oemCode.toLowerCase()}.`));
