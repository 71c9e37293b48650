import type { MenuCategory } from '#web/api/records/files';
import { type HeaderCategory, type HeaderLink, asList } from '../pages/page';
import { colourOf } from '../values/colours';

/** A category of the menu, and the columns of links below it. */
export interface ShownCategory {
  readonly label: string;
  readonly link: string;
  readonly columns: readonly (readonly HeaderLink[])[];
  /** Colours of the label on the category's own page, and elsewhere. */
  readonly colours: readonly [string | null, string | null];
}

/** Whether two links lead to the same page. Links may have a prefix or not: "photo-books", "/app/photo-books". */
export function isSamePage(one: string | null | undefined, other: string | null | undefined): boolean {
  const [path, otherPath] = [one, other].map((link) => link?.replace(/^[#/]*(app\/)?/, ''));
  return !!path && path === otherPath;
}

const sameAs = (category: HeaderCategory) => (menu: MenuCategory) =>
  (!!category.code && category.code === menu.code) ||
  isSamePage(category.categoryUrl, menu.categoryUrl) ||
  (category.labelText || category.label) === menu.labelText;

/**
 * Returns the categories of the page's own menu, followed by those that only the shop's menu has. Labels with a "#" are
 * notes of the shop's editors and are left out.
 */
export function categoriesOf(
  ofPage: readonly HeaderCategory[] | null | undefined,
  ofShop: readonly MenuCategory[],
): ShownCategory[] {
  const wanted = asList(ofPage);
  const missing = ofShop.filter((menu) => menu.isMenu === 'Yes' && !wanted.some((each) => sameAs(each)(menu)));
  return [
    ...wanted.map((category) => shown(category, ofShop.find(sameAs(category)))),
    ...missing.map((menu) => shown(menu)),
  ].filter(({ label }) => label && !label.includes('#'));
}

/** Converts a category. Fields that the page leaves empty come from the shop's menu. */
function shown(category: HeaderCategory, menu?: MenuCategory): ShownCategory {
  const { column_links, column_links_1, column_links_2, column_links_3 } = category;
  const dropDown = ({ dropDownItems }: HeaderCategory = {}) => asList(dropDownItems).map(({ data }) => data);
  const columns = [[column_links, column_links_1, column_links_2, column_links_3], dropDown(category), dropDown(menu)];
  return {
    label: category.labelText || category.label || '',
    link: category.link || category.categoryUrl || menu?.categoryUrl || '',
    columns: columns.map(columnsOf).find(({ length }) => length) ?? [],
    colours: [colourOf(category.more_info), colourOf(category.breadcrumb_text)],
  };
}

const columnsOf = (columns: readonly (readonly HeaderLink[] | undefined)[]) =>
  columns
    .map((links) => asList(links).filter(({ label, link }) => label && link && !label.includes('#')))
    .filter((links) => links.length);
