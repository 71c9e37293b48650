import { allLayouts } from '#local-shop/design/layouts/layout-list';
import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./auto-design-measures');

type Offered = Parameters<typeof measures.measureAutoDesign>[0];

/**
 * Measures how long it takes to lay out 300 photos in a book of 100 pages, compared with writing and reading the book's
 * document.
 */
export default async function autoDesign(): Promise<Figure[]> {
  const layouts = allLayouts().filter(({ entry }) => entry.groupCode === 'BOOK_SQ');
  const list = layouts.map(({ entry }) => entry) as unknown as Offered;
  const bodies = layouts.map(({ entry, body }) => ({ ID: entry.ID, json: JSON.stringify(body) }));
  const figures = await withMeasures('auto-design-measures.ts', (page) =>
    page.evaluate(({ list: offered, bodies: texts }) => measures.measureAutoDesign(offered, texts), { list, bodies }),
  );
  return [{ name: '100 pages', ...figures, atMost: 0.5 }];
}
