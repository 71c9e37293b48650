import { given, listOf, maybe, record, text } from '../fields';
import { shopSettings } from '../records/shop';
import { asPhone, lang, oem, post } from '../operation';
import type { EditionAddresses } from '../records/shop';

/** What the shop says of itself and of this program. */
export const shop = {
  getOemSettings: post('setting/oem', 'default', { lastUpdatedDate: '0', oemCode: oem }).answers({
    data: shopSettings,
  }),

  /** Addresses that replace those of the edition. Everything may be missing, and the start doesn't wait for it. */
  loadOemSettings: post('oem/settings', 'default', { domain: text }, { limitMs: 3000 }).answers({
    data: maybe(given<EditionAddresses>()),
  }),

  getTranslatedValues: post('translation/values', 'default', {
    keys: given<readonly string[]>(),
    langCode: lang,
    oemCode: oem,
  }).answers({ data: listOf(record({ key: text, translation: text })) }),

  /** An answer without `data` means that the installed version has to be replaced. */
  getLatesApptVersion: post(
    'device/appversion',
    'default',
    { OEM: oem, langCode: lang, deviceType: text, appVersion: text },
    asPhone,
  ).answers({ data: maybe(given<unknown>()) }),

  getLatestAppDownload: post(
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

  getFAQList: post('faq/get', 'default', {
    langCode: lang,
    OEM: oem,
    catId: '',
    faqUrl: '',
    searchKey: maybe(''),
    /** Left out in a search. */
    featured: maybe<'Yes'>(),
    clients: () => [{ client: 'Online' }],
  }).answers(),

  getPartnerReferral: post(
    'user/partnerpage',
    'default',
    { referalCode: text, langCode: lang, oemCode: oem },
    { top: { application: 'IPHONE_APP', version: 'v1' } },
  ).answers(),

  updateQRcode: post('qrcodescanner/set', 'default', { id: '', OEM: oem, type: text }).answers(),
};
