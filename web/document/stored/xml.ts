/** Characters that XML has no way to write: most control characters and halves of surrogate pairs. */
// oxlint-disable-next-line no-control-regex
const unwritable = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu;
/** What must be escaped in attributes and plain texts. Parsers turn bare line breaks in attributes into blanks. */
const special = /[&<>"'\t\n\r]/g;
const needsCare = /[^\u0020\u0021\u0023-\u0025\u0028-\u003B\u003D\u003F-\uD7FF]/;

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
};

/** A text for attributes and elements, without the characters that XML can't hold. */
export function escapeXml(text: string): string {
  if (!needsCare.test(text)) return text;
  return text
    .replace(unwritable, '')
    .replace(special, (character) => entities[character] ?? `&#${character.charCodeAt(0)};`);
}

/** What a section can't hold as it is. Most texts have nothing of it, and long ones are written at each save. */
// oxlint-disable-next-line no-control-regex
const needsSplitting = /\]\]>|[\u0000-\u0008\u000B\u000C\u000E-\u001F\uD800-\uDFFF\uFFFE\uFFFF]/;

/** A text as it is, markup included. An end mark inside it is split over two sections. */
export const cdata = (text: string): string =>
  `<![CDATA[${needsSplitting.test(text) ? text.replace(unwritable, '').replaceAll(']]>', ']]]]><![CDATA[>') : text}]]>`;

/** Whether a section gives the text back as it was: parsers also make one line break of each kind of them. */
export const survivesCdata = (text: string): boolean =>
  !needsCare.test(text) || !(text.includes('\r') || text.search(unwritable) >= 0);

/** A value as JSON that XML can hold. JSON itself already escapes all unwritable characters but two. */
export const jsonForXml = (value: unknown): string =>
  JSON.stringify(value).replace(/[\uFFFE\uFFFF]/g, (character) => (character === '\uFFFE' ? '\\uFFFE' : '\\uFFFF'));

/** A document as older programs wrote it, without the characters that keep a parser from reading it. */
export const withoutUnwritable = (xml: string): string => xml.replace(unwritable, '');

/** All that can stand behind the point: documents have tens of thousands of lengths, and looking them up is fastest. */
const decimals = Array.from({ length: 10_000 }, (_, step) => `.${String(step).padStart(4, '0')}`);

/** A length with exactly four decimals. What isn't a number is written as zero, so that a save never fails on it. */
export function returnUpto4Decimal(value: number): string {
  // Rounded before the sign is split off: a length counted from another corner must round the same way.
  const signed = Math.round(value * 10_000);
  if (!signed) return '0.0000';
  const steps = Math.abs(signed);
  const whole = Math.floor(steps / 10_000);
  return (signed < 0 ? '-' : '') + whole + decimals[steps - whole * 10_000];
}

/** What a length is once it was written and read. */
export const roundedLength = (value: number): number => Math.round(value * 10_000) / 10_000 || 0;

/** A number as short as it can be said, rounded to four decimals. */
export const plainNumber = (value: number): string => String(roundedLength(value));
