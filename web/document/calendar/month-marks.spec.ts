/*
 * Checks the marks that monthMarks computes for a month, along with designOf and dateKey, using
 * small designs built in memory. A design is written as JSON and read back through readGridDesign,
 * so the tests depend on that reader too. The helpers then turn the marks into something easy to
 * compare: a grid of day numbers, or the one text with a given role and index. Months count from
 * zero, so month 4 is May.
 */
import { expect, it } from 'vitest';
import type { GridNode } from '#web/api/records/layout';
import { POINT } from '../project';
import { designOf, type GridDesign, readGridDesign } from './grid-design';
import { cellsOf, type TextMark } from './marks';
import { monthMarks } from './month-marks';
import { type CalendarTexts, dateKey, type LanguageTexts } from './texts';

/**
 * Positions and sizes are percentages of the surrounding box, so an unchanged node fills its whole
 * cell, or the whole grid if it is a title. Keep the centred alignment: a left-aligned text gets
 * 92% of the width, and the rows helper takes its column width from that value.
 */
const node = (typeInternal: string, changes: Partial<GridNode> = {}) => ({
  type: 'text',
  typeInternal,
  xpos: 0,
  ypos: 0,
  width: 100,
  height: 100,
  title: '',
  fontcolor: '111111',
  fontfamilly: 'Lora-Regular',
  fontsize: 10,
  fontweight: 'normal',
  align: 'center',
  ...changes,
});

const template = (changes: object = {}, second = false) => {
  // The final 2 in the name makes monthMarks take the text from the second language, and starting
  // at 50% puts it in the lower half of the cell.
  const both = (name: string) => [node(name), ...(second ? [node(`${name}2`, { ypos: 50 })] : [])];
  const types = { Day: 'dayText', Day_sunday: 'dayText_sunday', date: 'dateText', date_sunday: 'dateSunday' };
  const cells = Object.entries({ ...types, Holiday: 'holidayText' }).map(([type, text]) => ({
    type,
    node: both(text),
  }));
  const events = { type: 'Event', node: [node('eventText')] };
  const area = { xpos: 0, ypos: 0, width: 100, height: 100, gridBorderThickness: 0 };
  const plain = { colCount: 7, rowCount: 7, prio: 'day', dayPos: 'top' };
  // The changes come last and replace whole properties, so a test that passes its own grid has to
  // give the complete area again.
  const json = { node: { grid: area, node: [node('text_month')], cell: [...cells, events], ...plain, ...changes } };
  return readGridDesign(JSON.stringify(json))!;
};

/**
 * The dates have no names, so monthMarks falls back to the day's number. In 2027, 1 May is a
 * Saturday and 16 May a Sunday, which gives one holiday on an ordinary day and one that competes
 * with the Sunday rules.
 */
const names = (prefix: string, week: readonly string[]): LanguageTexts => ({
  months: Array.from({ length: 12 }, (_, month) => `${prefix}${month + 1}`),
  weekdays: new Map(week.map((code) => [code, prefix + code])),
  dates: new Map(),
  holidays: new Map([
    ['2027-05-01', 'Maifeiertag'],
    ['2027-05-16', 'Pfingsten'],
  ]),
});
const monday = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'];
const texts = (week = monday, second = false): CalendarTexts => {
  return { week, first: names('', week), second: second ? names('x', week) : undefined };
};

/** The day in each cell, row by row, with "." for an empty cell. */
function rows(design: GridDesign, year: number, month: number, week?: string[]): string[] {
  const grid = { width: 70, height: 70 };
  // Weekday headings have roles that begin with "dayText", so this pattern leaves them out and
  // keeps the dates, Sundays and holidays.
  const days = monthMarks(design, texts(week), grid, { year, month }, widthOf).filter(
    (mark): mark is TextMark => mark.kind === 'text' && /^(date|holiday)/.test(mark.cell?.typeInternal ?? ''),
  );
  // The cells of a month are equally large, so the first date's box is enough to turn positions
  // into rows and columns. The weekdays take up the first row, or the first column with dayPos
  // "left", which therefore shows dots.
  const [{ width, height }] = days as [TextMark];
  const places: string[][] = Array.from({ length: Math.round(70 / height) }, () => []);
  const columns = Math.round(70 / width);
  for (const row of places) row.push(...Array.from({ length: columns }, () => '.'));
  for (const { left, top, text } of days) places[Math.round(top / height)]![Math.round(left / width)] = text;
  return places.map((row) => row.join(' '));
}

