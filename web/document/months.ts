import type { Month, Page, Project } from './project';

export const addMonths = ({ year, month }: Month, count: number): Month => {
  const months = year * 12 + month + count;
  return { year: Math.floor(months / 12), month: ((months % 12) + 12) % 12 };
};

/** The number of months from `first` to `last`, including both. */
export const diff_months = (first: Month, last: Month): number =>
  (last.year - first.year) * 12 + last.month - first.month + 1;

export const isSameMonth = (a: Month, b: Month): boolean => diff_months(a, b) === 1;

/** The distance between two months regardless of their year: December and January are one month apart. */
export function monthsBetween(one: number, other: number): number {
  const away = Math.abs(one - other);
  return Math.min(away, 12 - away);
}

const weekdays = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'];

/** The code of a day's weekday. Days below 1 or beyond the end belong to the neighbouring months. */
export const weekdayOf = ({ year, month }: Month, day: number): string =>
  weekdays[new Date(year, month, day).getDay()]!;

export const getDays = ({ year, month }: Month): number => new Date(year, month + 1, 0).getDate();

/** The last months that a calendar can have: a year after the first, and one for each other length on sale. */
export function changeStartDate(first: Month, lengths: readonly number[]): readonly Month[] {
  return [12, ...lengths.filter((length) => length !== 12)].map((length) => addMonths(first, length - 1));
}

/**
 * The month of each grid, by `elementId`. Months are assigned in the order of the grids, no matter whether a page has
 * one, several or none.
 */
export function gridMonths({ pages, calendar }: Project): ReadonlyMap<string, Month> {
  if (!calendar) return new Map();
  const { first, shown = [] } = calendar;
  const behind = (shown.at(-1) ?? -1) - shown.length + 1;
  const grids = pages.flatMap(({ objects }) => objects.filter(({ elementType }) => elementType === 'calendar-grid'));
  return new Map(grids.map(({ elementId }, index) => [elementId, addMonths(first, shown[index] ?? index + behind)]));
}

/** The months on each page. In a calendar without grids, each page after the front counts as one month. */
export function pageMonths(project: Project): readonly (readonly Month[])[] {
  const { pages, calendar } = project;
  const months = gridMonths(project);
  return pages.map(({ objects }, index) => {
    if (months.size) return objects.flatMap(({ elementId }) => months.get(elementId) ?? []);
    return calendar && index && pages[0]!.kind === 'cover' ? [addMonths(calendar.first, index - 1)] : [];
  });
}

/**
 * The pages that still need a month: those after the last page with one, as long as the calendar has months left.
 * Earlier pages without a month are for photos only.
 */
export function pagesAwaitingMonth(project: Project): readonly Page[] {
  const { pages, calendar } = project;
  const months = gridMonths(project);
  const end = pages.findLastIndex(({ objects }) => objects.some(({ elementId }) => months.has(elementId))) + 1;
  const last = [...months.values()].at(-1);
  const count = calendar && diff_months(last ? addMonths(last, 1) : calendar.first, calendar.last);
  return pages
    .slice(end)
    .filter(({ kind }) => kind !== 'cover')
    .slice(0, count && Math.max(count, 0));
}

/** Whether a page shows the days of a month. */
export const hasMonthGrid = ({ objects }: Pick<Page, 'objects'>): boolean =>
  objects.some(({ elementType }) => elementType === 'calendar-grid');

/** Whether a calendar page is for photos only: it has no month and doesn't need one. */
export const isForPhotos = (project: Project, page: Page): boolean =>
  !!project.calendar && !hasMonthGrid(page) && !pagesAwaitingMonth(project).some(({ id }) => id === page.id);
