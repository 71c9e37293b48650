/** "Janvier": months and days that stand alone begin with a capital, also where a sentence has them small. */
export const asHeading = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1);
