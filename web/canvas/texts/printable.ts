import type { Text } from '#web/document/project';
import { removeEmoji } from '#web/document/texts/emoji';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

const withoutUnprintable = (words: string, text: Text): string => stripInvalidChars(removeEmoji(words), fontFace(text));

/** Returns the part of a typed text that can be printed, in capitals if the text has them. */
export function printable(typed: string, text: Text): string {
  const kept = withoutUnprintable(typed, text);
  return text.upperCase ? kept.toUpperCase() : kept;
}

/** Removes the characters of a text that would leave gaps or boxes in print. */
export function withoutGaps(text: Text): Text {
  const kept = withoutUnprintable(text.text, text);
  return kept === text.text ? text : { ...text, text: kept, styles: undefined };
}
