import type { TranslationObject } from '@ngx-translate/core';

/** The files of the editors' texts, by what stands in their names before the language. */
export const editorTextFiles = [
  'editor',
  'editor.assistant',
  'editor.calendar',
  'editor.easy',
  'editor.instant',
  'editor.simple',
  'editor.workspace',
];

/** What the editors say where the shop's table is missing or has nothing: the same texts, as they were at the build. */
export async function builtInTable(language: string): Promise<readonly TranslationObject[]> {
  const files = editorTextFiles.map((file) => import(`../../../editions/texts/${file}.${language}.json`));
  return ((await Promise.all(files)) as { default: TranslationObject }[]).map((file) => file.default);
}
