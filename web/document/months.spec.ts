/*
 * Checks month arithmetic across New Year and that grids get consecutive months, also where two
 * share a page.
 */
import { expect, it } from 'vitest';
import { changeStartDate, diff_months, gridMonths } from './months';
import type { MonthGrid } from './project';
import { testHolder, testProduct, testProject } from './testing';

it('months run over the end of the year, from grid to grid', () => {
  const grid = (elementId: string) => ({ ...testHolder(), elementType: 'calendar-grid', elementId }) as MonthGrid;
  const first = { year: 2026, month: 10 };
  const [last] = changeStartDate(first, [12, 13]);
  const calendar = { first, last: last!, language: 'de', holidays: 'AT', entries: [] };
  const project = { ...testProject(testProduct('WALLCALENDAR'), [], [grid('a')], [grid('b'), grid('c')]), calendar };
  expect(last).toEqual({ year: 2027, month: 9 });
  expect(diff_months(first, last!)).toBe(12);
  // Grid c is the third of the project, so it lies two months after November; the empty front uses
  // up no month.
  expect(gridMonths(project).get('c')).toEqual({ year: 2027, month: 0 });
});
