import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { composedKeys } from './composed-texts';
import { filesOf } from './files';
import { readTexts, type Rows } from './texts';

type Texts = { readonly [key: string]: string | Texts };

const root = fileURLToPath(new URL('..', import.meta.url));
const { pages, editors } = readTexts(root);
const areas = [...Object.entries(pages), ...Object.entries(editors)];
const known: Rows = Object.assign({}, ...areas.map(([, rows]) => rows));

const flat = (texts: Texts, path = ''): [key: string, text: string][] =>
  Object.entries(texts).flatMap(([key, value]) =>
    typeof value === 'string' ? [[path + key, value]] : flat(value, `${path}${key}.`),
  );

/** Returns the local shop's own texts by key and language, including those that differ from the program's. */
function shopRows(kind?: string): Rows {
  const rows: Record<string, Record<string, string>> = {};
  for (const name of readdirSync(`${root}local-shop/texts`)) {
    const [, itsKind, language] = /^(?:(\w+)\.)?(\w+)\.json$/.exec(name)!;
    if (itsKind !== kind) continue;
    const texts = flat(JSON.parse(readFileSync(`${root}local-shop/texts/${name}`, 'utf8')) as Texts);
    for (const [key, text] of texts) (rows[key] ??= {})[language!] = text;
  }
  return rows;
}

/** Matches a plural message that doesn't contain the number itself. */
const forms = /\{\w+, plural,(?:[^{}#]|\{[^{}#]*\})*\}/g;

/**
 * Returns the names in "{{value1}}", "%d", "{count, plural, …}" and "{brand}". Plural forms differ between languages
 * and repeat the same value, so each name counts once.
 */
const placeholders = (text: string) => {
  const values = /(?<=%)[a-z](?![a-z])|(?<=\{\{)\w+(?=\}\})|(?<=\{)\w+(?=,)|(?<=\{)[a-z]+\d?(?=\})/g;
  return [...new Set(text.replace(forms, '').match(values))].sort().join(' ');
};

it.each([...areas, ...['messages', 'payment', 'words'].map((kind) => [kind, shopRows(kind)] as const)])(
  '%s: every language has every text, with the same placeholders',
  (area, rows) => {
    const all = [...new Set(Object.values(rows).flatMap((words) => Object.keys(words)))];
    const faults = Object.entries(rows).flatMap(([key, words]) => {
      // The shop's words use the English text as their key. Two languages that no edition offers exist only in editors.
      const wanted = placeholders(area === 'words' ? key : words['en']!);
      const isSound = (language: string) =>
        words[language] === undefined ? /br|jp/.test(language) : placeholders(words[language]) === wanted;
      return all.filter((language) => !isSound(language)).map((language) => `${language}: ${key}`);
    });
    expect(faults).toEqual([]);
  },
);

it('defines each text only once', () => {
  const keys = areas.flatMap(([, rows]) => Object.keys(rows));
  expect(keys.filter((key, place) => keys.indexOf(key) !== place)).toEqual([]);
});

it('the local shop overrides only texts that differ', () => {
  const faults = Object.entries(shopRows()).flatMap(([key, words]) =>
    Object.entries(words)
      .filter(([language, text]) => {
        const own = known[key]?.[language];
        return own === undefined || own === text || placeholders(own) !== placeholders(text);
      })
      .map(([language]) => `${language}: ${key}`),
  );
  expect(faults).toEqual([]);
});

/**
 * All text keys and their possible prefixes, such as those for a question's title, text and answers, or
 * "web.contact_form_" before a field's name.
 */
const beginnings = new Set(
  Object.keys(known).flatMap((key) => [
    key,
    ...[...key.matchAll(/[^a-z]/gi)].flatMap(({ index }) => [key.slice(0, index), key.slice(0, index + 1)]),
  ]),
);

it('has every text that the page uses', () => {
  const groups = new Set(Object.keys(known).map((key) => key.split('.')[0]!));
  const asked = filesOf(`${root}web`, /(?<!\.spec)\.(ts|html)$/)
    .filter((file) => !/web[\\/]texts/.test(file))
    .flatMap(
      (file) => readFileSync(file, 'utf8').match(/(?<=')\w+\.[\w.-]+(?=')|(?<=\{\{ ')\w+(?=' \| translate)/g) ?? [],
    )
    .filter((key) => !key.includes('.') || groups.has(key.split('.')[0]!));
  expect([...new Set(asked)].filter((key) => !beginnings.has(key))).toEqual([]);
});

it('has every text whose key the page composes', () => {
  const all = Object.keys(known).join('\n');
  const isKnown = (key: string) =>
    key.includes('*')
      ? new RegExp(`^${key.replaceAll('.', '\\.').replaceAll('*', '[\\w.]*')}(?![a-z\\d])`, 'm').test(all)
      : beginnings.has(key);
  expect(composedKeys(root).filter((key) => !isKnown(key))).toEqual([]);
});
