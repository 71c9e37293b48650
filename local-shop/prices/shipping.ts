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

/** The conditions for sending a product to a country; without the wanted type the country's first. */
export const zoneFor = (record: PriceRecord, country: string, type: string): ProductZone | undefined => {
  const zones = record.productZone.filter((zone) => zone.countryCode === country);
  return zones.find((zone) => zone.shippingType === type) ?? zones[0];
};

/**
 * Cost in cents of each line. Products that travel together pay one first piece, the dearest; every other piece pays
 * the lower price. A product in several lines is charged on its first. Nothing when a line can't be sent there.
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
    // A package travels as one piece, however many it holds.
    product.pieces += record.isPackage === 'Yes' ? 1 : Math.max(1, quantity);
    products.set(productCode, product);
  }
  const entries = [...products.entries()].map(([code, product]) => ({ code, ...product }));

  const charge = (group: 'shippingGroup' | 'handlingGroup', first: keyof ProductZone, more: keyof ProductZone) => {
    const costs = new Map<string, number>();
    for (const name of new Set(entries.map((entry) => entry.record[group]))) {
      // Goods without a handling group need none.
      if (group === 'handlingGroup' && !name) continue;
      const together = entries.filter((entry) => entry.record[group] === name);
      const price = (entry: (typeof together)[number]) => Number(entry.zone[first]);
      const highest = Math.max(...together.map(price));
      // Of equals the first one leads the postage, the last one the packaging.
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