/**
 * Stands in for measuring a font: each character is half as wide as the font size, so "28" is
 * exactly one font size wide.
 */
const widthOf = ({ length }: string) => length / 2;

const sunday = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'];
const line = { colCount: 31, prio: 'date' };
/**
 * With a single column, the line is as long as the month, so April gets 30 rows despite the
 * rowCount of 31.
 */
const column = { colCount: 1, rowCount: 31, prio: 'date', dayPos: 'left' };

it.each([
  [
    'starts weeks on Monday, with the first on a Sunday',
    {},
    2027,
    7,
    monday,
    7,
    [1, '. . . . . . 1'],
    [6, '30 31 . . . . .'],
  ],
  ['starts weeks on Sunday, in the same month', {}, 2027, 7, sunday, 6, [1, '1 2 3 4 5 6 7'], [5, '29 30 31 . . . .']],
  ['fits exactly four weeks', {}, 2027, 1, monday, 5, [1, '1 2 3 4 5 6 7'], [4, '22 23 24 25 26 27 28']],
  ['knows a leap year', {}, 2028, 1, monday, 6, [1, '. 1 2 3 4 5 6'], [5, '28 29 . . . . .']],
  ['puts weeks beside each other', { dayPos: 'left' }, 2027, 1, monday, 7, [0, '. 1 8 15 22'], [6, '. 7 14 21 28']],
  ['puts days below each other', column, 2027, 3, monday, 30, [0, '. 1'], [29, '. 30']],
])('%s', (_, changes, year, month, week, count, first, last) => {
  const found = rows(template(changes), year, month, week);
  // The count includes the line of weekdays. August 2027 with weeks from Monday has 6 empty cells
  // and 31 days, so 37 cells need 6 weeks, and the heading makes 7.
  expect(found).toHaveLength(count);
  for (const [row, days] of [first, last] as [number, string][]) expect(found[row]).toBe(days);
});

const marksOf = (design: GridDesign, month: number, changes: object = {}, both = false, entries = []) =>
  monthMarks(
    design,
    texts(monday, both),
    { width: 70, height: 70, ...changes },
    { year: 2027, month },
    widthOf,
    entries,
  );
/**
 * The index is the day's number for dates and notes, but the weekday's code for headings. The
 * remaining arguments go to marksOf: month, grid changes, second language and entries.
 */
const cell = (design: GridDesign, role: string, index: string, ...more: [number, object?, boolean?, never[]?]) =>
  marksOf(design, ...more).find(
    (mark): mark is TextMark => mark.kind === 'text' && mark.cell?.typeInternal === role && mark.cell.index === index,
  );

it('starts a row of days with the weekday of the first', () => {
  const heads = cellsOf(marksOf(template(line), 4)).filter(({ typeInternal }) => typeInternal.startsWith('dayText'));
  expect(heads.map(({ text }) => text).slice(0, 3)).toEqual(['SAT', 'SUN', 'MON']);
  expect(heads).toHaveLength(31);
});

it("draws Sundays, holidays and other days in the customer's colours", () => {
  const own = { sundayColor: 'aa0000', holidayColor: '00aa00', dateColor: '0000aa' };
  expect(cell(template(), 'holidayText', '1', 4, own)).toMatchObject({ colour: '#00aa00' });
  // This day is both a Sunday and a holiday, and the Sunday's role and colour win.
  expect(cell(template(), 'dateSunday', '16', 4, own)).toMatchObject({ colour: '#aa0000' });
  expect(cell(template(), 'dateText', '3', 4, own)).toMatchObject({ colour: '#0000aa' });
  expect(cell(template(), 'dateText', '3', 4)).toMatchObject({ colour: '#111111' });
});

it('writes the second language below the first', () => {
  const design = template({}, true);
  expect(cell(design, 'dayText', 'MON', 4, {}, true)).toMatchObject({ text: 'MON', top: 0 });
  // May 2027 needs six weeks and a heading, so each line is 10 high and the second text begins at
  // 5.
  const second = cell(design, 'dayText2', 'MON', 4, {}, true)!;
  expect(second.text).toBe('xMON');
  expect(second.top).toBeGreaterThan(0);
});

it("writes the customer's dates on their days", () => {
  const entry = { year: 2027, month: 4, date: 15, text: 'Lina', color: '#c0392b' };
  // The June entry has the same day number, so it would show up on 15 May if only the date were
  // compared. Joined entries take the colour of the first.
  const notes = [entry, { ...entry, text: 'Torte' }, { ...entry, month: 5, text: 'June' }];
  expect(cell(template(), 'eventText', '15', 4, {}, false, notes as never[])).toMatchObject({
    text: 'Lina, Torte',
    colour: '#c0392b',
  });
});

