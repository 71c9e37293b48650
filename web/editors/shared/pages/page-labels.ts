/*
 * Turns the names that `pageNames` gives for each page into translated texts. The result has one
 * label per page in the same order, so callers look labels up by page index. Pages without a name
 * fall back to a key from the product settings, then to their number.
 */
import { ProductInfo } from '#web/document/context';
import { PageName, pageNames } from '#web/document/pages/page-names';
import { getEditorType } from '#web/document/product-rules';
import { Project } from '#web/document/project';

/** What a page is called on screen. */
export interface PageLabel {
  /** In strips and lists: "Cover", "4–5", "May". */
  readonly short: string;
  /** Under its halves; missing where a half isn't printed. */
  readonly left?: string;
  readonly right?: string;
}

/** The labels of all pages, in their order. `text` translates a key. */
export function pageLabels(
  project: Project,
  product: ProductInfo,
  text: (key: string) => string,
  language: string,
): readonly PageLabel[] {
  // The keys are matched by page index, so named pages use up a position too.
  const keys = typeof product.settings['pageKeys'] === 'string' ? product.settings['pageKeys'].split(',') : [];
  const months = new Intl.DateTimeFormat(language, { month: 'long' });
  const word = (name: PageName): string => {
    if (typeof name === 'number') return `${text('right_click_menu.page_title')} ${name}`;
    // `month` counts from zero: 4 gives May.
    if (typeof name === 'object') return months.format(new Date(name.year, name.month, 1));
    return text(name === 'back-cover' ? 'editor.back_cover' : name === 'page' ? 'editor.page' : 'editor.front_cover');
  };
  return pageNames(project, product).map(({ left, right }, index) => {
    const isBook = getEditorType(product.preview) === 'BOOK';
    if (left === undefined && right === undefined) {
      const key = keys[index]?.trim();
      // A missing or blank key leaves `name` empty, so the page at index 2 becomes "3".
      const name = key && text(`canvas.${key}`);
      return name ? { short: name, left: name } : { short: String(index + 1) };
    }
    const names = {
      ...(left !== undefined && { left: word(left) }),
      ...(right !== undefined && { right: word(right) }),
    };
    if (!isBook) return { short: word(left!), ...names };
    if (!index) return { short: text('settings.cover_title'), ...names };
    // Only numbers count here: 4 and 5 give "4–5", while a missing left side and 1 give "1".
    return { short: [left, right].filter((name) => typeof name === 'number').join('–'), ...names };
  });
}
