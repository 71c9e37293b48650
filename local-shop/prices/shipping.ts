import { cents, sum } from './money';
import type { PriceRecord, ProductZone } from './price-record';

export interface Parcel {
  readonly productCode: string;
  readonly quantity: number;
  readonly record: PriceRecord;
}

export interface ShippingCost {
  readonly shipping: number;
  readonly handling: number;
}

/**
 * Shipping conditions of a product for a country. If the shipping type isn't available, returns the country's first
 * one.
 */
export const zoneFor = (record: PriceRecord, country: string, type: string): ProductZone | undefined => {
  const zones = record.productZone.filter((zone) => zone.countryCode === country);
  return zones.find((zone) => zone.shippingType === type) ?? zones[0];
};

/**
 * Shipping costs of each line in cents. Of the products that are shipped together, the most expensive one pays the
 * price of a first item, and all other items pay the lower price. A product in several lines is charged on its first
 * line. Undefined if a line can't be sent to the country.
 */
export function shippingCosts(
  lines: readonly Parcel[],
  country: string,
  type: string,
): readonly ShippingCost[] | undefined {
  const products = new Map<string, { pieces: number; zone: ProductZone; record: PriceRecord }>();
  for (const { productCode, quantity, record } of lines) {
    const zone = zoneFor(record, country, type);
    if (!zone) return undefined;
    const product = products.get(productCode) ?? { pieces: 0, zone, record };
    // A package counts as one item, whatever it contains.
    product.pieces += record.isPackage === 'Yes' ? 1 : Math.max(1, quantity);
    products.set(productCode, product);
  }
  const entries = [...products.entries()].map(([code, product]) => ({ code, ...product }));

  const charge = (group: 'shippingGroup' | 'handlingGroup', first: keyof ProductZone, more: keyof ProductZone) => {
    const costs = new Map<string, number>();
    for (const name of new Set(entries.map((entry) => entry.record[group]))) {
      // Products without a handling group have no handling fee.
      if (group === 'handlingGroup' && !name) continue;
      const together = entries.filter((entry) => entry.record[group] === name);
      const price = (entry: (typeof together)[number]) => Number(entry.zone[first]);
      const highest = Math.max(...together.map(price));
      // If several products are equally expensive, the first one pays the full postage, the last one the full handling
      // fee.
      const isDearest = (entry: (typeof together)[number]) => price(entry) === highest;
      const dearest = group === 'handlingGroup' ? together.findLast(isDearest) : together.find(isDearest);
      for (const entry of together) {
        const { pieces, zone } = entry;
        const leads = entry === dearest && Number(zone[first]) > 0;
        costs.set(
          entry.code,
          leads ? cents(zone[first]) + (pieces - 1) * cents(zone[more]) : pieces * cents(zone[more]),
        );
      }
    }
    return costs;
  };
  const shipping = charge('shippingGroup', 'firstPrice', 'additionalPrice');
  const handling = charge('handlingGroup', 'handlingFee', 'additionalHandlingFee');

  return lines.map(({ productCode }, index) => {
    const isFirst = lines.findIndex((line) => line.productCode === productCode) === index;
    return {
      shipping: isFirst ? (shipping.get(productCode) ?? 0) : 0,
      handling: isFirst ? (handling.get(productCode) ?? 0) : 0,
    };
  });
}

export const totalShipping = (costs: readonly ShippingCost[]): ShippingCost => ({
  shipping: sum(costs.map((cost) => cost.shipping)),
  handling: sum(costs.map((cost) => cost.handling)),
});
