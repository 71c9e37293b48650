/** A text of the catalogue, in German and in English. Other languages get the English one. */
export type Words = readonly [german: string, english: string];

export const say = (words: Words, language: string): string => words[language === 'de' ? 0 : 1];
