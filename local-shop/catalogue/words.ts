import { textsOf } from '../store/texts';

/**
 * A text in German and English. `texts/words.<language>.json` has the translations to other languages, with the English
 * text as key.
 */
export type Words = readonly [german: string, english: string];

export function say([german, english]: Words, language: string): string {
  if (language === 'de') return german;
  return (language !== 'en' && translated(english, language)) || english;
}

/** Translates an English text. Keys of the translations can have "%d" in place of numbers. */
function translated(english: string, language: string): string | undefined {
  const words = (textsOf('words', language) ?? {}) as Partial<Record<string, string>>;
  const numbers = english.match(/\d+/g) ?? [];
  return words[english] ?? words[english.replace(/\d+/g, '%d')]?.replace(/%d/g, () => numbers.shift() ?? '');
}
