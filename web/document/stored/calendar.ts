import { lookOfConfig } from '../calendar/drawn/own-colours';
import { lookOfProduct, sizedFor } from '../calendar/drawn/place-months';
import { dateKey, twoDigits } from '../calendar/texts';
import type { ProductInfo } from '../context';
import { addMonths, diff_months } from '../months';
import type { CalendarRange, DayEntry, FamilyMember, Month, MonthLook } from '../project';
import { attributes, childrenOf, numberOf, attributeOf, storedDepth } from './attributes';
import { readEntries, type StoredMonth } from './drawn-month';
import { type Reading, toNumber, type Writing } from './node';

/** The attributes of a calendar for the inner pages. The simple editor counts months from 1, all others from 0. */
export function calendarAttributes(calendar: CalendarRange, isSimple: boolean) {
  const { first, last, startWeekOn, language, holidays, removedHolidays, look, members } = calendar;
  const number = ({ month }: Month): number => month + (isSimple ? 1 : 0);
  return {
    startMonth: number(first),
    startYear: first.year,
    endMonth: number(last),
    endYear: last.year,
    startWeekOn,
    selectedCalendarLang: language,
    selectedCalendarHoliday: holidays,
    removedHolidays: removedHolidays?.join(' ') || undefined,
    look: look && [look.style, look.preset].filter(Boolean).join(' '),
    members: members && JSON.stringify(members),
  };
}

/**
 * Writes an entry. Its date has the same digits as in the shop's own lists of events, so that it can be found by its
 * text. Other programs identify family members by their name, which two of them may share, so the id is added.
 */
export function writeEvent(
  { year, month, date, member: id, text, color, ...more }: DayEntry,
  members: readonly FamilyMember[] = [],
): string {
  const member = members.find((each) => each.id === id)?.name ?? id;
  const day = { year, month: twoDigits(month + 1), date: twoDigits(date) };
  return `<event${attributes({ ...day, member, memberId: member === id ? undefined : id, text, color, ...more })}/>`;
}

/** The entries to store apart from months. Months with stored settings include the entries of their days. */
export function eventsBesideGrids({ project, isSimple, months }: Writing): readonly DayEntry[] {
  const { entries = [], look } = project.calendar ?? {};
  if (!isSimple || !look) return entries;
  const shown = new Set([...months.values()].map(monthKey));
  return entries.filter((entry) => !shown.has(monthKey(entry)));
}

const readEvent = (event: Element, members: readonly FamilyMember[] = []): DayEntry => ({
  year: numberOf(event, 'year'),
  month: numberOf(event, 'month') - 1,
  date: numberOf(event, 'date'),
  text: attributeOf(event, 'text') ?? '',
  color: attributeOf(event, 'color') ?? '',
  member:
    attributeOf(event, 'memberId') ??
    members.find(({ name }) => name === attributeOf(event, 'member'))?.id ??
    attributeOf(event, 'member'),
  type: attributeOf(event, 'type'),
  source: attributeOf(event, 'source') === 'system' ? 'system' : undefined,
  shortLabel: attributeOf(event, 'shortLabel'),
  yearlyDate: toNumber(attributeOf(event, 'yearlyDate')),
});

/** What a stored grid says about its month, regardless of the program that wrote it. */
interface ReadMonth extends Partial<StoredMonth> {
  readonly month?: Month;
}

/** Reads the calendar of a document. `pages` have the order of the project. */
export function readCalendar(
  pages: readonly Element[],
  layout: Element | undefined,
  setting: Element | undefined,
  { isSimple, isOlder }: Pick<Reading, 'isSimple' | 'isOlder'>,
  product: ProductInfo,
): CalendarRange | undefined {
  const grids = pages.flatMap((page) => gridsOn(page, isOlder)).map(readMonth);
  const members = readMembers(attributeOf(layout, 'members')) ?? countedMembers(grids);
  const withEvents = new Set(
    grids.flatMap(({ month, eventsByDate }) => (month && eventsByDate ? monthKey(month) : [])),
  );
  const events = childrenOf(childrenOf(setting, 'calendarEvents')[0], 'event').map((event) =>
    readEvent(event, members),
  );
  const entries = [
    ...grids.flatMap(({ eventsByDate = {} }) => readEntries({ eventsByDate })),
    ...events.filter((event) => !withEvents.has(monthKey(event))),
  ];
  const stored = (which: 'start' | 'end'): Month | undefined => {
    const month = toNumber(attributeOf(layout, `${which}Month`));
    const year = toNumber(attributeOf(layout, `${which}Year`));
    if (month === undefined || year === undefined) return undefined;
    return { year, month: isSimple ? Math.max(0, month - 1) : month };
  };
  const months = monthsOf(grids);
  const count = grids.length || childrenOf(layout, 'page').length;
  const length = count > 1 ? count : 12;
  const first = stored('start') ?? months.toSorted(inTime)[0] ?? firstFor(entries, length);
  if (!first) return undefined;
  const shown = months.map((month) => diff_months(first, month) - 1);
  return {
    first,
    last: stored('end') ?? addMonths(first, Math.max(length - 1, ...shown)),
    shown: shown.some((month, index) => month !== index) ? shown : undefined,
    startWeekOn: readWeekStart(isOlder ? styleOf(grids)?.startWeekOn : attributeOf(layout, 'startWeekOn')),
    language: attributeOf(layout, 'selectedCalendarLang') || languageOf(grids),
    // An empty country stands for holidays of a country that wasn't stored. It is found out later.
    holidays:
      attributeOf(layout, 'selectedCalendarHoliday') ??
      (layout?.querySelector('cell[typeInternal=holidayText]') ? '' : 'NO_HOLIDAY'),
    entries,
    removedHolidays: attributeOf(layout, 'removedHolidays')?.split(' '),
    look: readLook(layout, grids, product),
    members,
  };
}

