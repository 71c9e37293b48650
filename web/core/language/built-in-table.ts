import type { TranslationObject } from '@ngx-translate/core';

/** What the editors say where the shop's table is missing or has nothing: the same texts, as they were at the build. */
export async function builtInTable(language: string): Promise<readonly TranslationObject[]> {
  const parts = (await Promise.all([
    import(`../../../editions/texts/editor.${language}.json`),
    import(`../../../editions/texts/editor.instant.${language}.json`),
    import(`../../../editions/texts/editor.simple.${language}.json`),
  ])) as { default: TranslationObject }[];
  return parts.map((part) => part.default);
}
