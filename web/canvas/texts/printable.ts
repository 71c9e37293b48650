import type { Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

/**
 * Emojis, including digits on keycaps. None of our fonts have them, and printing would leave a box in their place. The
 * invisible characters that modify or join emojis are included. ©, ® and ™ count as emojis in Unicode, but are ordinary
 * letters here.
 */
const EMOJI =
  /(?<=[©®™])\uFE0F|(?![©®™])(?:[#-9]\uFE0F?\u20E3|[\p{Extended_Pictographic}\u2190-\u21FF\u2600-\u27BF\u{10000}-\u{10FFFF}])[\uFE0F\u200D]*/gu;

export const removeEmoji = (text: string): string => text.replace(EMOJI, '');

/** Returns the part of a typed text that can be printed, in capitals if the text has them. */
export function printable(typed: string, text: Text): string {
  const kept = stripInvalidChars(removeEmoji(typed), fontFace(text));
  return text.upperCase ? kept.toUpperCase() : kept;
}

/** Removes emojis from a field for a title or name and returns its value. The cursor keeps its place. */
export function withoutEmoji(field: HTMLInputElement): string {
  const kept = removeEmoji(field.value);
  if (kept !== field.value) {
    const caret = removeEmoji(field.value.slice(0, field.selectionEnd ?? undefined)).length;
    field.value = kept;
    field.setSelectionRange(caret, caret);
  }
  return kept;
}
