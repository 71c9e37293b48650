import type { Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

/**
 * Pictures that count as characters, also figures on keys: no typeface of ours has them, and printing would leave a box in
 * their place. Signs that are seen nowhere say how one looks, or join it to the next. Three signs of the law count as pictures,
 * too, but are letters like others.
 */
const EMOJI =
  /(?<=[©®™])\uFE0F|(?![©®™])(?:[#-9]\uFE0F?\u20E3|[\p{Extended_Pictographic}\u2190-\u21FF\u2600-\u27BF\u{10000}-\u{10FFFF}])[\uFE0F\u200D]*/gu;

export const removeEmoji = (text: string): string => text.replace(EMOJI, '');

/** What can be printed of the words that are typed into a text, in capitals where it has them. */
export function printable(typed: string, text: Text): string {
  const kept = stripInvalidChars(removeEmoji(typed), fontFace(text));
  return text.upperCase ? kept.toUpperCase() : kept;
}

/** What a field for a title or a name says. Emojis leave it, and the cursor stays where it was. */
export function withoutEmoji(field: HTMLInputElement): string {
  const kept = removeEmoji(field.value);
  if (kept !== field.value) {
    const caret = removeEmoji(field.value.slice(0, field.selectionEnd ?? undefined)).length;
    field.value = kept;
    field.setSelectionRange(caret, caret);
  }
  return kept;
}
