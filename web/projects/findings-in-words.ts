/*
 * Merges findings that read the same into one line with the pages they concern. Page labels of all
 * albums are first collected by page ID. Then each finding adds its label to the set kept under
 * its translated words, so lines and labels appear in the order in which the findings first bring
 * them up.
 */
import type { TranslateService } from '@ngx-translate/core';
import { dateLocale } from '#web/core/edition/globals';
import type { Finding } from '#web/document/order-check';
import { pageLabels } from '#web/document/pages/page-labels';
import type { PrintAlbum } from '#web/document/prints/formats';

/** What the customer reads about findings, with the pages where they are: "Leere Seite: Seite 7, 12–13". */
export function inWords(
  findings: readonly Finding[],
  albums: readonly PrintAlbum[],
  texts: Pick<TranslateService, 'instant'>,
): readonly string[] {
  const say = (key: string, values?: Finding['values']) => String(texts.instant(key, values));
  const labels = new Map(
    albums.flatMap(({ project, context }) =>
      pageLabels(project, context.product, say, dateLocale).map((label, index) => [project.pages[index]!.id, label]),
    ),
  );
  const pages = new Map<string, Set<string>>();
  for (const { level, pageId = '', side, text, values } of findings) {
    const words = say(text, values);
    // What stops the order is told in whole sentences.
    const label = level === 'stops' ? undefined : labels.get(pageId);
    const found = pages.get(words) ?? new Set();
    // A finding without a label still enters its words, with nothing added, so they can appear
    // without a colon and pages.
    pages.set(words, label ? found.add((side && label[side]) ?? label.short) : found);
  }
  return [...pages].map(([words, found]) => (found.size ? `${words}: ${[...found].join(', ')}` : words));
}
