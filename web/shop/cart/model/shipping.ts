import { type Country, shippingCountry } from '#web/api/country';
import { roundToCents } from '#web/api/price';
import type { ProductZone } from '#web/api/records/price';
import type { CartLine } from './cart-line';

/** A country to which the whole cart can be sent, with the shipping types that all lines support. */
export interface ShippingCountry extends Country {
  readonly shippingTypes: readonly string[];
}

/**
 * Returns the countries to which every line can be sent, in the order of the first line. A line has no shipping
 * conditions for other countries.
 */
export function commonCountries(lines: readonly CartLine[]): ShippingCountry[] {
  const [first, ...others] = lines.map(({ prices: { zoneCountries, productZone } }) =>
    zoneCountries.filter(({ code }) => productZone.some(({ countryCode }) => countryCode === code)),
  );
  return (first ?? []).flatMap((country) => {
    const same = others.map((countries) => countries.find(({ code }) => code === country.code));
    if (same.includes(undefined)) return [];
    const types = (text = '') => text.split(',').filter(Boolean);
    const shippingTypes = types(country.shippingType).filter((type) =>
      same.every((each) => types(each?.shippingType).includes(type)),
    );
    return [{ ...shippingCountry(country), shippingTypes }];
  });
}

/** Whether each line can be sent somewhere, but not all of them to the same country. */
export const mustBeSentApart = (lines: readonly CartLine[]): boolean =>
  !commonCountries(lines).length && lines.length > 1 && lines.every((line) => commonCountries([line]).length > 0);

/** Returns the conditions for sending a product to a country, by default those of the country's first shipping type. */
export function zoneOf({ prices }: CartLine, country: string, type: string): ProductZone | undefined {
  const zones = prices.productZone.filter((zone) => zone.countryCode === country);
  return zones.find((zone) => zone.shippingType === type) ?? zones[0];
}

export interface LineCosts {
  readonly shipping: number;
  readonly handling: number;
}

/** A price that a zone doesn't name counts as 1. */
const priceIn = (zone: ProductZone, field: keyof ProductZone): number => {
  const price: string | undefined = zone[field];
  return price === undefined || price === null || Number.isNaN(Number(price)) ? 1 : Number(price);
};

interface Parcel {
  readonly productCode: string;
  readonly pieces: number;
  readonly line: CartLine;
  readonly zone: ProductZone;
}

/**
 * Returns the shipping costs of each line. Products of a group are sent together: the most expensive one is charged
 * once at the price of a first piece, every other piece at the lower price. A product in several lines is charged on
 * the first of them.
 */
export function shippingCosts(lines: readonly CartLine[], country: string, type: string): readonly LineCosts[] {
  const parcels = new Map<string, Parcel>();
  for (const line of lines) {
    const { productCode, quantity } = line.item;
    const zone = zoneOf(line, country, type);
    if (!zone) continue;
    // A package travels as one piece, however many it holds.
    const pieces = line.prices.isPackage === 'Yes' ? 1 : Math.max(1, Number(quantity));
    const known = parcels.get(productCode);
    parcels.set(productCode, known ? { ...known, pieces: known.pieces + pieces } : { productCode, pieces, line, zone });
  }
  const all = [...parcels.values()];
  const shipping = charge(all, 'shippingGroup', 'firstPrice', 'additionalPrice');
  const handling = charge(
    // Goods without a group need no special packaging.
    all.filter(({ line }) => line.prices.handlingGroup),
    'handlingGroup',
    'handlingFee',
    'additionalHandlingFee',
  );
  return lines.map(({ item: { productCode } }, index) => {
    const isFirst = lines.findIndex(({ item }) => item.productCode === productCode) === index;
    const cost = (costs: ReadonlyMap<string, number>) => (isFirst && costs.get(productCode)) || 0;
    return { shipping: cost(shipping), handling: cost(handling) };
  });
}

function charge(
  parcels: readonly Parcel[],
  group: 'shippingGroup' | 'handlingGroup',
  first: keyof ProductZone,
  more: keyof ProductZone,
): ReadonlyMap<string, number> {
  const dearest = new Map<string, Parcel>();
  for (const parcel of parcels) {
    const name = parcel.line.prices[group];
    const price = priceIn(parcel.zone, first);
    const highest = dearest.get(name);
    const isDearer = price > (highest ? priceIn(highest.zone, first) : 0);
    // Of equally expensive products, the first one is charged the full postage, but the last one the full packaging.
    if (isDearer || (group === 'handlingGroup' && highest && price === priceIn(highest.zone, first)))
      dearest.set(name, parcel);
  }
  return new Map(
    parcels.map((parcel) => {
      const { productCode, pieces, zone, line } = parcel;
      const leads = dearest.get(line.prices[group]) === parcel;
      const further = priceIn(zone, more);
      const cost = leads ? priceIn(zone, first) + (pieces - 1) * further : pieces * further;
      return [productCode, roundToCents(cost)];
    }),
  );
}