/** The month grids on a page, the lowest first. Older drawings are ignored, as they don't tell their month. */
const gridsOn = (page: Element, isOlder: boolean): readonly Element[] =>
  [
    ...page.querySelectorAll(`gridnode, node[type=calendarNode]${isOlder ? '' : ', node[type=calendar-grid]'}`),
  ].toSorted((one, other) => storedDepth(one) - storedDepth(other));

/** The month of each grid. Unnamed months follow the one before them. Empty if no grid names its month. */
function monthsOf(grids: readonly ReadMonth[]): readonly Month[] {
  const named = grids.findIndex(({ month }) => month);
  if (named < 0) return [];
  let next = addMonths(grids[named]!.month!, -named);
  return grids.map(({ month = next }) => {
    next = addMonths(month, 1);
    return month;
  });
}

const inTime = (one: Month, other: Month): number => diff_months(other, one) - 1;

/** The first month of a range of `length` months that includes all these days. January if possible. */
function firstFor(days: readonly Month[], length: number): Month | undefined {
  const ordered = days.toSorted(inTime);
  const [earliest, latest] = [ordered[0], ordered.at(-1)];
  if (!earliest || !latest) return undefined;
  const { year, month } = earliest;
  return { year, month: diff_months({ year, month: 0 }, latest) > length ? month : 0 };
}

const monthKey = (month: Month): string => dateKey(month, 1);

const readWeekStart = (day: unknown): CalendarRange['startWeekOn'] =>
  day === 'sunday' || day === 'monday' ? day : undefined;

/** The style settings that the simple editor stores with its months. */
const styleOf = (grids: readonly ReadMonth[]) =>
  grids.find(({ gridConfig }) => gridConfig?.['style'])?.gridConfig?.['style'] as { startWeekOn?: unknown } | undefined;

/** The language of the calendar, which the simple editor stores with its months. */
const languageOf = (grids: readonly ReadMonth[]): string =>
  grids.map(({ gridConfig }) => gridConfig?.['language']).find((language) => typeof language === 'string') ?? '';

function readMonth(grid: Element): ReadMonth {
  const json = childrenOf(grid, 'calendarData')[0]?.textContent;
  if (json) {
    const { gridConfig = {}, eventsByDate } = JSON.parse(json) as Partial<StoredMonth>;
    const [month, year] = [Number(gridConfig['month']), Number(gridConfig['year'])];
    return { gridConfig, eventsByDate, month: month && year ? { year, month: month - 1 } : undefined };
  }
  const cell = (kind: string): number | undefined =>
    toNumber(attributeOf(grid.querySelector(`cell[typeInternal=${kind}]`) ?? undefined, 'index'));
  const [month, year] = [cell('text_month'), cell('text_year')];
  return { month: month === undefined || year === undefined ? undefined : { year, month } };
}

/**
 * The look of drawn months. If the document doesn't name it, it is the one for the product's months, unless the months
 * have a design of the shop.
 */
function readLook(
  layout: Element | undefined,
  grids: readonly ReadMonth[],
  product: ProductInfo,
): MonthLook | undefined {
  const [style, preset] = (attributeOf(layout, 'look') ?? '').split(' ');
  if (style) return sizedFor(product, preset ? { style, preset } : { style });
  if (layout?.querySelector('node[calendarType]')) return undefined;
  const config = grids.find(({ gridConfig }) => gridConfig)?.gridConfig;
  if (config) return lookOfConfig(config);
  if (!layout?.querySelector('node[type=calendar-grid]')) return undefined;
  return lookOfProduct(product) ?? { style: 'classic-box' };
}

function readMembers(json: string | undefined): readonly FamilyMember[] | undefined {
  return json ? (JSON.parse(json) as readonly FamilyMember[]) : undefined;
}

/**
 * Family members with numbers for names. Older programs stored the member of an entry as a code, but no names. The
 * columns have numbers until the customer names them.
 */
function countedMembers(grids: readonly ReadMonth[]): readonly FamilyMember[] | undefined {
  const days = grids.flatMap(({ eventsByDate = {} }) => Object.values(eventsByDate));
  const ids = [...new Set(days.flat().flatMap((event) => event?.familyMemberId || []))];
  const isCode = (id: string): boolean => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(id);
  if (!ids.some(isCode)) return undefined;
  return ids.map((id, index) => ({ id, name: isCode(id) ? String(index + 1) : id }));
}
