import { Month, MonthGrid, Project } from './project';

export const addMonths = ({ year, month }: Month, count: number): Month => {
  const months = year * 12 + month + count;
  return { year: Math.floor(months / 12), month: ((months % 12) + 12) % 12 };
};

/** Months from the first to the last, both counted. */
export const diff_months = (first: Month, last: Month): number =>
  (last.year - first.year) * 12 + last.month - first.month + 1;

export const getDays = ({ year, month }: Month): number => new Date(year, month + 1, 0).getDate();

/** Rows that a month takes when its first day stands in column `offset`. */
export const getRowsInMonth = (offset: number, days: number, perRow: number): number =>
  Math.ceil((offset + days) / perRow);

/** The last months that a calendar may have: a year after its first, then one for each other length it is sold in. */
export function changeStartDate(first: Month, lengths: readonly number[]): readonly Month[] {
  return [12, ...lengths.filter((length) => length !== 12)].map((length) => addMonths(first, length - 1));
}

/** The month that each grid shows: they follow each other through the pages. */
export function gridMonths({ pages, calendar }: Project): ReadonlyMap<string, Month> {
  if (!calendar) return new Map();
  const grids = pages.flatMap(({ objects }) => objects.filter((object) => object.elementType === 'calendar-grid'));
  return new Map(grids.map((grid: MonthGrid, index) => [grid.elementId, addMonths(calendar.first, index)]));
}
