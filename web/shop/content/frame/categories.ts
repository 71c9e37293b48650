import type { MenuCategory } from '#web/api/records/files';
import { type HeaderCategory, type HeaderLink, listOf } from '../pages/page';

/** A category of the menu, and the columns of links below it. */
export interface ShownCategory {
  readonly label: string;
  readonly link: string;
  readonly columns: readonly (readonly HeaderLink[])[];
}

const sameAs = (category: HeaderCategory) => (menu: MenuCategory) =>
  (!!category.code && category.code === menu.code) ||
  (!!category.categoryUrl && category.categoryUrl === menu.categoryUrl) ||
  (category.labelText ?? category.label) === menu.labelText;

/**
 * The menu of the page, in its order and with its words; what the shop sells beyond it follows. Labels with a "#" are
 * notes of the editors and stay out.
 */
export function categoriesOf(
  ofPage: readonly HeaderCategory[] | null | undefined,
  ofShop: readonly MenuCategory[],
): ShownCategory[] {
  const wanted = listOf(ofPage);
  const missing = ofShop.filter((menu) => menu.isMenu === 'Yes' && !wanted.some((each) => sameAs(each)(menu)));
  return [...wanted.map((category) => ({ ...ofShop.find(sameAs(category)), ...category })), ...missing]
    .map(shown)
    .filter(({ label }) => label && !label.includes('#'));
}

function shown(category: HeaderCategory): ShownCategory {
  const { column_links, column_links_1, column_links_2, column_links_3, dropDownItems } = category;
  const ofPage = columnsOf([column_links, column_links_1, column_links_2, column_links_3]);
  return {
    label: category.labelText || category.label || '',
    link: category.link || category.categoryUrl || '',
    columns: ofPage.length ? ofPage : columnsOf(listOf(dropDownItems).map(({ data }) => data)),
  };
}

const columnsOf = (columns: readonly (readonly HeaderLink[] | undefined)[]) =>
  columns
    .map((links) => listOf(links).filter(({ label, link }) => label && link && !label.includes('#')))
    .filter((links) => links.length);
