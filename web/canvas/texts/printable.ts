import type { Text } from '#web/document/project';
import { removeEmoji } from '#web/document/texts/emoji';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

/** Line breaks within a paragraph, as presentations and letters put them on the clipboard. */
const softBreaks = /[\v\u2028]/g;

/** Control characters, which files on the clipboard may contain. Nothing can draw them, and XML can't hold them. */
// oxlint-disable-next-line no-control-regex
const controls = /[\u0000-\u0008\u000C\u000E-\u001F\u007F-\u009F]/g;

/**
 * Removes emojis, control characters and, if a typeface is given, the characters that it can't draw. Letters whose
 * accents are characters of their own, as in names of files, become ordinary letters.
 */
export const withoutUnprintable = (words: string, face?: string): string => {
  const composed = words.normalize('NFC');
  const kept = removeEmoji(composed.replace(softBreaks, '\n').replace(controls, ''));
  return face ? stripInvalidChars(kept, face) : kept;
};

/** Whether characters were left out of a text, so that the customer has to be told. */
export const hasLost = (kept: string, typed: string): boolean => kept.length < typed.normalize('NFC').length;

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
