import { lookOfConfig } from '../calendar/drawn/own-colours';
import { lookOfProduct, sizedFor } from '../calendar/drawn/place-months';
import { dateKey, twoDigits } from '../calendar/texts';
import type { ProductInfo } from '../context';
import { addMonths, diff_months } from '../months';
import type { CalendarRange, DayEntry, FamilyMember, Month, MonthLook } from '../project';
import { attributes, childrenOf, numberOf, attributeOf, storedDepth } from './attributes';
import { entriesOf, type StoredMonth } from './drawn-month';
import { type Reading, toNumber, type Writing } from './node';

/** What the inner pages say of a calendar. The simple editor counts months from 1, all others from 0. */
export function calendarAttributes(calendar: CalendarRange, isSimple: boolean) {
  const { first, last, startWeekOn, language, holidays, look, members } = calendar;
  const number = ({ month }: Month): number => month + (isSimple ? 1 : 0);
  return {
    startMonth: number(first),
    startYear: first.year,
    endMonth: number(last),
    endYear: last.year,
    startWeekOn,
    selectedCalendarLang: language,
    selectedCalendarHoliday: holidays,
    look: look && [look.style, look.preset].filter(Boolean).join(' '),
    members: members && JSON.stringify(members),
  };
}

/**
 * Days are written as in the shop's own lists of events, so that they are found again by their text. Other programs know a
 * family by its names, of which two may be alike.
 */
export function writeEvent(
  { year, month, date, member: id, text, color, ...more }: DayEntry,
  members: readonly FamilyMember[] = [],
): string {
  const member = members.find((each) => each.id === id)?.name ?? id;
  const day = { year, month: twoDigits(month + 1), date: twoDigits(date) };
  return `<event${attributes({ ...day, member, memberId: member === id ? undefined : id, text, color, ...more })}/>`;
}

/** Months that are stored with their settings have the events of their days with them. */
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
});

/** What a stored grid tells of its month, whoever wrote it. */
interface ReadMonth extends Partial<StoredMonth> {
  readonly month?: Month;
}

/** `pages`: in the order that they have in the project. */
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
    ...grids.flatMap(({ eventsByDate = {} }) => entriesOf({ eventsByDate })),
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
    // Where months have holidays of a country that nobody noted, they tell which it is.
    holidays:
      attributeOf(layout, 'selectedCalendarHoliday') ??
      (layout?.querySelector('cell[typeInternal=holidayText]') ? '' : 'NO_HOLIDAY'),
    entries,
    look: readLook(layout, grids, product),
    members,
  };
}

/** The months on a page, the lowest first. Older drawings tell nothing: there was one of the page that was open last. */
const gridsOn = (page: Element, isOlder: boolean): readonly Element[] =>
  [
    ...page.querySelectorAll(`gridnode, node[type=calendarNode]${isOlder ? '' : ', node[type=calendar-grid]'}`),
  ].toSorted((one, other) => storedDepth(one) - storedDepth(other));

/** The month of each grid: those that don't name theirs follow the one before them. Nothing where none does. */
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

/** The first of so many months that have all these days, January if it can be. */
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

/** What the simple editor's months say of their look. */
const styleOf = (grids: readonly ReadMonth[]) =>
  grids.find(({ gridConfig }) => gridConfig?.['style'])?.gridConfig?.['style'] as { startWeekOn?: unknown } | undefined;

/** The simple editor's months know what they speak. */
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
 * Drawings that don't say their look have the one that their product's months are drawn in, unless they name a design of the
 * shop's.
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
 * The family by numbers. Older programs stored whose a date is as a code, and the names of the family nowhere: its
 * columns have numbers then, until the customer names them.
 */
function countedMembers(grids: readonly ReadMonth[]): readonly FamilyMember[] | undefined {
  const days = grids.flatMap(({ eventsByDate = {} }) => Object.values(eventsByDate));
  const ids = [...new Set(days.flat().flatMap((event) => event?.familyMemberId || []))];
  const isCode = (id: string): boolean => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(id);
  if (!ids.some(isCode)) return undefined;
  return ids.map((id, index) => ({ id, name: isCode(id) ? String(index + 1) : id }));
}
