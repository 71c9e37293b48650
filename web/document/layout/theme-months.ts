/*
 * Moves the layouts that suit a calendar's theme to the front of a new index. The theme is the
 * chosen one, else the product's default, else the first that the shop returns; its style is then
 * compared with each layout's month look. Where no style matches, the index comes back as it was.
 */
import type { DataService } from '#web/api/data-service';
import type { ProductInfo } from '../context';
import { type Layout, LayoutIndex, monthLook } from './layout-index';

type Shop = Pick<DataService, 'getDefaultThemeCodeWithProduct' | 'getGridStyleCode'>;

/** Sorts the layouts of a new calendar, which begins with the first: those that match its theme come first. */
export async function inStyleOfTheme(
  shop: Shop,
  layouts: LayoutIndex,
  { productCode, idpageGroupCode, defaultTheme }: ProductInfo,
  chosenTheme = '',
): Promise<LayoutIndex> {
  const styles = new Set(layouts.all.flatMap((layout) => monthLook(layout) ?? []));
  if (styles.size < 2) return layouts;
  const themeId = chosenTheme || defaultTheme || (await usualTheme(shop, { productCode, idpageGroupCode }));
  const reply = themeId ? await shop.getGridStyleCode({ themeId, productCode }) : undefined;
  const style = reply?.success ? reply.data.gridStyleCode : '';
  if (!styles.has(style)) return layouts;
  const goesWithTheme = (layout: Layout) => Number(monthLook(layout) === style);
  // Matches count 1 and others 0, and the stable sort keeps the order within both groups.
  return new LayoutIndex(layouts.all.toSorted((one, other) => goesWithTheme(other) - goesWithTheme(one)));
}

async function usualTheme(shop: Shop, product: Pick<ProductInfo, 'productCode' | 'idpageGroupCode'>) {
  const reply = await shop.getDefaultThemeCodeWithProduct(product);
  return reply.success ? reply.data[0]?.code : undefined;
}
