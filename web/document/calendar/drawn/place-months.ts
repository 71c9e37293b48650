import { mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import { diff_months, pagesAwaitingMonth } from '../../months';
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

/** `family_grid_area` is the area of a family planner's columns, if it is separate from that of the days. */
type GridAreas = Readonly<Partial<Record<'grid_area' | 'family_grid_area', GridArea>>>;

function areaOf({ settings }: Pick<ProductInfo, 'settings'>): GridArea | undefined {
  const [info] = (settings['layoutInfo'] ?? []) as readonly GridAreas[];
  const { grid_area: days, family_grid_area: columns } = info ?? {};
  if (!days || !columns || !isPlanner({ look: { style: days.gridGroupCode ?? '' } })) return days;
  // Days and columns are drawn as one grid.
  const [x, y] = [Math.min(days.x, columns.x), Math.min(days.y, columns.y)];
  const [right, bottom] = [
    Math.max(days.x + days.w, columns.x + columns.w),
    Math.max(days.y + days.h, columns.y + columns.h),
  ];
  return { ...days, x, y, w: right - x, h: bottom - y };
}

/** The look for the months of a product. `undefined` if the product has a template for them. */
export function lookOfProduct(product: Pick<ProductInfo, 'settings'>): MonthLook | undefined {
  const { gridGroupCode: style, fontScale } = areaOf(product) ?? {};
  return style ? { style, ...(fontScale && { fontScale }) } : undefined;
}

/**
 * The look of a new calendar. Editors that can't draw months keep the months of the product's template, except for
 * family planners, whose columns have none. Other editors never keep the template's months, because they don't show the
 * customer's entries.
 */
export function firstLook(product: ProductInfo, drawsMonths: boolean): MonthLook | undefined {
  const look = lookOfProduct(product);
  if (drawsMonths) return look ?? (hasCover(product.preview) ? { style: 'classic-box' } : smallMonths);
  return look && isPlanner({ look }) ? look : undefined;
}

/** With twelve months on a page, the days have no room for text. */
const smallMonths: MonthLook = { style: 'minimal' };

/** The area for months, which the product gives in percent of the page with its bleed. Default: the lower third. */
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

/** Applies the product's scale of font sizes to a look. */
export function sizedFor(product: Pick<ProductInfo, 'settings'>, look: MonthLook): MonthLook {
  const { fontScale } = lookOfProduct(product) ?? {};
  return fontScale ? { ...look, fontScale } : look;
}

/** Gives the calendar another look, whose colours replace those that were stored with its months. */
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
  return withMissingMonths(inLook, product);
}

/**
 * Adds the missing months to the pages of a calendar: drawn months if the calendar has a look, or else months in the
 * design of the last one. In a calendar without a front, the pages share the months.
 */
export function withMissingMonths(project: Project, product: ProductInfo): Project {
  const { calendar, pages } = project;
  if (!calendar) return project;
  const waiting = new Set(pagesAwaitingMonth(project));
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

/**
 * Replaces the months on a page by the same number of drawn months in `area`, on top of all other objects. They keep
 * colours that the customer has chosen.
 */
export function withMonthsIn(page: Page, area: Box): Page {
  const former = page.objects.filter(isMonth);
  if (!former.length) return page;
  const months = grids(area, former.length).map((grid, index) => ({ ...grid, gridConfig: former[index]!.gridConfig }));
  return { ...page, objects: [...page.objects.filter((object) => !isMonth(object)), ...months] };
}

/** Adds the months that some older calendars lack: older programs drew them whenever a page was opened. */
export function withAllMonths(project: Project, product: ProductInfo): Project {
  const { calendar, pages } = project;
  const hasMonths = pages.some(({ objects }) => objects.some(isMonth));
  if (!calendar || hasMonths || productKind(product.preview) !== 'CALENDAR') return project;
  const look = calendar.look ?? lookOfProduct(product) ?? { style: 'classic-box' };
  return withMissingMonths({ ...project, calendar: { ...calendar, look } }, product);
}

/** Month grids side by side. Several of them form a group, so that they are moved and deleted together. */
function grids(area: Box, count: number): readonly MonthGrid[] {
  const groupId = count > 1 ? newId() : undefined;
  return besideEachOther(area, count).map((box) => ({ ...newMonthGrid('', box), ...(groupId && { groupId }) }));
}

/** Divides an area into equal parts from left to right. */
export function besideEachOther(area: Box, count: number): readonly Box[] {
  const width = area.width / count;
  return Array.from({ length: count }, (_, index) => ({ ...area, left: area.left + index * width, width }));
}
