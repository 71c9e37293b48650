import { allLayouts } from '#local-shop/design/layouts/layout-list';
import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** What the page has at hand. */
declare const measures: typeof import('./auto-design-measures');

type Offered = Parameters<typeof measures.measureAutoDesign>[0];

/** Milliseconds for laying 300 photos out in a book of 100 pages, against writing the document of that book and reading it. */
export default async function autoDesign(): Promise<Figure[]> {
  const layouts = allLayouts().filter(({ entry }) => entry.groupCode === 'BOOK_SQ');
  const list = layouts.map(({ entry }) => entry) as unknown as Offered;
  const bodies = layouts.map(({ entry, body }) => ({ ID: entry.ID, json: JSON.stringify(body) }));
  const figures = await withMeasures('auto-design-measures.ts', (page) =>
    page.evaluate(({ list: offered, bodies: texts }) => measures.measureAutoDesign(offered, texts), { list, bodies }),
  );
  return [{ name: '100 pages', ...figures, atMost: 0.5 }];
}
