import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** The exports of the measuring script, which are global in the page. */
declare const measures: typeof import('./document-measures');

/**
 * Measures a book of 160 pages: reading its document compared with the browser's own parser, and writing it compared
 * with `JSON.stringify` on the same data.
 */
export default async function document(): Promise<Figure[]> {
  const { read, write } = await withMeasures('document-measures.ts', (page) =>
    page.evaluate(() => measures.measureDocument()),
  );
  return [
    { name: 'read', ...read, atMost: 2 },
    { name: 'write', ...write, atMost: 5 },
  ];
}
