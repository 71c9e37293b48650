import { buildSync } from 'esbuild';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import { filesOf } from './files';

/** Texts by key and language. */
export type Rows = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** Reads the program's own texts by area. Texts that only editors need are separate. */
export function readTexts(root: string): { pages: Record<string, Rows>; editors: Record<string, Rows> } {
  const areas = filesOf(join(root, 'web/texts'), /(?<!words)\.ts$/);
  const isOfEditors = (file: string) => /editors[\\/][^\\/]+$/.test(file);
  const read = (files: string[]): Record<string, Rows> => {
    const contents = files.map((file) => `export * from ${JSON.stringify(file)};`).join('\n');
    const stdin = { contents, resolveDir: root };
    const { outputFiles } = buildSync({ stdin, bundle: true, write: false, format: 'iife', globalName: 'areas' });
    return { ...(runInNewContext(`${outputFiles[0]!.text}; areas`) as Record<string, Rows>) };
  };
  return { pages: read(areas.filter((file) => !isOfEditors(file))), editors: read(areas.filter(isOfEditors)) };
}

/** The texts of some areas in one language. */
export const tableOf = (areas: Record<string, Rows>, language: string): Record<string, string> =>
  Object.fromEntries(
    Object.values(areas)
      .flatMap((rows) => Object.entries(rows))
      .flatMap(([key, words]) => (words[language] === undefined ? [] : [[key, words[language]]])),
  );

/** Writes the text files that the page loads: two for each language, one of them only for editors. */
export function writeTexts(root: string): void {
  const { pages, editors } = readTexts(root);
  const folder = join(root, 'web/assets/texts');
  mkdirSync(folder, { recursive: true });
  const languages = new Set(Object.values(Object.values(editors)[0]!).flatMap((words) => Object.keys(words)));
  for (const language of languages)
    for (const [name, areas] of [
      [`${language}.json`, pages],
      [`editors.${language}.json`, editors],
    ] as const) {
      const file = join(folder, name);
      const table = JSON.stringify(tableOf(areas, language));
      // Writes the file only if it has changed, so that watchers aren't triggered for nothing.
      if (!existsSync(file) || readFileSync(file, 'utf8') !== table) writeFileSync(file, table);
    }
}