it('uses the type size of the design, reduced for low cells, and the same in every month', () => {
  expect(cell(template(), 'dateText', '3', 4)!.size).toBe(10);
  // The longest months have seven lines, so the font size has to fit a seventh of the height.
  const low = { width: 7, height: 1.75 };
  // February 2027 has five lines of 0.35, May and August seven of 0.25. The calm factor for
  // February is 5/7, which brings 0.35 down to 0.25 as well, so the three months share one size.
  for (const month of [1, 4, 7])
    expect(cell(template(), 'dateText', '3', month, low)!.size * POINT).toBeCloseTo(1.75 / 7 / 1.15);
});

it('replaces a design that the shop no longer has with the most similar one', () => {
  const codes = ['AAA_DaysOnLeft', 'BBB_DaysOnTop', 'CCC_DaysOnTop', 'CCC_DaysOnTop_multi'];
  // The column count serves as a label: each design gets its position in the list plus one, from
  // which the code of the design found can be told.
  const designs = new Map(codes.map((code) => [code, template({ colCount: codes.indexOf(code) + 1 })]));
  const found = (code: string, both = false) => codes[designOf(designs, code, both)!.colCount - 1];
  expect(found('CCC_Old_DaysOnTop')).toBe('CCC_DaysOnTop');
  expect(found('XXX_DaysOnTop')).toBe('BBB_DaysOnTop');
  expect(found('XXX_DaysOnTop', true)).toBe('CCC_DaysOnTop_multi');
  expect(found('unknown')).toBe('AAA_DaysOnLeft');
});

it('writes the key of a day as the shop does', () => expect(dateKey({ year: 2027, month: 0 }, 5)).toBe('2027-01-05'));

it('applies the opacity of the design', () => {
  const ground = (colorCode: string) => node('gridbg', { type: 'background', colorCode, alpha: 0.8 });
  const grid = { width: 70, height: 70 };
  // The last two of eight digits are an opacity that multiplies the design's own: 00 gives 0.8 × 0
  // = 0, while six digits count as ff and leave 0.8. Backgrounds are titles, which come first
  // among the marks.
  const areas = ['ffffff00', 'ffffff'].map(
    (colour) => monthMarks(template({ node: [ground(colour)] }), texts(), grid, { year: 2027, month: 4 }, widthOf)[0],
  );
  expect(areas).toMatchObject([
    { fill: '#ffffff', opacity: 0 },
    { fill: '#ffffff', opacity: 0.8 },
  ]);
});

it.each([
  ['below each other', {}, 'Hor', [0, 23, 70, 0]],
  ['beside each other', { dayPos: 'left', rowCount: 16 }, 'Ver', [23, 0, 0, 70]],
])('separates only the weekdays from the days, with two lines of days %s', (_, changes, direction, place) => {
  // A thickness is set for the tested direction alone, so no lines appear between the days within
  // a line. 31 days in lines of 16 make two lines, and with the weekdays three, so the separator
  // lies at a third of 70, about 23.
  const grid = {
    xpos: 0,
    ypos: 0,
    width: 100,
    height: 100,
    gridBorderThickness: 0,
    gridLineColorHor: '',
    gridLineColorVer: '',
    [`gridLineThickness${direction}`]: 1,
  };
  const design = template({ colCount: 16, prio: 'date', ...changes, grid });
  const found = marksOf(design, 4).filter(({ kind }) => kind === 'line');
  expect(found.map(({ left, top, width, height }) => [left, top, width, height].map(Math.round))).toEqual([place]);
});

it('leaves a gap between the dates of narrow cells, in one size', () => {
  const dates = monthMarks(template(), texts(), { width: 4, height: 70 }, { year: 2027, month: 4 }, widthOf).filter(
    (mark): mark is TextMark => mark.kind === 'text' && /^(date|holiday)/.test(mark.cell?.typeInternal ?? ''),
  );
  // Cells are 4/7 wide and "28" may fill three quarters of that, which is below the 0.8 checked
  // here. The set holds one entry if every date was reduced by the same factor, so a second one
  // must be missing.
  const [size, other] = new Set(dates.map((mark) => mark.size.toFixed(3)));
  expect(Number(size) * POINT).toBeLessThan(0.8 * (4 / 7));
  expect(other).toBeUndefined();
});
