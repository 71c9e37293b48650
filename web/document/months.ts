import type { Month, Project } from './project';

export const addMonths = ({ year, month }: Month, count: number): Month => {
  const months = year * 12 + month + count;
  return { year: Math.floor(months / 12), month: ((months % 12) + 12) % 12 };
};

/** Months from the first to the last, both counted. */
export const diff_months = (first: Month, last: Month): number =>
  (last.year - first.year) * 12 + last.month - first.month + 1;

export const isSameMonth = (a: Month, b: Month): boolean => diff_months(a, b) === 1;

/** How many months lie between two months of any year, by the shorter way. */
export function monthsBetween(one: number, other: number): number {
  const away = Math.abs(one - other);
  return Math.min(away, 12 - away);
}

const weekdays = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'];

/** The weekday's code. Days before the first and behind the last are those of other months. */
export const weekdayOf = ({ year, month }: Month, day: number): string =>
  weekdays[new Date(year, month, day).getDay()]!;

export const getDays = ({ year, month }: Month): number => new Date(year, month + 1, 0).getDate();

/** The last months that a calendar may have: a year after its first, then one for each other length it is sold in. */
export function changeStartDate(first: Month, lengths: readonly number[]): readonly Month[] {
  return [12, ...lengths.filter((length) => length !== 12)].map((length) => addMonths(first, length - 1));
}

/**
 * The month that each grid shows. It follows from its page's place, so that a calendar's months stay in order wherever its
 * pages go. Several grids on a page follow each other.
 */
export function gridMonths({ pages, calendar }: Project): ReadonlyMap<string, Month> {
  if (!calendar) return new Map();
  const first = pages[0]?.kind === 'cover' ? 1 : 0;
  return new Map(
    pages.flatMap(({ objects }, page) =>
      objects
        .filter((object) => object.elementType === 'calendar-grid')
        .map((grid, index) => [grid.elementId, addMonths(calendar.first, Math.max(0, page - first) + index)]),
    ),
  );
}
