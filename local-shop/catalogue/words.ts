import { readFileSync } from 'node:fs';

/** A text of the shop, in German and in English. `french.json` has the French one; other languages get the English. */
export type Words = readonly [german: string, english: string];

/** The languages in which the shop itself writes. */
export type Spoken = 'de' | 'en' | 'fr';
export const spoken = (language: string): Spoken => (language === 'de' || language === 'fr' ? language : 'en');

const french = JSON.parse(readFileSync(new URL('french.json', import.meta.url), 'utf8')) as Partial<
  Record<string, string>
>;

export function say([german, english]: Words, language: string): string {
  if (language === 'de') return german;
  return (language === 'fr' && inFrench(english)) || english;
}

/** Texts that are put together stand there with "%d" in place of their numbers. */
function inFrench(english: string): string | undefined {
  const numbers = english.match(/\d+/g) ?? [];
  return french[english] ?? french[english.replace(/\d+/g, '%d')]?.replace(/%d/g, () => numbers.shift() ?? '');
}
