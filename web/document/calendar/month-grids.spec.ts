/*
 * Checks `MonthGrids` against a stub of the shop that answers with just the data a case needs. The
 * cases cover the first day of the week, the place of the year in the title, and which design code
 * a grid keeps when its design can't be had. Texts and designs are loaded before marks or codes
 * are asked for, because the results depend on what the shop has answered.
 */
import { expect, it } from 'vitest';
import type { CalendarRange } from '../project';
import { newMonthGrid } from '../templates';
import { testProduct, testProject } from '../testing';
import { MonthGrids } from './month-grids';

/**
 * Title and code are the same, so a weekday can be recognised in the drawn marks by its text.
 */
const days = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'].map((code) => ({ code, title: code }));
const shop = {
  getMonths: async () => ({ success: true, data: [{ code: 'MAY' }] }),
  getCalendarData: async () => ({ success: true, data: { caldays: [{ DE: days }] } }),
} as unknown as ConstructorParameters<typeof MonthGrids>[0];

it.each([
  [undefined, 'MON', 'monday'],
  ['monday', 'MON', 'monday'],
  ['sunday', 'SUN', 'sunday'],
] as const)('for a week start of %s, begins weeks with %s', async (startWeekOn, first, told) => {
  const may = { year: 2027, month: 4 };
  const months = new MonthGrids(shop, () => 1);
  const look = { style: 'classic-box' };
  const calendar: CalendarRange = {
    first: may,
    last: may,
    language: 'DE',
    holidays: '',
    entries: [],
    look,
    startWeekOn,
  };
  expect(await months.loadTexts(calendar)).toBe(true);
  const marks = months.monthMarks(newMonthGrid('', { left: 0, top: 0, width: 20, height: 9 }), may, calendar)!;
  const weekdays = marks.flatMap((mark) =>
    mark.kind === 'text' && days.some(({ code }) => code === mark.text) ? mark : [],
  );
  // The weekday furthest to the left begins the week. Sorting by position keeps the test
  // independent of the order in which the marks are drawn.
  expect(weekdays.toSorted((a, b) => a.left - b.left)[0]!.text).toBe(first);
  expect(months.startWeekOn(calendar)).toBe(told);
});

it.each([
  ['after the name of the month', ['text_month'], ['Mai 2027']],
  ['in its own place, if the design has one', ['text_month', 'text_year'], ['Mai', '2027']],
])('says the year %s', async (_, places, expected) => {
  const place = { type: 'text', fontsize: 9, fontcolor: '000000', fontfamilly: 'Lora-Regular' };
  // The design has no cells, so the title texts are the only marks to expect. `toMatchObject` also
  // compares the length of an array, so a year that was written twice would fail.
  const node = { grid: {}, cell: [], node: places.map((typeInternal) => ({ ...place, typeInternal })) };
  const designs = { success: true, data: [{ themeCode: 'AAA', json: JSON.stringify({ node }) }] };
  const texts = { caldays: [{ DE: days }], calMonths: [{ DE: [{ code: 'MEDMAY', title: 'Mai' }] }] };
  // These replies replace `getCalendarData` of the common stub and add the designs, while
  // `getMonths` stays as it is.
  const replies = {
    getGridMultiLayoutJson: async () => designs,
    getCalendarData: async () => ({ success: true, data: texts }),
  };
  const months = new MonthGrids({ ...shop, ...replies } as unknown as typeof shop, () => 1);
  // The shop of this test has only one month.
  const may = { year: 2027, month: 0 };
  const calendar: CalendarRange = { first: may, last: may, language: 'DE', holidays: '', entries: [] };
  await Promise.all([months.loadDesigns(['AAA']), months.loadTexts(calendar)]);
  const marks = months.monthMarks(newMonthGrid('AAA', { left: 0, top: 0, width: 20, height: 9 }), may, calendar, true);
  expect(marks).toMatchObject(expected.map((text) => ({ text })));
});

// Both codes contain 'DaysOnTop', so BBB is the similar design that can stand in for AAA. A
// successful but empty answer means that AAA is gone, and the grid gets the code of BBB. A failed
// answer says nothing about AAA, so its code must stay.
it.each([
  ['withdrawn', true, 'BBB_DaysOnTop'],
  ['not loaded', false, 'AAA_DaysOnTop'],
])('prints months in the design in which they are shown, if theirs was %s', async (_, success, expected) => {
  const node = { grid: {}, cell: [], node: [] };
  const designs = [{ themeCode: 'BBB_DaysOnTop', json: JSON.stringify({ node }) }];
  const replies = [
    { success: true, data: designs },
    { success, data: [] },
  ];
  // Each request takes the next reply from the list. The two loads must therefore run one after
  // the other, so that BBB is known before the answer about AAA arrives.
  const getGridMultiLayoutJson = async () => replies.shift();
  const months = new MonthGrids({ ...shop, getGridMultiLayoutJson } as unknown as typeof shop, () => 1);
  await months.loadDesigns(['BBB_DaysOnTop']);
  await months.loadDesigns(['AAA_DaysOnTop']);
  const may = { year: 2027, month: 4 };
  const grid = newMonthGrid('AAA_DaysOnTop', { left: 0, top: 0, width: 20, height: 9 });
  const project = {
    ...testProject(testProduct('WALLCALENDAR'), [grid]),
    calendar: { first: may, last: may, language: 'DE', holidays: '', entries: [] },
  };
  expect(months.withPresentDesigns(project).pages[0]!.objects[0]).toMatchObject({ calendarType: expected });
});
