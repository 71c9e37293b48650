import { isPlanner } from '../../../calendar/drawn/looks';
import {
  lookOfProduct,
  monthArea,
  withLook,
  withMissingMonths,
  withMonthsIn,
} from '../../../calendar/drawn/place-months';
import { withHolidays } from '../../../calendar/entries';
import { pageCountFor, pagesFollowing } from '../../../calendar/follow-months';
import { calendarTitle, largestTitle, withTitleOf } from '../../../calendar/title';
import { mapPages, photoUses } from '../../../changes';
import type { ProductInfo, ProjectContext } from '../../../context';
import { isOrnament } from '../../../designs/dress-alike';
import { hasMonthGrid, pageMonths } from '../../../months';
import { hasNoPhoto } from '../../../pages/own-work';
import { addPages } from '../../../pages/page-changes';
import { type PhotoRecord, photoSize } from '../../../photo-record';
import { offeredFontSizes } from '../../../product-rules';
import { type CalendarRange, type Page, POINT, type Project, type Text } from '../../../project';
import { newHolder, newText } from '../../../templates';
import { type Automatic, inOwnLook } from '../../add-photos';
import { asCollage, changeLayout } from '../../change-layout';
import { needsWhole, showingHeads } from '../../fill-slots';
import { withoutLocked } from '../../free-room';
import { type Layout, LayoutIndex, monthLook } from '../../layout-index';
import { pickLayout } from '../../mirror-images';
import { contentOf, hasLockedPhoto, isFinished, type Place } from '../../page-side';
import { mixOf, roomy, searchLayouts, withTitlePlace } from '../../search';
import { getLayoutType } from '../../sides';
import { slotsOn } from '../../slots';
import { type Designing, frontOf } from '../design-book';
import { largest, monthFrameOf } from '../planning/beside-month';
import { mostPhotos } from '../planning/page-suggestion';
import { calmMonth } from '../planning/side-ways';
import { planSpreads } from '../planning/spreads';
import { captionsIn, withCaptionsOf } from '../words-beside';
import { withGroundForLone } from './lone-photo';
import type { CalendarDesign, CalendarPlaces } from './months';

/**
 * Applies a range of months to a project. A new calendar gets a page for each month, unless a single page shows them
 * all. New pages are laid out like the existing ones, surplus pages are removed from the end, and the title follows
 * unless the customer has changed it.
 */
export function withCalendar(
  project: Project,
  calendar: CalendarRange,
  context: ProjectContext,
  layouts: LayoutIndex,
): Project {
  const { product } = context;
  const count = pageCountFor(project, calendar, product);
  const pages = pagesFollowing(project, calendar);
  const long =
    count > pages.length
      ? addPages({ ...project, pages }, pages.length, count - pages.length, context)
      : { ...project, pages: pages.slice(0, count) };
  const { calendar: former } = project;
  const renamed = mapPages(long, (page, index) => (index || !former ? page : withTitleOf(page, former, calendar)));
  const next = { ...renamed, calendar };
  const suitable = inOneLook(layouts, project);
  const filled = mapPages(next, (page) =>
    page.objects.every(isOrnament)
      ? emptyPage({ project: next, product, page, side: 'left' }, calendar, suitable)
      : page,
  );
  return withMissingMonths(filled, product);
}

/** The pages that the automatic design lays out. Finished months and a front with a locked photo stay as they are. */
const openPages = (project: Project, product: ProductInfo): readonly Page[] =>
  project.pages.filter((page) => {
    const place = { project, page, side: 'left', product } as const;
    return page.kind === 'cover' ? !hasLockedPhoto(place) : project.pages.length === 1 || !isFinished(place);
  });

/** What the automatic design of a calendar depends on: its months, the place on its front and its layouts. */
export function calendarPlaces(project: Project, { product }: ProjectContext, layouts: LayoutIndex): CalendarPlaces {
  const [first, ...others] = project.pages;
  const hasFront = first?.kind === 'cover';
  const pages = hasFront ? others : project.pages;
  // The front of a calendar already has a holder beside its title.
  const place = first?.objects.find(({ elementType }) => elementType === 'image');
  const months = pageMonths(project).slice(hasFront ? 1 : 0);
  // A page with nothing but photos belongs to the month before it.
  const before = (index: number) =>
    months
      .slice(0, index)
      .findLast(({ length }) => length)
      ?.slice(-1);
  const { first: start } = project.calendar ?? {};
  const open = openPages(project, product);
  const monthsOf = (index: number) =>
    months[index]!.length ? months[index]! : (before(index) ?? (start ? [start] : []));
  return {
    months: pages.flatMap((page, index) => (open.includes(page) ? [pages.length > 1 ? monthsOf(index) : []] : [])),
    taken: [...photoUses({ pages: project.pages.filter((page) => !open.includes(page)) }).keys()],
    ...(open[0]?.kind === 'cover' && { front: place ?? frontOf(project, product) }),
    layouts: largest(inOneLook(layouts, project)),
    most: mostPhotos(product),
  };
}

