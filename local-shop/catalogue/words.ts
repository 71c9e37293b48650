import { textsOf } from '../store/texts';

/** A text of the shop, in German and in English. `texts/words.<language>.json` has it in the others, by the English. */
export type Words = readonly [german: string, english: string];

export function say([german, english]: Words, language: string): string {
  if (language === 'de') return german;
  return (language !== 'en' && translated(english, language)) || english;
}

/** The text in another language. Where numbers stand in it, the table has "%d". */
function translated(english: string, language: string): string | undefined {
  const words = (textsOf('words', language) ?? {}) as Partial<Record<string, string>>;
  const numbers = english.match(/\d+/g) ?? [];
  return words[english] ?? words[english.replace(/\d+/g, '%d')]?.replace(/%d/g, () => numbers.shift() ?? '');
}
