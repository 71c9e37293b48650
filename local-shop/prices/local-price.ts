import { type Edition, editionOf } from '#editions/editions';
import { formatPrice, priceFormat } from '#editions/prices';

/** What a euro is in each currency, and the steps in which amounts below ten and larger ones go. */
const currencies: Readonly<Record<Edition['currency'], readonly [rate: number, small: number, large: number]>> = {
  EUR: [1, 0.01, 0.01],
  GBP: [0.9, 0.01, 0.05],
  CHF: [1.1, 0.01, 0.05],
  DKK: [7.5, 0.05, 1],
  SEK: [11.5, 0.1, 1],
};

/** An amount in euros, as the shop keeps its prices, in an edition's money and rounded as prices are there. */
export function localPrice(euros: number, oemCode: string): number {
  const [rate, small, large] = currencies[editionOf(oemCode).currency];
  const amount = euros * rate;
  const step = Math.abs(amount) < 10 ? small : large;
  return Number((Math.round(Number((amount / step).toFixed(6))) * step).toFixed(2));
}

/** An amount that is in the edition's money already, as its pages write it. */
export const writtenPrice = (amount: number, oemCode: string): string =>
  formatPrice(amount, priceFormat(editionOf(oemCode)));
