import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { composedKeys } from './composed-texts';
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

/** What the local shop says of its own: keys with their words by language. */
function shopRows(kind: string): Rows {
  const rows: Record<string, Record<string, string>> = {};
  for (const name of readdirSync(`${root}local-shop/texts`)) {
    const [itsKind, language] = name.split('.');
    if (itsKind !== kind) continue;
    const texts = flat(JSON.parse(readFileSync(`${root}local-shop/texts/${name}`, 'utf8')) as Texts);
    for (const [key, text] of texts) (rows[key] ??= {})[language!] = text;
  }
  return rows;
}

/**
 * Names of "{{value1}}", "%d", "{count, plural, …}" and "{brand}". Each language counts in the way that it needs, and a
 * message repeats its value for each number.
 */
const placeholders = (text: string) =>
  [...new Set(text.match(/(?<=%)[a-z](?![a-z])|(?<=\{\{)\w+(?=\}\})|(?<=\{)\w+(?=,)|(?<=\{)[a-z]+\d?(?=\})/g))]
    .sort()
    .join(' ');

it.each([...areas, ...['messages', 'payment', 'words'].map((kind) => [kind, shopRows(kind)] as const)])(
  '%s: every language says the same, with the same values',
  (area, rows) => {
    const all = [...new Set(Object.values(rows).flatMap((words) => Object.keys(words)))];
    const faults = Object.entries(rows).flatMap(([key, words]) => {
      // The shop's words stand by the English. Two languages that no edition offers are only spoken in editors.
      const wanted = placeholders(area === 'words' ? key : words['en']!);
      const isSound = (language: string) =>
        words[language] === undefined ? /br|jp/.test(language) : placeholders(words[language]) === wanted;
      return all.filter((language) => !isSound(language)).map((language) => `${language}: ${key}`);
    });
    expect(faults).toEqual([]);
  },
);

it('says each thing in one place', () => {
  const keys = areas.flatMap(([, rows]) => Object.keys(rows));
  expect(keys.filter((key, place) => keys.indexOf(key) !== place)).toEqual([]);
});

it.each(['pages', 'editors'])('the local shop says of its own only what differs: %s', (kind) => {
  const faults = Object.entries(shopRows(kind)).flatMap(([key, words]) =>
    Object.entries(words)
      .filter(([language, text]) => {
        const own = known[key]?.[language];
        return own === undefined || own === text || placeholders(own) !== placeholders(text);
      })
      .map(([language]) => `${language}: ${key}`),
  );
  expect(faults).toEqual([]);
});

it('has every text that the page asks for', () => {
  const page = `${root}web/`;
  const asked = (readdirSync(page, { recursive: true }) as string[])
    .filter((name) => /\.(ts|html)$/.test(name) && !/\.spec\.ts$|^texts/.test(name))
    // Some are put together: "web.contact_form_" and the name of a field.
    .flatMap(
      (name) =>
        readFileSync(page + name, 'utf8').match(
          /(?<=')(web|se|lite|modal|topmenu|toaster|resources|autoDesign)\.[\w.]+(?=')/g,
        ) ?? [],
    );
  const all = Object.keys(known);
  expect([...new Set(asked)].filter((key) => !all.some((each) => each.startsWith(key)))).toEqual([]);
});

it('has every text whose key the page puts together', () => {
  const all = Object.keys(known).join('\n');
  // Some are the beginning of several: a question's title, text and answers.
  const isKnown = (key: string) =>
    new RegExp(`^${key.replaceAll('.', '\\.').replaceAll('*', '[\\w.]*')}(?![a-z\\d])`, 'm').test(all);
  expect(composedKeys(root).filter((key) => !isKnown(key))).toEqual([]);
});
