import { existsSync, readFileSync } from 'node:fs';
import type { Json } from '../fields';

/** What the shop answers and mails, what the payment provider says, and the words of all that is sold. */
type Kind = 'messages' | 'payment' | 'words';

const known = new Map<string, Json>();

/** The texts of one kind in one language; nothing when nobody speaks that language. */
export const textsOf = (kind: Kind, language: string): Json | undefined => read(`${kind}.${language}.json`);

/** What the program says otherwise in this shop than by itself: its pages' texts are the group `web`. */
export const ownWording = (language: string): Json & { web?: Record<string, string> } => read(`${language}.json`) ?? {};

function read(name: string): Json | undefined {
  const file = new URL(`../texts/${name}`, import.meta.url);
  if (!known.has(name)) {
    if (!/^[a-z.]+$/.test(name) || !existsSync(file)) return undefined;
    known.set(name, JSON.parse(readFileSync(file, 'utf8')) as Json);
  }
  return known.get(name);
}

/** What the shop itself says, in its replies and mails; "%d" and its like are filled by `values` in their order. */
export const message = (language: string, key: string, ...values: (string | number)[]): string =>
  fill(textsOf('messages', language) ?? textsOf('messages', 'en')!, key, values);

/** A text of the payment provider's forms and pages. */
export const paymentText = (language: string, key: string, ...values: (string | number)[]): string =>
  fill(textsOf('payment', language) ?? textsOf('payment', 'en')!, key, values);

function fill(texts: Json, key: string, values: (string | number)[]): string {
  let next = 0;
  const text = texts[key];
  return (typeof text === 'string' ? text : key).replace(/%[def]/g, (mark) => String(values[next++] ?? mark));
}
