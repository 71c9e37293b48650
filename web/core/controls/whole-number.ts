/** Parses a typed number. Returns NaN for anything but digits, because "1e3" would otherwise count as 1000. */
export const wholeNumber = (typed: string): number => (/^\d+$/.test(typed.trim()) ? Number(typed) : NaN);
