import { countryOf, type Edition, editions } from '#editions/editions';
import type { OutsideServices } from '#editions/outside-services';
import { localLibraries } from '#editions/payment-libraries';
import { priceFormat } from '#editions/prices';
import { type ShopKeys, shopKeys } from '#editions/shop-keys';
import { shopParts } from '#editions/shop-parts';
import type { BootFlags } from '#host/bridge-contract';

const languageNames: Record<string, string> = {
  de: 'Deutsch',
  en: 'English',
  fr: 'Français',
  it: 'Italiano',
  es: 'Español',
  nl: 'Nederlands',
  da: 'Dansk',
  sv: 'Svenska',
};

/** Settings that don't come from the shop. Folders are relative to `RESOURCE_URL_AMAZON` and end with a slash. */
export function environmentOf(
  edition: Edition,
  shop: string,
  environmentType = edition.environmentType,
  keys: ShopKeys = shopKeys,
  paymentLibraries = localLibraries(shop),
  partsApart: BootFlags['partsApart'] = {},
) {
  const { oemCode, group, languages, currency } = edition;
  const { backend, site, content, store, resizer } = shopParts(shop, oemCode, partsApart);
  const defaultLang = languages[0];
  const country = countryOf(oemCode);
  const byLanguage = (value: (language: string) => string): Record<string, string> =>
    Object.fromEntries(languages.map((language) => [language.toUpperCase(), value(language)]));

  return {
    environmentType,
    oemCode,
    ROOT_CLASS: group,
    /** Upper case, as the shop writes it; `AppGlobals.lang` is lower case. */
    defaultLang: defaultLang.toUpperCase(),
    arrLanguage: languages.map((language) => ({ lang: language.toUpperCase(), langValue: languageNames[language] })),
    defaultCountryCode: country,

    API_URL: backend,
    DOMAIN: site,
    PAYMENT_LIBRARIES: paymentLibraries,
    /** The payment provider's environment. No money moves in "test". */
    env: environmentType === edition.stageEnvironmentType ? 'test' : 'live',
    /** Authorises calls of customers who are not signed in. */
    GLOBAL_AUTH_KEY: keys.visitor,
    SESSION_LOOKUP_KEY: keys.lookup,
    STRAPI: {
      BASE_URL: content,
      AUTH_KEY: keys.content,
      SUPPORTED_LOCALE: {
        defaultLocale: defaultLang,
        locales: Object.fromEntries(languages.map((language) => [language, language])) as Record<string, string>,
      },
    },

    RESOURCE_URL_AMAZON: `${store}/`,
    RESOURCE_URL_AMAZON_LAMDA: `${resizer}/`,
    RESOURCE_CONTAINER: '',
    LAYOUT_CONTAINER_PHOTOLIST: 'data/projects/',
    FIT_IN_200: 'fit-in/200x200/',
    FIT_IN_400: 'fit-in/400x400/',
    FIT_IN_600: 'fit-in/600x600/',
    FIT_IN_800: 'fit-in/800x800/',
    FIT_IN_1500: 'fit-in/1500x1500/',
    AMAZON_IMAGE_FOLDER_PATH: `products/${oemCode}/`,
    AMAZON_BIGIMAGE_FOLDER_PATH: `products/${oemCode}/`,
    AMAZON_MOBILEIMAGE_FOLDER_PATH: `productCategories/${oemCode}/`,
    PRODUCT_BADGE: 'productbadge/',
    THUMB_BUCKET: 'el-thumbs/',
    PROJECT_NORMAL: 'el-normal/',

    /** Product code for photos that don't belong to a product. */
    productCodeForProjectName: 'EL-1000-2128-v2',

    currency,
    ...priceFormat(edition),
    maxCartValue: 50000,
    stripeLocaleCode: byLanguage((language) => language),
    arrAdyenLocaleCode: byLanguage((language) => `${language}_${country}`),
  };
}

export type Environment = ReturnType<typeof environmentOf>;

/** Flags that the host writes into the page. Without them (in a test or a plain browser), the page runs as VLK-DE. */
const flags = globalThis as Partial<BootFlags>;
const isOurs = ({ environmentType, stageEnvironmentType }: Edition) =>
  [environmentType, stageEnvironmentType].includes(flags.environmentType ?? 'vkde');

/** The edition that this page runs for. */
export const edition: Edition = editions.find(isOurs) ?? editions[0]!;
export const EnvironmentConfig: Environment = environmentOf(
  edition,
  flags.shopAddress ?? '',
  flags.environmentType,
  flags.shopKeys,
  flags.paymentLibraries,
  flags.partsApart,
);

/** Third-party services that this edition uses. */
export const services: OutsideServices = flags.services ?? {};

/** Whether the page runs in the desktop program and not in a browser. */
export const isDesktopProgram = flags.isOffline ?? false;
