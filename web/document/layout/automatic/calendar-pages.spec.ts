/*
 * Tests how a calendar gets its pages and how photos are laid out on them. withCalendar turns a
 * blank project and a range of months into a front with the year and a page for each month;
 * calling it again with another range changes the calendar in place of starting over.
 * designCalendar then takes such a calendar and fills it with photos. The layouts come in two
 * looks, so that mixed grids would show.
 */
import { expect, it } from 'vitest';
import type { LayoutElement } from '#web/api/records/layout';
import { withTitleInDesign } from '../../calendar/title';
import { photoUses } from '../../changes';
import { gridMonths } from '../../months';
import { newProject } from '../../new-project';
import type { CalendarRange, Page, Photo } from '../../project';
import { testContext, testPhoto, testProduct, testText } from '../../testing';
import { type Layout, LayoutIndex } from '../layout-index';
import { designCalendar, withCalendar } from './calendar-pages';

/**
 * With a calendarType the layout is for a month and has a grid; without one it has a text instead,
 * where the front shows the year. The holders all lie in one place, as these tests don't look at
 * positions.
 */
const layout = (layoutType: string, photoCount: number, calendarType?: string): Layout => {
  const box = { x: 2, y: 2, w: 5, h: 3, r: 0, zIndex: 1 };
  const holders = Array.from({ length: photoCount }, (): LayoutElement => ({ ...box, type: 'image' }));
  const other: LayoutElement = { ...box, y: 9, type: calendarType ? 'Grid' : 'text', calendarType };
  return {
    ...{ ID: `${layoutType}${photoCount}${calendarType}`, layoutType, photoCount, lCounter: photoCount, pCounter: 0 },
    ...{ textCount: calendarType ? 0 : 1, isDefault: true, isUniversal: true },
    ...{ page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'], elements: [...holders, other] },
  };
};
/**
 * Each number of photos comes in both looks, so a calendar can keep to one look whatever the
 * number on a page.
 */
const months = [1, 2, 3].flatMap((count) => ['plain', 'serif'].map((look) => layout('page', count, look)));
const layouts = new LayoutIndex([...months, layout('softcover-front', 1)]);
const product = testProduct('WALLCALENDAR', { minPhotoCount: 1, maxPhotoCount: 3 });
const context = { ...testContext('WALLCALENDAR'), product };

/**
 * Months count from 0, so 0 to 11 is January to December.
 */
const year: CalendarRange = {
  ...{ first: { year: 2027, month: 0 }, last: { year: 2027, month: 11 } },
  ...{ language: 'DE', holidays: 'DE', entries: [] },
};
const blank = newProject(context);
const textsOf = ({ objects }: Page) => objects.flatMap((object) => (object.elementType === 'text' ? object.text : []));

it('a calendar has its year on the front and a page with a photo for each month, all in one look', () => {
  const { pages, calendar } = withCalendar(blank, year, context, layouts);
  // The range is kept as the same object, not as a copy.
  expect(calendar).toBe(year);
  expect(textsOf(pages[0]!)).toEqual(['2027']);
  expect(pages).toHaveLength(13);
  // A holder and a grid: a month starts with a place for one photo.
  for (const { objects } of pages.slice(1)) expect(objects.map(({ elementType }) => elementType)).toHaveLength(2);
  const looks = pages.flatMap(({ objects }) =>
    objects.map((each) => ('calendarType' in each ? each.calendarType : '')),
  );
  // The empty string stands for objects without a calendarType. A single further value means that
  // all twelve grids look alike.
  expect(new Set(looks)).toEqual(new Set(['', 'plain']));
});

// July 2027 to December 2028 are 18 months, and with the front 19 pages. The title names both
// years if the range spans two, otherwise one.
it.each([
  ['longer', { first: { year: 2027, month: 6 }, last: { year: 2028, month: 11 } }, 19, '2027-2028'],
  ['shorter', { first: { year: 2028, month: 0 }, last: { year: 2028, month: 2 } }, 4, '2028'],
])('other months, %s: pages stay what they are, and months and title follow', (_, range, count, title) => {
  const before = withCalendar(blank, year, context, layouts);
  const after = withCalendar(before, { ...year, ...range }, context, layouts);
  expect(after.pages).toHaveLength(count);
  // The page is the very same object, although its month changes from January 2027. The month
  // therefore can't be stored on it; gridMonths works it out from the range.
  expect(after.pages[1]).toBe(before.pages[1]);
  expect(textsOf(after.pages[0]!)).toEqual([title]);
  expect([...gridMonths(after).values()].at(0)).toEqual(range.first);
  expect([...gridMonths(after).values()].at(-1)).toEqual(range.last);
});

it('designs itself with every photo in its order, and leaves holders where photos are lacking', () => {
  const calendar = withCalendar(blank, year, context, layouts);
  const design = (count: number) => {
    const photos = Array.from({ length: count }, (_, index) => testPhoto(`PHOTO_${index}`));
    // A constant in place of chance gives the same choices in each run.
    const { pages } = designCalendar(calendar, context, layouts, photos, { random: () => 0.4 });
    return { pages, used: [...photoUses({ pages }).keys()], names: photos.map(({ Image }) => Image) };
  };
  const many = design(30);
  // The names are listed by first use, from the front on, so the front has to show the first
  // photo.
  expect(many.used).toEqual(many.names);
  expect(photoUses({ pages: many.pages.slice(0, 1) }).size).toBe(1);
  const one = ({ objects }: Page): boolean => photoUses({ pages: [{ objects } as Page] }).size === 1;
  // Twelve photos for thirteen pages: each page shows exactly one, so one photo appears on two
  // pages.
  expect(design(12).pages.every(one)).toBe(true);
  const few = design(5);
  expect(few.used).toEqual(few.names);
  // The photos run out before the last month, which keeps a holder to be filled later.
  expect(few.pages.at(-1)!.objects.find((each): each is Photo => each.elementType === 'image')).toBeDefined();
  expect(gridMonths({ ...calendar, pages: few.pages }).size).toBe(12);
});

it('a month shows its photos as large as there are layouts for', () => {
  // The small slots have the same proportions as the others, 1 to 0.6 like 5 to 3, so size is the
  // only reason to prefer one.
  const small = (each: Layout): Layout => ({
    ...each,
    ID: `small ${each.ID}`,
    elements: each.elements.map((element) => (element.type === 'image' ? { ...element, w: 1, h: 0.6 } : element)),
  });
  // Each small layout comes before its large twin, so taking the first that fits would fail the
  // test.
  const offered = new LayoutIndex(layouts.all.flatMap((each) => [small(each), each]));
  const photos = Array.from({ length: 30 }, (_, index) => testPhoto(`PHOTO_${index}`));
  const calendar = withCalendar(blank, year, context, layouts);
  const { pages } = designCalendar(calendar, context, offered, photos, { random: () => 0.4 });
  expect(pages.filter(({ layoutId }) => layoutId?.startsWith('small'))).toEqual([]);
});

it('a design that has a place for the year gets it there, and only there', () => {
  const calendar = withCalendar(blank, year, context, layouts);
  const [front, ...others] = calendar.pages as [Page, ...Page[]];
  // The place has no text yet, just a year in pt, and a colour of its own by which it can be
  // recognised.
  const place = testText('', { pt: '2025', fill: '#ffffff' });
  const designed = withTitleInDesign({
    ...calendar,
    pages: [{ ...front, objects: [...front.objects, place] }, ...others],
  });
  // An empty text would be listed too, so a single entry means that the text which showed the year
  // before is gone.
  expect(textsOf(designed.pages[0]!)).toEqual(['2027']);
  expect(designed.pages[0]!.objects.at(-1)).toMatchObject({ elementId: place.elementId, fill: '#ffffff' });
});
