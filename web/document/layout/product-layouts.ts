import type { DataService } from '#web/api/data-service';
import { firstLook } from '../calendar/drawn/place-months';
import type { ProductInfo } from '../context';
import { isTurned, pageSize } from '../product-rules';
import type { CalendarRange, Project } from '../project';
import { canTurn } from './fit-to-product';
import { type Layout, LayoutIndex } from './layout-index';
import { loadLayouts } from './load-layouts';

/** The part of a calendar's pages or front that is for photos, in percent, and the group with its layouts. */
interface PhotoArea extends Readonly<Record<'x' | 'y' | 'w' | 'h', number>> {
  readonly layoutGroupCode?: string;
}
type PhotoAreas = Readonly<Partial<Record<'page' | 'cover', PhotoArea>>>;

function photoAreas({ settings }: ProductInfo): PhotoAreas {
  const [info] = (settings['layoutInfo'] ?? []) as readonly { readonly layout_area?: readonly PhotoAreas[] }[];
  return Object.assign({}, ...(info?.layout_area ?? [])) as PhotoAreas;
}

type Shop = Pick<DataService, 'getLayout' | 'getMultiLayoutJson'>;

/**
 * Loads the layouts of a product for the project's orientation. If the months of a calendar are drawn, now or from the
 * start of a new one, its layouts leave the months alone. Otherwise they have a place for a month's template.
 */
export async function layoutsOf(
  shop: Shop,
  product: ProductInfo,
  project: Pick<Project, 'orientation'> & { readonly calendar?: Pick<CalendarRange, 'look'> },
  drawsMonths = false,
): Promise<LayoutIndex> {
  const turned = canTurn(product) && isTurned(project, product) && product.settings['addLayoutGroupCode'];
  const own = loadLayouts(shop, typeof turned === 'string' ? turned : product.layoutGroupCode);
  const { page, cover } = photoAreas(product);
  const areDrawn = !!project.calendar?.look || !!firstLook(product, drawsMonths);
  const [all, pages, fronts] = await Promise.all([
    own,
    areDrawn && page ? layoutsIn(shop, page, product, isForPage) : [],
    cover ? layoutsIn(shop, cover, product, (layout) => !isForPage(layout)) : [],
  ]);
  if (!pages.length && !fronts.length) return all;
  return new LayoutIndex([
    ...(fronts.length ? fronts : all.all.filter((layout) => !isForPage(layout))),
    ...(pages.length ? pages : all.all.filter(isForPage)),
  ]);
}

const isForPage = ({ layoutType }: Layout): boolean => layoutType === 'page';

/** Loads the layouts for an area and fits them into it. Layouts with a place for the month use the whole page. */
async function layoutsIn(
  shop: Shop,
  { x, y, w, h, layoutGroupCode }: PhotoArea,
  product: ProductInfo,
  isWanted: (layout: Layout) => boolean,
): Promise<readonly Layout[]> {
  const { all } = await loadLayouts(shop, layoutGroupCode || product.layoutGroupCode);
  const { width, height } = pageSize(product);
  const edges = 2 * product.bleed;
  const region = {
    x: (x / 100) * width,
    y: (y / 100) * height,
    w: (w / 100) * width - edges,
    h: (h / 100) * height - edges,
  };
  return all
    .filter(isWanted)
    .map((layout) =>
      layout.elements.some(({ type }) => type === 'Grid') ? layout : { ...layout, page: { ...layout.page, region } },
    );
}
