import { designsOf } from '#local-shop/design/designs';
import { allLayouts } from '#local-shop/design/layouts/layout-list';
import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./theme-measures');

type Layouts = Parameters<typeof measures.measureTheme>[0];
type Designs = Parameters<typeof measures.measureTheme>[1];

/** Measures applying a theme to a full book of 100 pages, compared with writing and reading its document once. */
export default async function theme(): Promise<Figure[]> {
  const offered = allLayouts().filter(({ entry }) => entry.groupCode === 'BOOK_SQ');
  const layouts = [
    offered.map(({ entry }) => entry),
    offered.map(({ entry, body }) => ({ ID: entry.ID, json: JSON.stringify(body) })),
  ] as unknown as Layouts;
  const designs = designsOf('101', 'BOOK_SQ') as unknown as Designs;
  const figures = await withMeasures('theme-measures.ts', (page) =>
    page.evaluate((given) => measures.measureTheme(given.layouts, given.designs), { layouts, designs }),
  );
  return [{ name: '100 pages', ...figures, atMost: 5 }];
}
