/*
 * Checks that calendar grids keep their months when a project is read, drawn in another look,
 * saved, shifted, reordered or laid out again. Stored templates are built from lists of places,
 * which are offsets from November 2026, and read into a project; pageMonths then tells which
 * months each page shows. The results are compared with the same offsets, whether the months were
 * stored in text cells or in grid settings.
 */
import { describe, expect, it } from 'vitest';
import { withLook } from './calendar/drawn/place-months';
import type { StoredForm } from './context';
import { withCalendar, withMonthsOf } from './layout/automatic/calendars/calendar-pages';
import { LayoutIndex } from './layout/layout-index';
import { getLayoutType } from './layout/sides';
import { addMonths, changeStartDate, diff_months, pageMonths } from './months';
import { movePage } from './pages/page-changes';
import type { Project } from './project';
import { readProject } from './read-project';
import { testContext, testProduct } from './testing';
import { writeProject } from './write-project';

it('counts months across the end of a year', () => {
  const first = { year: 2026, month: 10 };
  // The 12 in the list is dropped because a year comes first in the result anyway. Both ends
  // count, so the last month is eleven after November 2026: October 2027.
  const [last] = changeStartDate(first, [12, 13]);
  expect(last).toEqual({ year: 2027, month: 9 });
  expect(diff_months(first, last!)).toBe(12);
});

const november = { year: 2026, month: 10 };
/**
 * Months count from 0, so place 2 gives 2026 * 12 + 10 + 2 = 24324, which is January 2027.
 */
const monthsFrom = (...places: readonly number[]) => places.map((place) => addMonths(november, place));

/** The ways in which programs store the month of a grid. */
const writers = {
  texts: ({ year, month }: typeof november) =>
    `<gridnode type="grid" calendarType="box"><holderWidth>9</holderWidth><holderHeight>9</holderHeight><node type="values">` +
    `<cell index="${month}" typeInternal="text_month">x</cell><cell index="${year}" typeInternal="text_year">x</cell></node></gridnode>`,
  // This form counts months from 1, unlike the text cells above, so November is written as 11 here
  // and as 10 there.
  settings: ({ year, month }: typeof november) =>
    `<node type="calendarNode"><holderWidth>9</holderWidth><holderHeight>9</holderHeight>` +
    `<calendarData>{"gridConfig":{"month":${month + 1},"year":${year}}}</calendarData></node>`,
};

const year = Array.from({ length: 12 }, (_, place) => place);
/** The months on each page after the front, counted from the calendar's first month. */
const calendars: readonly (readonly [string, string, readonly (readonly number[])[]])[] = [
  ['a month on each page', 'WALLCALENDAR', year.map((place) => [place])],
  ['two months on a page', 'WALLCALENDAR', [0, 2, 4, 6, 8, 10].map((place) => [place, place + 1])],
  ['photos before each month', 'WALLCALENDAR', year.flatMap((place) => [[], [place]])],
  ['photos after each month', 'WALLCALENDAR', year.flatMap((place) => [[place], []])],
  ['the next month beside each', 'WALLCALENDAR', year.map((place) => [place, place + 1])],
  ['a lost month', 'WALLCALENDAR', year.map((place) => (place === 4 ? [] : [place]))],
  ['a year on a page', 'YEARCALENDAR', [year]],
  ['a year on two pages', 'YEARCALENDAR', [year.slice(0, 6), year.slice(6)]],
];

describe.each(calendars)('%s', (_, preview, places) => {
  const context = testContext(preview);
  // Only the wall calendar has a front, whose entry is cut off so that the rest lines up with the
  // listed places.
  const hasFront = preview === 'WALLCALENDAR';
  const inner = (project: Project) => pageMonths(project).slice(hasFront ? 1 : 0);
  const read = (xml: string): Project => {
    const stored = readProject(xml, context);
    if (stored.kind !== 'ok') throw new Error(stored.kind);
    return stored.project;
  };
  const save = (project: Project, form: StoredForm) =>
    read(writeProject(project, context, () => ({ lines: [], lineMap: {}, svg: '' }), form));

  it.each(Object.entries(writers))('keeps its months in place, stored with their %s', (writer, write) => {
    // The range counts months the way its writer does: start 10 or 11 both mean November 2026, end
    // 9 or 10 October 2027.
    const base = writer === 'settings' ? 1 : 0;
    const range = `startMonth="${10 + base}" startYear="2026" endMonth="${9 + base}" endYear="2027"`;
    const page = (content = '') => `<page width="21" height="21">${content}</page>`;
    const pages = places.map((months) =>
      page(
        monthsFrom(...months)
          .map(write)
          .join(''),
      ),
    );
    const front = hasFront ? `<elements>${page()}</elements>` : '';
    const project = read(`<template><layout ${range}>${pages.join('')}</layout>${front}</template>`);
    const same = places.map((months) => monthsFrom(...months));
    expect(inner(project)).toEqual(same);
    // Pages without a month have layouts that leave no room for one.
    const layoutTypes = project.pages.map((each) => getLayoutType(project, each, 'left', context.product));
    // Counting from the end leaves out the front.
    expect(layoutTypes.slice(-places.length)).toEqual(
      places.map(({ length }) => (length ? 'page' : 'softcover-front')),
    );

    const drawn = withLook(project, { style: 'minimal' }, context.product);
    for (const each of [project, drawn])
      for (const form of ['canvas', 'simple'] as const) expect(inner(save(each, form))).toEqual(same);

    const calendar = project.calendar!;
    // Both ends move by two, so the calendar keeps its length and needs no other pages.
    const later = { ...calendar, first: addMonths(calendar.first, 2), last: addMonths(calendar.last, 2) };
    expect(inner(withCalendar(project, later, context, new LayoutIndex([])))).toEqual(
      places.map((months) => monthsFrom(...months.map((place) => place + 2))),
    );
    const moved = movePage(project, 1, project.pages.length - 1, context.product);
    // Months follow the order of the grids and not their pages, so a moved page takes the months
    // of its new position; only the flat list is sure to stay the same.
    expect(inner(moved).flat()).toEqual(same.flat());

    const grid_area = { x: 0, y: 0, w: 100, h: 100, gridGroupCode: 'family-columns' };
    const planner = { ...context, product: testProduct(preview, { settings: { layoutInfo: [{ grid_area }] } }) };
    expect(inner(withMonthsOf(project, planner, { layouts: new LayoutIndex([]), random: () => 0 }))).toEqual(same);
  });
});

// The front adds one page: 13 months fill six pages and begin a seventh, which makes 8, and 6
// months take three, which makes 4.
it.each([
  [13, 8],
  [6, 4],
])('two months on a page: %s months need %s pages', (count, pages) => {
  const context = testContext('WALLCALENDAR');
  const content = [0, 2, 4, 6, 8, 10].map((place) =>
    monthsFrom(place, place + 1)
      .map(writers.texts)
      .join(''),
  );
  const inner = content.map((months) => `<page width="21" height="21">${months}</page>`).join('');
  const stored = readProject(`<template><layout>${inner}</layout><elements><page/></elements></template>`, context);
  if (stored.kind !== 'ok') throw new Error(stored.kind);
  // The last month is included, so 13 months end 12 after November 2026.
  const calendar = { ...stored.project.calendar!, last: addMonths(november, count - 1) };
  const changed = withCalendar(stored.project, calendar, context, new LayoutIndex([]));
  expect(changed.pages).toHaveLength(pages);
  expect(pageMonths(changed).flat()).toEqual(monthsFrom(...Array.from({ length: count }, (_, place) => place)));
});
