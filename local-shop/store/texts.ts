import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { isRecord, type Json } from '../fields';

const folder = fileURLToPath(new URL('../texts/', import.meta.url));
const joined = new Map<string, Json>();

/** Texts of the editors and what the shop itself says are files of their own; all others are the shop's pages'. */
const kinds = ['editor', 'messages', 'words'] as const;
type Kind = (typeof kinds)[number] | 'shop';

/** The texts of one kind in one language, of every area joined; nothing when nobody speaks that language. */
export function textsOf(kind: Kind, language: string): Json | undefined {
  const known = joined.get(kind + language);
  if (known) return known;
  if (!/^[a-z]{2}$/.test(language) || !existsSync(`${folder}${kind}.${language}.json`)) return undefined;
  const texts: Json = {};
  for (const name of readdirSync(folder)) {
    const itsKind = kinds.find((each) => name.startsWith(`${each}.`)) ?? 'shop';
    if (name.endsWith(`.${language}.json`) && itsKind === kind)
      join(texts, JSON.parse(readFileSync(folder + name, 'utf8')) as Json);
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

function fill(texts: Json, key: string, values: (string | number)[]): string {
  let next = 0;
  const text = texts[key];
  return (typeof text === 'string' ? text : key).replace(/%[def]/g, (mark) => String(values[next++] ?? mark));
}
