import type { Text } from '#web/document/project';
import { removeEmoji } from '#web/document/texts/emoji';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

/** Removes emojis and, if a typeface is given, the characters that it can't draw. */
export const withoutUnprintable = (words: string, face?: string): string => {
  const kept = removeEmoji(words);
  return face ? stripInvalidChars(kept, face) : kept;
};

/** Returns the part of a typed text that can be printed, in capitals if the text has them. */
export function printable(typed: string, text: Text): string {
  const kept = withoutUnprintable(typed, fontFace(text));
  return text.upperCase ? kept.toUpperCase() : kept;
}

/** Removes the characters of a text that would leave gaps or boxes in print. */
export function withoutMissingCharacters(text: Text): Text {
  const kept = withoutUnprintable(text.text, fontFace(text));
  return kept === text.text ? text : { ...text, text: kept, styles: undefined };
}
