import { asHeading } from '#web/core/language/as-heading';
import type { ProductInfo } from '../context';
import { setSize } from '../product-rules';
import { productKind } from '../product-traits';
import type { Project } from '../project';
import { type PageName, pageNames } from './page-names';

/** Labels of a page on the screen. */
export interface PageLabel {
  /** For strips and lists, such as "Cover", "4–5" or "May". */
  readonly short: string;
  /** Labels below the two sides. Missing for a side that isn't printed. */
  readonly left?: string;
  readonly right?: string;
}

const names = {
  'back-cover': 'editor.back_cover',
  'front-cover': 'editor.front_cover',
  page: 'right_click_menu.page_title',
} as const;

/** The labels of all pages, in their order. `text` translates a key. */
export function pageLabels(
  project: Project,
  product: ProductInfo,
  text: (key: string) => string,
  language: string,
): readonly PageLabel[] {
  const keys = typeof product.settings['pageKeys'] === 'string' ? product.settings['pageKeys'].split(',') : [];
  const months = new Intl.DateTimeFormat(language, { month: 'long' });
  const word = (name: PageName): string => {
    if (typeof name === 'number') return `${text('right_click_menu.page_title')} ${name}`;
    if (typeof name === 'object') return asHeading(months.format(new Date(name.year, name.month, 1)));
    return text(names[name]);
  };
  return pageNames(project, product).map(({ left, right }, index) => {
    const isBook = productKind(product.preview) === 'BOOK';
    if (left === undefined && right === undefined) {
      const size = setSize(product);
      const key = keys[index % size]?.trim();
      // If there are several cards, each has a front, so the cards are numbered.
      const card = project.pages.length > size ? ` ${Math.floor(index / size) + 1}` : '';
      const name = key && text(`canvas.${key}`) + card;
      return name ? { short: name, left: name } : { short: String(index + 1) };
    }
    const sides = {
      ...(left !== undefined && { left: word(left) }),
      ...(right !== undefined && { right: word(right) }),
    };
    if (!isBook) {
      const name = Object.values(sides).join('–');
      return { short: name, left: name };
    }
    if (!index) return { short: text('settings.cover_title'), ...sides };
    return { short: [left, right].filter((name) => typeof name === 'number').join('–'), ...sides };
  });
}
