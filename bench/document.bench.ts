import type { Figure } from './run';
import { withMeasures } from './with-measures';

/** What the page has at hand. */
declare const measures: typeof import('./document-measures');

/**
 * Milliseconds for a book of 160 pages: reading it against the browser's own parser on the same text, writing it against
 * `JSON.stringify` of the same records.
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
