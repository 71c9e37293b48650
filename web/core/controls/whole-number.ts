/** The number that somebody typed; NaN for anything but digits, as "1e3" would be a thousand. */
export const wholeNumber = (typed: string): number => (/^\d+$/.test(typed.trim()) ? Number(typed) : NaN);
