/** Characters that XML has no way to write: most control characters and halves of surrogate pairs. */
// oxlint-disable-next-line no-control-regex
const unwritable = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu;
/** Escaped in attributes and plain texts. Parsers turn unescaped line breaks in attributes into spaces. */
const special = /[&<>"'\t\n\r]/g;
const needsCare = /[^\u0020\u0021\u0023-\u0025\u0028-\u003B\u003D\u003F-\uD7FF]/;

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
};

/** Escapes a text for attributes and elements, and removes the characters that XML can't hold. */
export function escapeXml(text: string): string {
  if (!needsCare.test(text)) return text;
  return text
    .replace(unwritable, '')
    .replace(special, (character) => entities[character] ?? `&#${character.charCodeAt(0)};`);
}

/** What a CDATA section can't hold. Testing for it first saves time, because few texts have any of it. */
// oxlint-disable-next-line no-control-regex
const needsSplitting = /\]\]>|[\u0000-\u0008\u000B\u000C\u000E-\u001F\uD800-\uDFFF\uFFFE\uFFFF]/;

/** A CDATA section with a text as it is, including markup. An end mark in the text is split over two sections. */
export const cdata = (text: string): string =>
  `<![CDATA[${needsSplitting.test(text) ? text.replace(unwritable, '').replaceAll(']]>', ']]]]><![CDATA[>') : text}]]>`;

/** Whether a CDATA section preserves a text. Parsers also convert all line breaks to one kind. */
export const survivesCdata = (text: string): boolean =>
  !needsCare.test(text) || !(text.includes('\r') || text.search(unwritable) >= 0);

/** A value as JSON that XML can hold. `JSON.stringify` already escapes all unwritable characters but two. */
export const jsonForXml = (value: unknown): string =>
  JSON.stringify(value).replace(/[\uFFFE\uFFFF]/g, (character) => (character === '\uFFFE' ? '\\uFFFE' : '\\uFFFF'));

/** Removes the characters from an older document that prevent parsers from reading it. */
export const withoutUnwritable = (xml: string): string => xml.replace(unwritable, '');

/** All possible decimals. Documents have tens of thousands of lengths, and a table is the fastest way to write them. */
const decimals = Array.from({ length: 10_000 }, (_, step) => `.${String(step).padStart(4, '0')}`);

/** A length with exactly four decimals. Anything but a number becomes zero, so that a save never fails. */
export function returnUpto4Decimal(value: number): string {
  // Rounded before the sign is split off, so that lengths from another corner are rounded the same way.
  const signed = Math.round(value * 10_000);
  if (!signed) return '0.0000';
  const steps = Math.abs(signed);
  const whole = Math.floor(steps / 10_000);
  return (signed < 0 ? '-' : '') + whole + decimals[steps - whole * 10_000];
}

/** The value of a length after it was written and read. */
export const roundedLength = (value: number): number => Math.round(value * 10_000) / 10_000 || 0;

/** A number in its shortest form, rounded to four decimals. */
export const plainNumber = (value: number): string => String(roundedLength(value));
