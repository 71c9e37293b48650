export interface PrintCounts {
  readonly pageCount: number;
  readonly totalPrints: number;
}

/**
 * Counts the printed pages in the document itself, because a request could state fewer pages to pay less. `kind` is the
 * kind of product, such as "WALLCALENDAR". A book's cover doesn't count as a page, a calendar's front page does.
 */
export function countsIn(document: string, kind: string): PrintCounts {
  // Removes customers' texts, which could contain page tags.
  const marks = document.replace(/<!\[CDATA\[.*?\]\]>|<!--.*?-->/gs, '');
  const isBook = kind.includes('BOOK');
  const inner = isBook ? (/<layout[\s>].*<\/layout>/s.exec(marks)?.[0] ?? '') : marks;
  const pages = [...inner.matchAll(/<page(\s[^>]*)?>/g)].map(([, attributes = '']) => attributes);
  const copies = pages.map((attributes) => Number(/\squantity="(\d+)"/.exec(attributes)?.[1] ?? 1));
  const prints = copies.reduce((total, copy) => total + copy, 0);
  const isPrint = kind === 'PRINT' || marks.includes('<packageIds');
  if (isPrint) return { pageCount: 1, totalPrints: prints };
  return { pageCount: pages.length, totalPrints: kind === 'RETRO' ? prints : 1 };
}
