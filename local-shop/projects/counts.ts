/** Pages and prints of a project. */
export interface PrintCounts {
  readonly pageCount: number;
  readonly totalPrints: number;
}

/**
 * What a document prints, counted in it: a request might say less than what is printed and be paid for less. `kind` is
 * the product's, as in "WALLCALENDAR". A book's cover isn't one of its pages; the front page of a calendar is.
 */
export function countsIn(document: string, kind: string): PrintCounts {
  // Texts of customers may say anything.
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