/** Lays out the whole calendar again with these photos. Months without a photo keep an empty holder. */
export function designCalendar(
  project: Project,
  context: ProjectContext,
  layouts: LayoutIndex,
  { front, months, isByMonth, worth, known }: Omit<CalendarDesign, 'leftOut'>,
  { random, measure }: Designing,
): Project {
  const { product } = context;
  const { calendar } = project;
  if (!calendar) return project;
  const suitable = inOneLook(layouts, project);
  const planning = {
    layouts: largest(suitable),
    product,
    most: mostPhotos(product),
    random,
    isCalendar: true,
    worth,
    known,
  };
  const frame = monthFrameOf(planning.layouts);
  const open = openPages(project, product);
  const fronts = open[0]?.kind === 'cover' ? [front] : [];
  const laidOut = mapPages(project, (former) => {
    const index = open.indexOf(former);
    if (index < 0) return former;
    const photos = withoutLocked([...fronts, ...months][index] ?? [], project);
    const isFront = index < fronts.length;
    const hasMonth = getLayoutType(project, former, 'left', product) === 'page';
    const monthPhotos = isFront ? undefined : photos.map(({ Image }) => Image);
    const isInOrder = !isByMonth && !isFront;
    const page = { ...former, monthPhotos, isInOrder };
    const there: Place = { project, product, page, side: 'left' };
    const kept = isFront && inOwnLook(there, photos);
    if (kept) return kept;
    const place = { ...there, page: withoutPhotos(there) };
    if (!photos.length) return hasNoPhoto(place.page) ? emptyPage(place, calendar, suitable) : place.page;
    const [side] = hasMonth ? planSpreads(photos, [{ left: true, right: false }], planning) : [];
    const layout = hasMonth ? side?.left?.layout : frontLayout(suitable, photos, random);
    const filling = hasMonth ? { chosen: side?.left?.photos } : { add: photos, showsWhole: needsWhole };
    const changed = layout && changeLayout(place, layout, { ...filling, measure });
    if (!changed) return asCollage(place, photos);
    const next = titlePlaced({ ...place, page: changed.page }, layout, calendar);
    return hasMonth ? withGroundForLone(next, former, layout, frame, context) : next;
  });
  const captions = captionsIn(project);
  return mapPages(laidOut, (page) => (page.kind === 'cover' ? page : withCaptionsOf(page, captions)));
}

function frontLayout(layouts: LayoutIndex, photos: readonly PhotoRecord[], random: () => number): Layout | undefined {
  const sizes = photos.map(photoSize);
  const mix = { type: 'softcover-front', ...mixOf(sizes), orElse: 'same-count' } as const;
  return pickLayout(showingHeads(roomy(searchLayouts(titled(layouts), mix)), photos), sizes, random);
}

/**
 * Adapts a calendar that was made for a product with its months in another place: puts the months where this product
 * has them, and fills the rest of the page with the photos. That is always necessary if only one of the two is a
 * planner, and otherwise if the pages have another shape.
 */
export function withMonthsOf(
  project: Project,
  context: ProjectContext,
  automatic: Automatic,
  isReshaped = false,
): Project {
  const { product } = context;
  const { calendar } = project;
  const look = lookOfProduct(product);
  const isOther = !!calendar && !!look && isPlanner(calendar) !== isPlanner({ look });
  if (!calendar || !(isOther || isReshaped)) return project;
  const { look: formerLook, formerLook: chosen } = calendar;
  const dressed = isOther
    ? withLook({ ...project, calendar: { ...calendar, formerLook } }, chosen ?? look, product)
    : project;
  const placed = dressed.calendar?.look
    ? mapPages(dressed, (page) => withMonthsIn(page, monthArea(product, page)))
    : dressed;
  const suitable = inOneLook(automatic.layouts, placed);
  const frame = monthFrameOf(largest(suitable));
  const laidOut = mapPages(placed, (page) => {
    if (!hasMonthGrid(page)) return page;
    const place = { project: placed, product, page, side: 'left' } as const;
    const { photos } = contentOf(place);
    // A month without photos gets a place for a landscape photo.
    const shown = photos.length ? photos : [newHolder({ left: 0, top: 0, width: 3, height: 2 })];
    const { layout, photos: chosen } = calmMonth(shown, { ...automatic, layouts: suitable }) ?? {};
    const changed = layout && changeLayout(place, layout, photos.length ? { chosen } : {});
    if (!changed) return photos.length ? asCollage(place) : page;
    return withGroundForLone(changed.page, page, layout, frame, context);
  });
  // Months that the program draws from now on show their holidays.
  const holidays = !calendar.look && laidOut.calendar?.look && context.holidays?.(laidOut.calendar);
  return holidays ? { ...laidOut, calendar: withHolidays(laidOut.calendar!, holidays) } : laidOut;
}

