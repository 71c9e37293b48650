import { describe, expect, it } from 'vitest';
import type { ProjectContext } from '../../context';
import { gridMonths } from '../../months';
import type { DayEntry, FamilyMember } from '../../project';
import { newMonthGrid } from '../../templates';
import { testProduct, testProject } from '../../testing';
import { ownEntriesOn } from '../entries';
import { fitted, type Mark, type TextMark } from '../marks';
import { crowdedEntries } from './crowded-days';
import { dayAt, drawMonth } from './day-at';
import { withMembers } from './family';
import { monthStyleOf, monthStyles } from './looks';
import type { DrawnMonth } from './month';
import { coloursOf, inOwnColours, lookOfConfig, unusualConfig } from './own-colours';
import { lookOfProduct, withLook } from './place-months';
import { marksSvg } from './svg';

const week = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'];
const size = { width: 28, height: 14 };
const entry = (date: number, text: string, more: Partial<DayEntry> = {}): DayEntry => ({
  year: 2027,
  month: 4,
  date,
  text,
  color: '#00aa00',
  ...more,
});

/** May 2027: its first day is a Saturday. */
const may: DrawnMonth = {
  month: { year: 2027, month: 4 },
  language: 'DE',
  texts: {
    week,
    first: {
      months: ['Januar', 'Februar', 'März', 'April', 'Mai'],
      weekdays: new Map(week.map((code) => [code, code.slice(0, 2)])),
      dates: new Map(),
      holidays: new Map([['2027-05-06', 'Himmelfahrt']]),
    },
  },
  entries: [entry(17, 'Pfingstmontag', { type: 'holiday' }), entry(21, 'Zahnarzt', { member: 'Anna' })],
  members: ['Anna', 'Tim'].map((name) => ({ id: name, name })),
  widthOf: ({ length }) => length / 2,
};
const styles = monthStyles.flatMap(({ style, presets }) => presets.map((preset) => ({ style, preset })));
const texts = (marks: readonly Mark[]) => marks.filter((mark): mark is TextMark => mark.kind === 'text');

describe.each(styles)('$style, $preset', (name) => {
  const look = monthStyleOf(name);
  const marks = drawMonth(look, size, may);

  it('shows every day of the month, inside the box of the month', () => {
    const days = texts(marks).map(({ text }) => text);
    for (let day = 7; day <= 31; day++) expect(days.filter((text) => text === String(day)).length).toBeGreaterThan(0);
    for (const { left, top, width, height } of marks) {
      expect(Math.min(left, top)).toBeGreaterThanOrEqual(0);
      expect(left + width).toBeLessThanOrEqual(size.width + 0.001);
      expect(top + height).toBeLessThanOrEqual(size.height + 0.001);
    }
  });

  it.each([
    ['below a photo', size],
    ['beside a photo', { width: 9.1, height: 18.4 }],
  ])('uses the same type size in short and long months, %s', (_, place) => {
    const sizes = (month: number, name: string) =>
      texts(drawMonth(look, place, { ...may, month: { year: 2027, month } }).map((mark) => fitted(mark, may.widthOf)))
        .filter(({ text }) => text.includes(name) || /^\d{1,2}$/.test(text))
        .map((mark) => mark.size.toFixed(3));
    expect(new Set(sizes(1, 'Februar'))).toEqual(new Set(sizes(4, 'Mai')));
  });

  it('colours holidays like Sundays, both official and chosen ones', () => {
    const colour = (day: number) =>
      texts(marks).findLast(({ text, colour: own }) => text === String(day) && own !== look.number.other)?.colour;
    expect([colour(17), colour(16)]).toEqual([look.number.sunday, look.number.sunday]);
    expect(colour(20)).toBe(look.number.colour);
  });
});

it.each([
  ['a Saturday, the first day', 'minimal', { x: 22, y: 4 }, { day: 1 }],
  ['beside the days of the month', 'minimal', { x: 2, y: 4 }, undefined],
  ['the title', 'minimal', { x: 2, y: 1 }, undefined],
  ['a row of days', '2by2strip', { x: 27.5, y: 10 }, { day: 31 }],
  ['somebody’s column', 'family-columns', { x: 27, y: 13.9 }, { day: 31, member: 'Tim' }],
])('finds the day under a click: %s', (_, style, point, day) => {
  const found = dayAt(monthStyleOf({ style }), size, may, point);
  if (day) expect(found).toMatchObject(day);
  else expect(found).toBeUndefined();
});

