import type { languages } from '#editions/pages';

type Language = (typeof languages)[number];
/** The editors speak two more, which no edition offers yet. */
type EditorLanguage = Language | 'br' | 'jp';

/** Texts of the pages by their keys, each in every language. */
export type Words = Readonly<
  Record<string, Readonly<Record<Language, string> & Partial<Record<EditorLanguage, string>>>>
>;

/** Those of the editors. */
export type EditorWords = Readonly<Record<string, Readonly<Record<EditorLanguage, string>>>>;
