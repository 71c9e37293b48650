import { mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import { diff_months, pagesToCome } from '../../months';
import { newId } from '../../new-id';
import { hasCover } from '../../product-rules';
import { productKind } from '../../product-traits';
import type { Box, MonthGrid, MonthLook, Page, PageObject, Project } from '../../project';
import { newMonthGrid } from '../../templates';
import { isPlanner } from './looks';

interface GridArea extends Readonly<Record<'x' | 'y' | 'w' | 'h', number>> {
  readonly gridGroupCode?: string;
  readonly fontScale?: number;
  /** In centimetres. */
  readonly padding?: Readonly<Partial<Record<'top' | 'right' | 'bottom' | 'left', number>>>;
}

/** `family_grid_area` has the columns of a family planner, where they don't share the area of its days. */
type GridAreas = Readonly<Partial<Record<'grid_area' | 'family_grid_area', GridArea>>>;

function areaOf({ settings }: Pick<ProductInfo, 'settings'>): GridArea | undefined {
  const [info] = (settings['layoutInfo'] ?? []) as readonly GridAreas[];
  const { grid_area: days, family_grid_area: columns } = info ?? {};
  if (!days || !columns || !isPlanner({ look: { style: days.gridGroupCode ?? '' } })) return days;
  // Days and columns are drawn as one.
  const [x, y] = [Math.min(days.x, columns.x), Math.min(days.y, columns.y)];
  const [right, bottom] = [
    Math.max(days.x + days.w, columns.x + columns.w),
    Math.max(days.y + days.h, columns.y + columns.h),
  ];
  return { ...days, x, y, w: right - x, h: bottom - y };
}

/** The look in which a product's months are drawn; nothing for products whose months have a template. */
export function lookOfProduct(product: Pick<ProductInfo, 'settings'>): MonthLook | undefined {
  const { gridGroupCode: style, fontScale } = areaOf(product) ?? {};
  return style ? { style, ...(fontScale && { fontScale }) } : undefined;
}

/**
 * The look that a new calendar begins with. Editors that can't draw months leave them to the product's template, which a
 * family's columns don't have. A template shows none of the customer's dates, so that no editor that draws months keeps it.
 */
export function firstLook(product: ProductInfo, drawsMonths: boolean): MonthLook | undefined {
  const look = lookOfProduct(product);
  if (drawsMonths) return look ?? (hasCover(product.preview) ? { style: 'classic-box' } : smallMonths);
  return look && isPlanner({ look }) ? look : undefined;
}

/** The days of twelve months on one page have no room for words. */
const smallMonths: MonthLook = { style: 'minimal' };

/** Where the product wants its months on a page: in percent of it, bleed included. The lower third where it doesn't say. */
export function monthArea(
  product: Pick<ProductInfo, 'settings'>,
  { width, height }: Pick<Page, 'width' | 'height'>,
): Box {
  const { x, y, w, h, padding = {} } = areaOf(product) ?? { x: 4, y: 65, w: 92, h: 32 };
  const { top = 0, right = 0, bottom = 0, left = 0 } = padding;
  return {
    left: (x / 100) * width + left,
    top: (y / 100) * height + top,
    width: (w / 100) * width - left - right,
    height: (h / 100) * height - top - bottom,
  };
}

/** A look with its type as large as the product wants it. */
export function sizedFor(product: Pick<ProductInfo, 'settings'>, look: MonthLook): MonthLook {
  const { fontScale } = lookOfProduct(product) ?? {};
  return fontScale ? { ...look, fontScale } : look;
}

/** The calendar in another look. Colours that its months were stored with give way to those of the look. */
export function withLook(project: Project, look: MonthLook, product: ProductInfo): Project {
  const { calendar } = project;
  if (!calendar) return project;
  const inLook = mapPages({ ...project, calendar: { ...calendar, look: sizedFor(product, look) } }, (page) => {
    if (!page.objects.some((object) => 'gridConfig' in object && object.gridConfig)) return page;
    const objects = page.objects.map((object) =>
      object.elementType === 'calendar-grid' ? { ...object, gridConfig: undefined } : object,
    );
    return { ...page, objects };
  });
  return withMonthsToCome(inLook, product);
}

/**
 * Gives the pages of a calendar the months that they wait for: drawn where the product has them, or else like the last one that is
 * there. Pages without a front share a whole year.
 */
export function withMonthsToCome(project: Project, product: ProductInfo): Project {
  const { calendar, pages } = project;
  if (!calendar) return project;
  const waiting = new Set(pagesToCome(project));
  const hasFront = pages[0]?.kind === 'cover';
  const count = hasFront ? 1 : Math.ceil(diff_months(calendar.first, calendar.last) / waiting.size);
  const last = pages.flatMap(({ objects }) => objects).findLast(isMonth);
  const monthsFor = (page: Page): readonly MonthGrid[] => {
    if (calendar.look) return grids(monthArea(product, page), count);
    return last ? [{ ...last, ...newMonthGrid(last.calendarType, last), cells: undefined, svg: undefined }] : [];
  };
  return mapPages(project, (page) =>
    waiting.has(page) ? { ...page, objects: [...page.objects, ...monthsFor(page)] } : page,
  );
}

const isMonth = (object: PageObject): object is MonthGrid => object.elementType === 'calendar-grid';

/** The page with as many months as it has, drawn anew in that area and on top. */
export function withMonthsIn(page: Page, area: Box): Page {
  const count = page.objects.filter(isMonth).length;
  return count
    ? { ...page, objects: [...page.objects.filter((object) => !isMonth(object)), ...grids(area, count)] }
    : page;
}

/** The calendar with all its months: for some, older programs drew them whenever a page was opened, and stored none. */
export function withAllMonths(project: Project, product: ProductInfo): Project {
  const { calendar, pages } = project;
  const hasMonths = pages.some(({ objects }) => objects.some(isMonth));
  if (!calendar || hasMonths || productKind(product.preview) !== 'CALENDAR') return project;
  const look = calendar.look ?? lookOfProduct(product) ?? { style: 'classic-box' };
  return withMonthsToCome({ ...project, calendar: { ...calendar, look } }, product);
}

/** Months of a year stand side by side, and are moved and deleted together. */
function grids(area: Box, count: number): readonly MonthGrid[] {
  const groupId = count > 1 ? newId() : undefined;
  return besideEachOther(area, count).map((box) => ({ ...newMonthGrid('', box), ...(groupId && { groupId }) }));
}

/** An area in equal parts from its left to its right. */
export function besideEachOther(area: Box, count: number): readonly Box[] {
  const width = area.width / count;
  return Array.from({ length: count }, (_, index) => ({ ...area, left: area.left + index * width, width }));
}
