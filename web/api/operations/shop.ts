import { given, listOf, maybe, record, text } from '../fields';
import { asPhone, lang, oem, post, read } from '../operation';
import { shopSettings } from '../records/shop';
import type { EditionAddresses } from '../records/shop';

/** Settings and texts of the shop, and versions of this program. */
export const shop = {
  getOemSettings: read('setting/oem', 'default', { lastUpdatedDate: '0', oemCode: oem }).answers({
    data: shopSettings,
  }),

  /** Addresses that replace those of the edition. Every field may be missing, and the start doesn't wait for them. */
  loadOemSettings: read('oem/settings', 'default', { domain: text }, { limitMs: 3000 }).answers({
    data: maybe(given<EditionAddresses>()),
  }),

  getTranslatedValues: read('translation/values', 'default', {
    keys: given<readonly string[]>(),
    langCode: lang,
    oemCode: oem,
  }).answers({ data: listOf(record({ key: text, translation: text })) }),

  /** An answer without `data` means that the installed version has to be replaced. */
  getLatesApptVersion: read(
    'device/appversion',
    'default',
    { OEM: oem, langCode: lang, deviceType: text, appVersion: text },
    asPhone,
  ).answers({ data: maybe(given<unknown>()) }),

  getLatestAppDownload: read(
    'device/manageapp',
    'user-or-default',
    {
      deviceType: given<'DesktopApp-Win' | 'DesktopApp-Mac'>(),
      OEM: oem,
      langCode: lang,
      type: 'download',
      appVersion: maybe<string>(),
    },
    asPhone,
  ).answers({ data: record({ deviceUrl: text }) }),

  getFAQList: read('faq/get', 'default', {
    langCode: lang,
    OEM: oem,
    catId: '',
    faqUrl: '',
    searchKey: maybe(''),
    /** Left out in a search. */
    featured: maybe<'Yes'>(),
    clients: () => [{ client: 'Online' }],
  }).answers(),

  getPartnerReferral: read(
    'user/partnerpage',
    'default',
    { referalCode: text, langCode: lang, oemCode: oem },
    { top: { application: 'IPHONE_APP', version: 'v1' } },
  ).answers(),

  updateQRcode: post('qrcodescanner/set', 'default', { id: '', OEM: oem, type: text }).answers(),
};
