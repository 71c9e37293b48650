import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { isRecord, type Json } from '../fields';

const folder = fileURLToPath(new URL('../texts/', import.meta.url));
const joined = new Map<string, Json>();

/** The editors' texts, or all others: the files of every area, joined. */
export function textsOf(kind: 'editor' | 'shop', language: string): Json | undefined {
  const known = joined.get(kind + language);
  if (known) return known;
  if (!/^[a-z]{2}$/.test(language) || !existsSync(`${folder}${kind}.${language}.json`)) return undefined;
  const texts: Json = {};
  for (const name of readdirSync(folder)) {
    const isEditor = name.startsWith('editor.');
    if (name.endsWith(`.${language}.json`) && isEditor === (kind === 'editor'))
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

/** One text of the shop, for mails and messages; "%d" and its like are filled by `values` in their order. */
export function textOf(language: string, key: string, ...values: (string | number)[]): string {
  const texts = (textsOf('shop', language) ?? textsOf('shop', 'en'))?.web as Record<string, string>;
  let next = 0;
  return (texts[key] ?? key).replace(/%[def]/g, (mark) => String(values[next++] ?? mark));
}