/** For calendars stored without months: moves them from the usual place to that in the page's layout. */
export function withMonthsInLayouts(project: Project, product: ProductInfo, layouts: LayoutIndex): Project {
  return mapPages(project, (page) => {
    const layout = layouts.byId(page.layoutId);
    const slots = layout ? slotsOn(layout, page, 'left', project, product) : [];
    const [grid, more] = slots.filter(({ element }) => element.type === 'Grid');
    if (!grid || more) return page;
    const { left, top, width, height } = grid;
    return withMonthsIn(page, { left, top, width, height });
  });
}

function withoutPhotos(place: Place): Page {
  const { photos, emptyHolders } = contentOf(place);
  const gone = new Set<unknown>([...photos, ...emptyHolders]);
  return { ...place.page, objects: place.page.objects.filter((object) => !gone.has(object)) };
}

/**
 * Keeps the default layouts whose months have the same design, because all months of a calendar look alike: the design
 * of the existing months, or that of the first layout.
 */
function inOneLook(layouts: LayoutIndex, { pages }: Project): LayoutIndex {
  const offered = layouts.all.filter(({ isDefault }) => isDefault);
  const looks = new Set(offered.flatMap((layout) => monthLook(layout) ?? []));
  const grid = pages.flatMap(({ objects }) => objects).find((object) => object.elementType === 'calendar-grid');
  const there = grid?.calendarType ?? '';
  const look = looks.has(there) ? there : [...looks][0];
  return new LayoutIndex(offered.filter((layout) => (monthLook(layout) ?? look) === look));
}

const titled = ({ all }: LayoutIndex): LayoutIndex => new LayoutIndex(withTitlePlace(all));

/** Fills a page with the largest empty holders that a layout offers, and adds the calendar's title on the front. */
function emptyPage(place: Place, calendar: CalendarRange, layouts: LayoutIndex): Page {
  const { project, page, product } = place;
  const isFirst = project.pages[0]?.id === page.id;
  const type = getLayoutType(project, page, 'left', product);
  const found = (isFirst ? titled(layouts) : layouts).withPhotos(type, Math.max(1, product.minPhotoCount));
  const area = ({ elements }: Layout): number =>
    elements.reduce((sum, { type: kind, w, h }) => sum + (kind === 'image' ? w * h : 0), 0);
  const layout = found.toSorted((a, b) => area(b) - area(a))[0];
  const changed = layout && changeLayout(place, layout);
  return changed ? titlePlaced({ ...place, page: changed.page }, layout, calendar) : page;
}

/** Puts the title in the layout's place for text if the first page has no text yet. */
function titlePlaced(place: Place, layout: Layout, calendar: CalendarRange): Page {
  const { project, page, product } = place;
  if (project.pages[0]?.id !== page.id || contentOf(place).texts.length) return page;
  const slot = slotsOn(layout, page, 'left', project, product).find(({ element }) => element.type === 'text');
  if (!slot) return page;
  const title = calendarTitle(calendar);
  const largest = Math.min(offeredFontSizes(product).at(-1) ?? Infinity, largestTitle(title, slot.width));
  const fontSize = sizes.findLast((size) => size <= largest && size * POINT < slot.height * 0.75) ?? sizes[0]!;
  const height = fontSize * POINT * 1.13;
  const text: Text = {
    ...newText(title, { ...slot, top: slot.top + (slot.height - height) / 2, height }),
    text: title,
    pt: undefined,
    fontFamily: 'Instrument Sans',
    fontWeight: 'bold',
    fontSize,
    fill: '#1c1c1c',
  };
  return { ...page, objects: [...page.objects, text] };
}

/** Font sizes for a title, in points. */
const sizes = [12, 18, 24, 36, 48, 72, 96, 144];
