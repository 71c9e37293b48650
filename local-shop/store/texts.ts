import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { isRecord, type Json } from '../fields';

/** The program has the editors' texts, too, for a shop that lacks some. */
const files = ['../texts/', '../../editions/texts/'].flatMap((place) => {
  const folder = fileURLToPath(new URL(place, import.meta.url));
  return readdirSync(folder).map((name) => ({ name, path: folder + name }));
});
const joined = new Map<string, Json>();

/** Texts of the editors, of the payment provider and what the shop itself says are files of their own; all others are the shop's pages'. */
const kinds = ['editor', 'messages', 'payment', 'words'] as const;
type Kind = (typeof kinds)[number] | 'shop';

/** The texts of one kind in one language, of every area joined; nothing when nobody speaks that language. */
export function textsOf(kind: Kind, language: string): Json | undefined {
  const known = joined.get(kind + language);
  if (known) return known;
  if (!/^[a-z]{2}$/.test(language) || !files.some(({ name }) => name === `${kind}.${language}.json`)) return undefined;
  const texts: Json = {};
  for (const { name, path } of files) {
    const itsKind = kinds.find((each) => name.startsWith(`${each}.`)) ?? 'shop';
    if (name.endsWith(`.${language}.json`) && itsKind === kind)
      join(texts, JSON.parse(readFileSync(path, 'utf8')) as Json);
  }
  joined.set(kind + language, texts);
  return texts;
}

function join(target: Json, texts: Json): void {
  for (const [key, value] of Object.entries(texts)) {
    const group = target[key];
    if (isRecord(group) && isRecord(value)) join(group, value);
    else target[key] = value;
  }
}

/** A text that the pages know as well; "%d" and its like are filled by `values` in their order. */
export const textOf = (language: string, key: string, ...values: (string | number)[]): string =>
  fill((textsOf('shop', language) ?? textsOf('shop', 'en'))?.web as Json, key, values);

/** What the shop itself says, in its replies and mails. */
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