it('reads the look of a stored month, and keeps its unusual colours', () => {
  for (const preset of monthStyles.find(({ style }) => style === 'month-box')!.presets) {
    const look = { style: 'month-box', ...(preset !== 'default' && { preset }) };
    const config = { gridKind: 'month-box', style: coloursOf(monthStyleOf(look)) };
    expect(lookOfConfig(config)).toEqual(look);
    expect(unusualConfig(config, look)).toBeUndefined();
    const warm = { ...config, style: { ...config.style, monthTitleColor: '#7c2d12' } };
    expect(inOwnColours(monthStyleOf(look), unusualConfig(warm, look)).title.month).toBe('#7c2d12');
  }
});

it.each([
  ['puts each month on its page', 'WALLCALENDAR', 13, [0, 1, 1]],
  ['puts a year on one page', 'YEARCALENDAR', 1, [12]],
])('%s', (_, preview, pages, counts) => {
  const grid_area = { x: 10, y: 60, w: 80, h: 40, gridGroupCode: 'minimal', padding: { left: 1 } };
  const product = testProduct(preview, { settings: { layoutInfo: [{ grid_area }] } });
  const months = { first: { year: 2027, month: 0 }, last: { year: 2027, month: 11 } };
  const calendar = { ...months, language: 'DE', holidays: '', entries: [] };
  const project = { ...testProject(product, ...Array.from({ length: pages }, () => [])), calendar };
  const drawn = withLook(project, lookOfProduct(product)!, product);
  expect(drawn.pages.slice(0, 3).map(({ objects }) => objects.length)).toEqual(counts);
  const last = drawn.pages.at(-1)!.objects.at(-1)!;
  expect(last.left + last.width).toBeCloseTo(0.9 * 21.6);
  expect(gridMonths(drawn).get(last.elementId)).toEqual(months.last);
  expect(withLook(drawn, { style: 'academic' }, product).pages).toEqual(drawn.pages);
});

it.each([
  ['classic-box', 1, []],
  ['classic-box', 9, ['small']],
  ['family-columns', 1, []],
  ['family-columns', 9, ['small']],
  ['academic', 1, []],
  ['academic', 9, ['small']],
  ['minimal', 1, ['missing']],
])('tells which dates have too little room: %s, %i words', (style, count, expected) => {
  const text = Array.from({ length: count }, () => 'Elternabend').join(' ');
  const calendar = { first: may.month, last: may.month, language: 'DE', holidays: '', look: { style } };
  const grid = newMonthGrid('', { left: 0, top: 0, width: 14, height: 12 });
  const project = {
    ...testProject(testProduct('YEARPLANNER'), [grid]),
    calendar: { ...calendar, entries: [entry(20, text, { member: 'Anna' })] },
  };
  const monthMarks: ProjectContext['monthMarks'] = (size, _, { look, entries }) =>
    drawMonth(monthStyleOf(look!), size, { ...may, entries }).map((mark) => fitted(mark, may.widthOf));
  const found = crowdedEntries(project, { monthMarks }).map(({ isSmall }) => (isSmall ? 'small' : 'missing'));
  expect(found).toEqual(expected);
});

/** A month of an A4 calendar. */
it.each([
  ['all of the short ones', ['Zahnarzt', 'Chor', 'Oma 70'], 3],
  ['as many long ones as stay readable', Array.from('123', (number) => `Elternabend der Klasse ${number}b`), 1],
  ['the short ones without a long one', ['Ballett in der Stadthalle um halb acht', 'Zahnarzt', 'Chor'], 2],
  ['a word that is too long for its line', ['Geburtstagskaffeekränzchen'], 1],
])('writes all dates of a month in one readable size: %s', (_, words, count) => {
  const entries = [...words.map((text) => entry(20, text)), entry(6, 'Christi Himmelfahrt'), entry(7, 'Chor')];
  const marks = drawMonth(monthStyleOf({ style: 'classic-box' }), { width: 19.3, height: 9.1 }, { ...may, entries });
  const written = texts(marks).filter((mark) => mark.entries);
  expect(new Set(written.flatMap((mark) => mark.entries!.filter(({ date }) => date === 20))).size).toBe(count);
  const [dates, more] = new Set(written.map((mark) => mark.size));
  expect(dates).toBeGreaterThanOrEqual(6);
  expect(more).toBeUndefined();
});

