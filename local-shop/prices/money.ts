/**
 * Converts an amount to whole cents. It is rounded to a tenth of a cent first, so that 1.005, which has no exact binary
 * representation, becomes 1.01 as on the customer's screen.
 */
export const cents = (amount: number | string): number => Math.round(Math.round(Number(amount) * 1000) / 10);

export const sum = (amounts: readonly number[]): number => amounts.reduce((total, amount) => total + amount, 0);

/** The tax that a gross amount contains. */
export const containedTax = (grossCents: number, percent: number): number =>
  Math.round(grossCents - grossCents / (1 + percent / 100));
