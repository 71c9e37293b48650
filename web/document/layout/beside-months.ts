import type { DataService } from '#web/api/data-service';
import { firstLook } from '../calendar/drawn/place-months';
import type { ProductInfo } from '../context';
import { pageSize } from '../product-rules';
import type { CalendarRange } from '../project';
import { type Layout, LayoutIndex } from './layout-index';
import { loadLayouts } from './load-layouts';

/** What the months leave to the photos of a page, in percent of it, and the layouts for that. */
interface PhotoArea extends Readonly<Record<'x' | 'y' | 'w' | 'h', number>> {
  readonly layoutGroupCode?: string;
}

const photoAreaOf = ({ settings }: ProductInfo): PhotoArea | undefined => {
  const [info] = (settings['layoutInfo'] ?? []) as readonly {
    readonly layout_area?: readonly { readonly page?: PhotoArea }[];
  }[];
  return info?.layout_area?.find(({ page }) => page)?.page;
};

type Shop = Pick<DataService, 'getLayout' | 'getMultiLayoutJson'>;

/**
 * The layouts of a product. For a calendar whose months are drawn, and one that begins so, they leave its months alone;
 * others have a place for a template.
 */
export const layoutsOf = (
  shop: Shop,
  product: ProductInfo,
  calendar?: CalendarRange,
  drawsMonths = false,
): Promise<LayoutIndex> =>
  calendar?.look || firstLook(product, drawsMonths)
    ? loadLayoutsBesideMonths(shop, product)
    : loadLayouts(shop, product.layoutGroupCode);

/**
 * The layouts of a calendar whose months the program draws itself: those of its front, and for all other pages the ones
 * that fill what the months leave. The product's own, which have a place for the month, where it names no others.
 */
async function loadLayoutsBesideMonths(shop: Shop, product: ProductInfo): Promise<LayoutIndex> {
  const own = loadLayouts(shop, product.layoutGroupCode);
  const area = photoAreaOf(product);
  if (!area?.layoutGroupCode || area.layoutGroupCode === product.layoutGroupCode) return own;
  const [fronts, beside] = await Promise.all([own, loadLayouts(shop, area.layoutGroupCode)]);
  const pages = beside.all.filter(isForPage).map((layout) => inArea(layout, area, product));
  return pages.length ? new LayoutIndex([...fronts.all.filter((layout) => !isForPage(layout)), ...pages]) : fronts;
}

const isForPage = ({ layoutType }: Layout): boolean => layoutType === 'page';

function inArea(layout: Layout, { x, y, w, h }: PhotoArea, product: ProductInfo): Layout {
  if (layout.elements.some(({ type }) => type === 'Grid')) return layout;
  const { width, height } = pageSize(product);
  const edges = 2 * product.bleed;
  const region = {
    x: (x / 100) * width,
    y: (y / 100) * height,
    w: (w / 100) * width - edges,
    h: (h / 100) * height - edges,
  };
  return { ...layout, page: { ...layout.page, region } };
}
