import type { Text } from '#web/document/project';
import { fontFace } from '#web/document/texts/fonts';
import { stripInvalidChars } from './font-glyph-service';

/** Pictures that count as characters: no typeface of ours has them, and printing would leave a box in their place. */
const EMOJI = new RegExp(
  '(?:[\\u0023-\\u0039]\\uFE0F?\\u20E3|[\\u{10000}-\\u{10FFFF}]|[\\u00A9\\u00AE\\u203C\\u2049\\u2122\\u2139\\u2190-\\u21FF' +
    '\\u231A\\u231B\\u2328\\u23CF\\u23E9-\\u23F3\\u23F8-\\u23FA\\u24C2\\u25AA\\u25AB\\u25B6\\u25C0\\u25FB-\\u25FE' +
    '\\u2600-\\u26FF\\u2700-\\u27BF\\u2934\\u2935\\u2B05-\\u2B07\\u2B1B\\u2B1C\\u2B50\\u2B55\\u3030\\u303D\\u3297\\u3299])' +
    // Signs that are seen nowhere say how one looks, or join it to the next.
    '[\\uFE0F\\u200D]*',
  'gu',
);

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
