import { type Edition, editionOf } from '#editions/editions';
import { formatPrice, priceFormat } from '#editions/prices';

/** Exchange rate of the euro, and the steps to which amounts below ten and larger amounts are rounded. */
const currencies: Readonly<Record<Edition['currency'], readonly [rate: number, small: number, large: number]>> = {
  EUR: [1, 0.01, 0.01],
  GBP: [0.9, 0.01, 0.05],
  CHF: [1.1, 0.01, 0.05],
  DKK: [7.5, 0.05, 1],
  SEK: [11.5, 0.1, 1],
};

/**
 * Converts an amount in euros, the currency of the shop's prices, to the edition's currency and rounds it as is usual
 * there.
 */
export function localPrice(euros: number, oemCode: string): number {
  const [rate, small, large] = currencies[editionOf(oemCode).currency];
  const amount = euros * rate;
  const step = Math.abs(amount) < 10 ? small : large;
  return Number((Math.round(Number((amount / step).toFixed(6))) * step).toFixed(2));
}

/** Formats an amount that is already in the edition's currency. */
export const writtenPrice = (amount: number, oemCode: string): string =>
  formatPrice(amount, priceFormat(editionOf(oemCode)));
