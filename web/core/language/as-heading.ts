/** Capitalizes a month or day that stands alone, such as "Janvier". Within a sentence it may be in lower case. */
export const asHeading = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);
