import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { builtInTable, editorTextFiles } from '#web/core/language/built-in-table';
import { builtInTexts } from '#web/core/language/built-in-texts';
import { composedKeys } from './composed-texts';

type Texts = { readonly [key: string]: string | Texts };

const page = fileURLToPath(new URL('../web/', import.meta.url));
const files = new Map(
  ['../local-shop/texts/', '../editions/texts/'].flatMap((place) => {
    const folder = fileURLToPath(new URL(place, import.meta.url));
    return readdirSync(folder).map((name) => [name, folder + name]);
  }),
);
const names = [...files.keys()];
const areas = [...new Set(names.map((name) => name.replace(/\.\w+\.json$/, '')))];

const flat = (texts: Texts, path = ''): [key: string, text: string][] =>
  Object.entries(texts).flatMap(([key, value]) =>
    typeof value === 'string' ? [[path + key, value]] : flat(value, `${path}${key}.`),
  );
const read = (name: string) => new Map(flat(JSON.parse(readFileSync(files.get(name)!, 'utf8')) as Texts));
/**
 * Names of "{{value1}}", "%d", "{count, plural, …}" and "{brand}". Each language counts in the way that it needs, and a
 * message repeats its value for each number.
 */
const placeholders = (text: string) =>
  [...new Set(text.match(/(?<=%)[a-z](?![a-z])|(?<=\{\{)\w+(?=\}\})|(?<=\{)\w+(?=,)|(?<=\{)[a-z]+\d?(?=\})/g))]
    .sort()
    .join(' ');

it.each(areas)('%s: every language says the same, with the same values', (area) => {
  const own = names.filter(
    (name) => name.startsWith(`${area}.`) && name.split('.').length === area.split('.').length + 2,
  );
  // The shop's words stand by the English.
  const english =
    area === 'words' ? new Map([...read('words.fr.json').keys()].map((key) => [key, key])) : read(`${area}.en.json`);
  const faults = own.flatMap((name) => {
    const texts = read(name);
    return [...new Set([...english.keys(), ...texts.keys()])].flatMap((key) => {
      const [text, wanted] = [texts.get(key), english.get(key)];
      const isSound =
        text !== undefined && wanted !== undefined && (!text || placeholders(text) === placeholders(wanted));
      return isSound ? [] : `${name}: ${key}`;
    });
  });
  expect(faults).toEqual([]);
});

it('comes with every text of its editors', async () => {
  expect(areas.filter((area) => area.startsWith('editor')).toSorted()).toEqual(editorTextFiles);
  expect(await builtInTable('da')).toContainEqual(expect.objectContaining({ add_page: expect.any(String) as string }));
});

/** All that the page can ask for. */
const known = [
  ...areas
    .filter((area) => area !== 'words' && area !== 'messages')
    .flatMap((area) => [...read(`${area}.en.json`).keys()]),
  ...flat(builtInTexts('en')).map(([key]) => key),
];

it('has every text that the page asks for', () => {
  const asked = (readdirSync(page, { recursive: true }) as string[])
    .filter((name) => /\.(ts|html)$/.test(name) && !name.endsWith('.spec.ts'))
    // Some are put together: "web.contact_form_" and the name of a field.
    .flatMap(
      (name) =>
        readFileSync(page + name, 'utf8').match(
          /(?<=')(web|se|lite|modal|topmenu|toaster|resources|autoDesign)\.[\w.]+(?=')/g,
        ) ?? [],
    );
  expect([...new Set(asked)].filter((key) => !known.some((each) => each.startsWith(key)))).toEqual([]);
});

it('has every text whose key the page puts together', () => {
  const all = known.join('\n');
  // Some are the beginning of several: a question's title, text and answers.
  const isKnown = (key: string) =>
    new RegExp(`^${key.replaceAll('.', '\\.').replaceAll('*', '[\\w.]*')}(?![a-z\\d])`, 'm').test(all);
  expect(composedKeys(fileURLToPath(new URL('..', import.meta.url))).filter((key) => !isKnown(key))).toEqual([]);
});
