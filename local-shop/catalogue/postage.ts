import { countryOf, editions } from '#editions/editions';
import { yes } from '../fields';
import { localPrice } from '../prices/local-price';
import type { Product } from './products/product';

interface Country {
  readonly code: string;
  readonly phone: string;
  /** Minimum and maximum length of postal codes. */
  readonly postal: readonly [number, number];
  readonly hasLetters?: boolean;
  /** VAT in percent, for books and for everything else. */
  readonly vat: { readonly book: number; readonly rest: number };
  /** Delivery days by post. `far` is the distance from Germany, in steps that raise the postage. */
  readonly days: number;
  readonly far: number;
}

const country = (
  code: string,
  phone: string,
  postal: [number, number],
  book: number,
  rest: number,
  days: number,
  far: number,
): Country => ({ code, phone, postal, vat: { book, rest }, days, far });

const known: readonly Country[] = [
  country('DE', '+49', [5, 5], 7, 19, 2, 0),
  country('AT', '+43', [4, 4], 10, 20, 3, 1),
  country('CH', '+41', [4, 4], 2.6, 8.1, 4, 4),
  { ...country('GB', '+44', [5, 8], 0, 20, 6, 5), hasLetters: true },
  country('FR', '+33', [5, 5], 5.5, 20, 4, 3),
  { ...country('NL', '+31', [6, 7], 9, 21, 3, 2), hasLetters: true },
  country('BE', '+32', [4, 4], 6, 21, 3, 2),
  country('DK', '+45', [4, 4], 25, 25, 3, 2),
  country('ES', '+34', [5, 5], 4, 21, 5, 4),
  { ...country('IE', '+353', [7, 8], 0, 23, 6, 5), hasLetters: true },
  country('IT', '+39', [5, 5], 4, 22, 4, 3),
  country('SE', '+46', [5, 6], 6, 25, 4, 3),
];

/** Countries to which the shop delivers. An edition's home country that isn't in `known` gets default values. */
export const countries: readonly Country[] = [
  ...known,
  ...[...new Set(editions.map(({ oemCode }) => countryOf(oemCode)))]
    .filter((home) => !known.some(({ code }) => code === home))
    .map((home) => ({ ...country(home, '', [3, 10], 20, 20, 5, 4), hasLetters: true })),
];

/**
 * Postage in euros: the first item, each further item, the surcharge for express, and the surcharge for each step of
 * distance.
 */
export const parcels = {
  LETTER: { first: 2.95, more: 0.5, express: 6, abroad: 0.5 },
  PARCEL: { first: 4.95, more: 1, express: 7, abroad: 1 },
  ROLL: { first: 5.95, more: 0.5, express: 7, abroad: 1 },
  LARGE: { first: 7.95, more: 2.5, express: null, abroad: 1.6 },
} as const;

/**
 * Distance between a country and the edition's home country, in steps. Delivery within the home country has no
 * surcharge.
 */
function distance(to: Country, oemCode: string): number {
  const home = countries.find(({ code }) => code === countryOf(oemCode));
  return to === home ? 0 : Math.max(to.far, home?.far ?? 0);
}

/** Handling fees for products that need a padded crate. */
const crates = { GLASS: { first: 4.9, more: 2.5 } };

/** Converts a catalogue price to the edition's currency. */
export const money = (euros: number, oemCode: string): string => localPrice(euros, oemCode).toFixed(2);

export function countryName(code: string, language: string): string {
  return new Intl.DisplayNames(language, { type: 'region' }).of(code) ?? code;
}

export const shippingTypes = (parcel: Product['parcel']): readonly string[] =>
  parcels[parcel].express === null ? ['MAIL'] : ['MAIL-EXPRESS', 'MAIL'];

export const zoneCountries = (parcel: Product['parcel'], language: string) =>
  countries.map(({ code, phone, postal, hasLetters }, index) => ({
    id: String(index + 1),
    code,
    country: countryName(code, language),
    shippingType: shippingTypes(parcel).join(','),
    minPostalLength: postal[0],
    maxPostalLength: postal[1],
    ISD: phone,
    isAlphaNumeric: yes(hasLetters),
  }));

/** Tax and postage of a product for each country and shipping type, in the edition's currency. */
export const productZone = ({ parcel, handling, vat }: Pick<Product, 'parcel' | 'handling' | 'vat'>, oemCode: string) =>
  countries.flatMap((to) =>
    shippingTypes(parcel).map((shippingType) => {
      const { first, more, express, abroad } = parcels[parcel];
      const crate = handling ? crates[handling] : { first: 0, more: 0 };
      const tax = to.vat[vat ?? 'rest'].toFixed(2);
      return {
        countryCode: to.code,
        shippingType,
        productVat: tax,
        shippingVat: tax,
        firstPrice: money(
          first + distance(to, oemCode) * abroad + (shippingType === 'MAIL' ? 0 : (express ?? 0)),
          oemCode,
        ),
        additionalPrice: money(more, oemCode),
        handlingFee: money(crate.first, oemCode),
        additionalHandlingFee: money(crate.more, oemCode),
        handlingVat: tax,
      };
    }),
  );

export interface DeliveryTime {
  readonly xmas_order_deadline: string;
  readonly productionTimeDays: number;
  readonly deliveryDays: number;
}

/** Working days for production and delivery, by shipping type. */
export const deliveryTimes = (
  { parcel, days, deadline }: Product,
  countryCode: string,
): Record<string, DeliveryTime[]> =>
  Object.fromEntries(
    shippingTypes(parcel).map((type) => {
      const transitDays = type === 'MAIL' ? (countries.find(({ code }) => code === countryCode)?.days ?? 5) : 1;
      return [type, [{ xmas_order_deadline: nextDay(deadline), productionTimeDays: days, deliveryDays: transitDays }]];
    }),
  );

/** The next date with this month and day: "02-10" becomes "2027-02-10". */
function nextDay(day: string | undefined): string {
  if (!day) return '';
  const today = new Date().toISOString();
  const year = Number(today.slice(0, 4));
  return `${day >= today.slice(5, 10) ? year : year + 1}-${day}`;
}