it.each(['classic-box', 'family-columns', '2by2strip', '2by2strip_vertical'])(
  '%s: tints Sundays and holidays, and lets the colour of the page show through',
  (style) => {
    const look = monthStyleOf({ style });
    const fields = drawMonth(look, size, may).filter((mark) => mark.kind === 'area' && mark.fill && mark.height > 0.3);
    const days = fields.map(({ left, top, width, height }) =>
      dayAt(look, size, may, { x: left + width / 2, y: top + height / 2 }),
    );
    expect(days.map((place) => place?.day)).toEqual([2, 6, 9, 16, 17, 23, 30]);
    expect(fields.every((field) => 'opacity' in field && field.opacity! < 0.1)).toBe(true);
  },
);

it("draws the customer's entry as text, not as markup", () => {
  const marks = drawMonth(monthStyleOf({ style: 'classic-box' }), size, {
    ...may,
    entries: [entry(3, '<b>A&T</b>')],
  });
  expect(marksSvg(marks, size)).toContain('>&lt;b&gt;A&amp;T&lt;/b&gt;</text>');
});

it('deletes the dates of a removed family member, and keeps those of a renamed one', () => {
  const entries = [entry(1, 'a', { member: 'Anna' }), entry(2, 'b', { member: 'Tim' }), entry(3, 'c')];
  const [anna, tim] = ['Anna', 'Tim'].map((name) => ({ id: name, name })) as [FamilyMember, FamilyMember];
  const range = { first: may.month, last: may.month, language: 'DE', holidays: '', entries, members: [anna, tim] };
  const after = (...members: FamilyMember[]) => withMembers(range, members).entries.map(({ member }) => member);
  expect(after(tim)).toEqual(['Tim', undefined]);
  expect(after({ ...anna, name: 'Anne' }, { id: 'new', name: 'Tim' })).toEqual(['Anna', 'new', undefined]);
  // The customer has typed other names into the same fields.
  expect(after({ ...anna, name: 'Tim' }, { ...tim, name: 'Anna' })).toEqual(['Tim', 'Anna', undefined]);
  const moved = after({ ...anna, name: 'Mia' }, { ...tim, name: 'Anna' }, { id: 'new', name: 'Tim' });
  expect(moved).toEqual(['Tim', 'new', undefined]);
  expect(after({ ...anna, name: 'Tim' }, { ...tim, name: 'Mia' })).toEqual(['Anna', undefined]);
});

it('shows the dates of all family members together in a calendar without columns', () => {
  const entries = [entry(1, 'a', { member: 'Anna' }), entry(1, 'b')];
  const range = { first: may.month, last: may.month, language: 'DE', holidays: '', entries };
  const day = { ...may.month, date: 1 };
  const textsIn = (style: string) => ownEntriesOn({ ...range, look: { style } }, day).map(({ text }) => text);
  expect([textsIn('classic-box'), textsIn('family-columns')]).toEqual([['a', 'b'], ['b']]);
});

it('keeps the dates of two family members with the same name apart', () => {
  const [one, other] = ['1', '2'].map((id) => ({ id, name: 'Anna' })) as [FamilyMember, FamilyMember];
  const entries = [entry(21, 'Zahnarzt', { member: one.id })];
  const marks = drawMonth(monthStyleOf({ style: 'family-columns' }), size, { ...may, entries, members: [one, other] });
  expect(texts(marks).filter(({ text }) => text === 'Zahnarzt')).toHaveLength(1);
  const range = { first: may.month, last: may.month, language: 'DE', holidays: '', entries, members: [one, other] };
  expect(withMembers(range, [other]).entries).toEqual([]);
});
