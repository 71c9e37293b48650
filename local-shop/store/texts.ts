import { existsSync, readFileSync } from 'node:fs';
import type { Json } from '../fields';

/**
 * Where the shop says of its pages or editors something else than the program does by itself, what it answers and mails,
 * what the payment provider says, and the words of all that is sold.
 */
type Kind = 'pages' | 'editors' | 'messages' | 'payment' | 'words';

const known = new Map<string, Json>();

/** The texts of one kind in one language; nothing when nobody speaks that language. */
export function textsOf(kind: Kind, language: string): Json | undefined {
  const name = `${kind}.${language}.json`;
  const file = new URL(`../texts/${name}`, import.meta.url);
  if (!known.has(name)) {
    if (!/^[a-z]{2}$/.test(language) || !existsSync(file)) return undefined;
    known.set(name, JSON.parse(readFileSync(file, 'utf8')) as Json);
  }
  return known.get(name);
}

/** What the shop itself says, in its replies and mails; "%d" and its like are filled by `values` in their order. */
export const message = (language: string, key: string, ...values: (string | number)[]): string =>
  fill(textsOf('messages', language) ?? textsOf('messages', 'en')!, key, values);

/** The forms and pages of the payment provider. */
export const paymentText = (language: string, key: string, ...values: (string | number)[]): string =>
  fill(textsOf('payment', language) ?? textsOf('payment', 'en')!, key, values);

function fill(texts: Json, key: string, values: (string | number)[]): string {
  let next = 0;
  const text = texts[key];
  return (typeof text === 'string' ? text : key).replace(/%[def]/g, (mark) => String(values[next++] ?? mark));
}
