import { papersOf } from './prices';
import { papers } from './products/materials';
import type { Product } from './products/product';
import { say, type Words } from './words';

const wire: Words = ['Metallspirale mit Aufhänger', 'Metal coil with hanger'];
const bindings: Readonly<Partial<Record<string, Words>>> = {
  PHOTOBOOK: ['Klebebindung, Fadenheftung ab 100 Seiten', 'Glued, sewn from 100 pages'],
  'SOFTBOOK-': ['Klebebindung', 'Glued'],
  RINGBOOK: ['Metallspirale, Deckfolie vorn', 'Metal coil, clear front sheet'],
  WALLCALENDAR: wire,
  YEARPLANNER: wire,
};

/** Key facts at the top of the product page. Their labels are texts of the shop, such as "PHOTOBOOK_size". */
export function features(product: Product, language: string): Record<string, string> {
  const number = new Intl.NumberFormat(language);
  const materials = papersOf(product).map((paper) => say(papers[paper].name, language));
  const pages = pagesOffered(product);
  const binding = bindings[product.kind];
  return {
    size: `${product.size.map((side) => number.format(side)).join(' × ')} cm`,
    ...(pages && { pages: say(pages, language) }),
    ...(materials.length && { paper: new Intl.ListFormat(language, { type: 'disjunction' }).format(materials) }),
    ...(binding && { binding: say(binding, language) }),
    ready: say([`${product.days} Werktagen`, `${product.days} working days`], language),
  };
}

function pagesOffered({ category, kind, pages }: Product): Words | undefined {
  // The inside of a soft cover is printed, too, and counted as two pages.
  const inside = /^(SOFT|RING)BOOK/.test(kind) ? 2 : 0;
  const [fewest, most] = [pages[0]! + inside, pages.at(-1)! + inside];
  if (category === 'PHOTOBOOK')
    return [`${fewest} Seiten im Preis, bis ${most} möglich`, `${fewest} pages included, up to ${most}`];
  if (category !== 'CALENDAR' || fewest <= 3) return undefined;
  return fewest === most
    ? [`Titelblatt und ${fewest} Monate`, `Cover and ${fewest} months`]
    : [`Titelblatt und ${fewest} oder ${most} Monate`, `Cover and ${fewest} or ${most} months`];
}
