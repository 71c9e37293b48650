/*
 * Checks how a calendar gets its pages, title and months, and how photos are spread over them and
 * laid out again. Most cases take the same path: withCalendar builds the pages for a range,
 * calendarPlaces reads from them what can be filled, calendarFor divides the photos among front
 * and months, and designCalendar lays out the pages with that plan. Cases about the distribution
 * stop after calendarFor and look at its plan. The shared blank project, range and layouts are
 * never changed; each case derives its own variant by copying. Photos carry their date in their
 * name, so that a page's content can be read back as text.
 */
import { expect, it } from 'vitest';
import type { LayoutElement } from '#web/api/records/layout';
import { applyRules } from '../../../after-change';
import { withTitleInDesign } from '../../../calendar/title';
import { mapObjects, photoUses } from '../../../changes';
import { gridMonths } from '../../../months';
import { newProject } from '../../../new-project';
import type { PhotoRecord } from '../../../photo-record';
import {
  type CalendarRange,
  isFilled,
  type Page,
  type PageObject,
  type Photo,
  POINT,
  type Project,
} from '../../../project';
import { testBackground, testContext, testHolder, testPhoto, testProduct, testText } from '../../../testing';
import { newCaption } from '../../../texts/text-roles';
import { addRoleText } from '../../add-role-text';
import { type Layout, LayoutIndex } from '../../layout-index';
import { withRoomOfTexts } from '../../text-room';
import { inStyleOfTheme } from '../../theme-months';
import type { Wish } from '../choosing/choose';
import { enlarged } from '../planning/beside-month';
import { MOST_CUT } from '../planning/layout-shapes';
import { calendarPlaces, designCalendar, withCalendar } from './calendar-pages';
import { calendarFor } from './months';

/**
 * Builds a minimal layout: photoCount holders in the same spot and, below them, a month grid if a
 * calendarType is given, otherwise one text. The ID joins the arguments, as in "page2serif", so
 * layouts with different arguments stay distinguishable.
 */
const layout = (layoutType: string, photoCount: number, calendarType?: string): Layout => {
  const box = { x: 2, y: 2, w: 5, h: 3, r: 0, zIndex: 1 };
  const holders = Array.from({ length: photoCount }, (): LayoutElement => ({ ...box, type: 'image' }));
  // The holders end at y 5, so at y 9 this element doesn't overlap them.
  const other: LayoutElement = { ...box, y: 9, type: calendarType ? 'Grid' : 'text', calendarType };
  return {
    ID: `${layoutType}${photoCount}${calendarType}`,
    layoutType,
    photoCount,
    lCounter: photoCount,
    pCounter: 0,
    textCount: calendarType ? 0 : 1,
    isDefault: true,
    isUniversal: true,
    page: { w: 21, h: 21, b: 0.3, s: 0 } as Layout['page'],
    elements: [...holders, other],
  };
};
/**
 * Six layouts, for one to three photos in two looks. "plain" comes first, which matters because a
 * project without months takes the look of the first layout that has one.
 */
const months = [1, 2, 3].flatMap((count) => ['plain', 'serif'].map((look) => layout('page', count, look)));
/**
 * The front has a text instead of a grid and thus no look of its own. That text is the place into
 * which the title is put.
 */
const layouts = new LayoutIndex([...months, layout('softcover-front', 1)]);
/**
 * The minimum of 1 is also the number of holders that a page without photos gets, because
 * emptyPage asks for layouts with that many.
 */
const product = testProduct('WALLCALENDAR', { minPhotoCount: 1, maxPhotoCount: 3 });
const context = { ...testContext('WALLCALENDAR'), product };

/**
 * Months count from 0, so this range runs from January to December.
 */
const year: CalendarRange = {
  first: { year: 2027, month: 0 },
  last: { year: 2027, month: 11 },
  language: 'DE',
  holidays: 'DE',
  entries: [],
};
const blank = newProject(context);
/**
 * Objects other than texts contribute nothing, while an empty text would still show up as ''.
 */
const textsOf = ({ objects }: Page) => objects.flatMap((object) => (object.elementType === 'text' ? object.text : []));

it('puts the year on the front and a month with a photo on each page, all in one look', () => {
  const { pages, calendar } = withCalendar(blank, year, context, layouts);
  // The range is stored as the same object, not as a copy.
  expect(calendar).toBe(year);
  expect(textsOf(pages[0]!)).toEqual(['2027']);
  // Twelve months and the front.
  expect(pages).toHaveLength(13);
  for (const { objects } of pages.slice(1)) expect(objects.map(({ elementType }) => elementType)).toHaveLength(2);
  // Objects without a calendarType count as '', so a second look on any page would add a third
  // member to the set.
  const looks = pages.flatMap(({ objects }) =>
    objects.map((each) => ('calendarType' in each ? each.calendarType : '')),
  );
  expect(new Set(looks)).toEqual(new Set(['', 'plain']));
});

it('starts a calendar with the month design of its theme', async () => {
  const answer = { success: true, message: '' } as const;
  // Stands in for the shop: the product's default theme is '7', and only a request with exactly
  // that theme gets a style. A theme code lost between the two calls would leave the months plain.
  const shop = {
    getDefaultThemeCodeWithProduct: () => Promise.resolve({ ...answer, data: [{ code: '7' }] }),
    getGridStyleCode: ({ themeId }: { themeId: string }) =>
      Promise.resolve({ ...answer, data: { gridStyleCode: themeId === '7' ? 'serif' : '' } }),
  };
  const styled = await inStyleOfTheme(shop, layouts, product);
  // Without the theme, January would be plain, the look of the first layout.
  const [, january] = withCalendar(blank, year, context, styled).pages;
  expect(january!.objects).toContainEqual(expect.objectContaining({ calendarType: 'serif' }));
});

// The counts include the front: July 2027 to December 2028 is 6 + 12 months, so 19 pages, and
// January to March 2028 gives 4.
it.each([
  ['longer', { first: { year: 2027, month: 6 }, last: { year: 2028, month: 11 } }, 19, '2027-2028'],
  ['shorter', { first: { year: 2028, month: 0 }, last: { year: 2028, month: 2 } }, 4, '2028'],
])('keeps the pages when the calendar gets %s, and updates the months and the title', (_, range, count, title) => {
  const before = withCalendar(blank, year, context, layouts);
  const after = withCalendar(before, { ...year, ...range }, context, layouts);
  expect(after.pages).toHaveLength(count);
  // Compares by identity: the first month's page must be one of the former page objects, not a
  // rebuilt one.
  expect(before.pages).toContain(after.pages[1]);
  expect(textsOf(after.pages[0]!)).toEqual([title]);
  const front = after.pages[0]!.objects.find((object) => object.elementType === 'text')!;
  // Estimates the width of a character as 0.6 of the font size. The nine characters of "2027-2028"
  // need about 5.4 font sizes, so a size chosen for "2027" may have to shrink when the range
  // grows.
  expect(front.fontSize * POINT * title.length * 0.6).toBeLessThan(front.width);
  expect([...gridMonths(after).values()].at(0)).toEqual(range.first);
  expect([...gridMonths(after).values()].at(-1)).toEqual(range.last);
});

// A matching year alone is not enough: the date and the journey both contain 2027, the calendar's
// former year, and still keep it.
it.each([
  ['the year of the calendar', 'Unser Jahr 2027', 'Unser Jahr 2028'],
  ['no other year', 'Unser Jahr 2026', 'Unser Jahr 2026'],
  ['no dates', 'Anna & Jonas, 14. August 2027', 'Anna & Jonas, 14. August 2027'],
  ['no year of a journey', 'Schweden 2027', 'Schweden 2027'],
])('updates in a title by the customer: %s', (_, words, expected) => {
  const before = withCalendar(blank, year, context, layouts);
  // Replaces everything on the front, so the customer's words are the only text that can be
  // renamed.
  const front = { ...before.pages[0]!, objects: [testText(words)] };
  const next = { ...year, first: { year: 2028, month: 0 }, last: { year: 2028, month: 11 } };
  const after = withCalendar({ ...before, pages: before.pages.with(0, front) }, next, context, layouts);
  expect(textsOf(after.pages[0]!)).toEqual([expected]);
});

/** The photos of each page, front first. */
const shown = (pages: readonly Page[]) => pages.map((page) => [...photoUses({ pages: [page] }).keys()].join(' '));
/**
 * Runs the whole path from photos to pages. The calendar is built with the standard layouts even
 * if others are offered, so its months are already plain when the design starts.
 */
const design = (photos: readonly PhotoRecord[], wish?: Wish, offered = layouts) => {
  const calendar = withCalendar(blank, year, context, layouts);
  const plan = calendarFor(photos, new Map(), calendarPlaces(calendar, context, offered), wish);
  // A constant random value makes the choice among equally suitable layouts repeatable.
  return designCalendar(calendar, context, offered, plan, { random: () => 0.4 }).pages;
};
/**
 * The date in the name lets a page be checked by its text: in "PHOTO_2026-08-02", characters 11
 * and 12 are the month.
 */
const taken = (dates: readonly string[]) =>
  dates.map((date) => testPhoto(`PHOTO_${date}`, { imageDate: `${date} 12:00:00` }));
/**
 * Consecutive days of August 2026, which look like a journey rather than a year. The count must
 * stay within 31 for the dates to exist.
 */
const days = (count: number) =>
  taken(Array.from({ length: count }, (_, index) => `2026-08-${String(index + 1).padStart(2, '0')}`));

it('shows each photo in or near the month in which it was taken, in any year', () => {
  // Thirteen photos for thirteen pages, with none from September but two each from August and
  // October.
  const photos = taken([
    ...['2024-12-24', '2026-02-07', '2025-01-12', '2025-03-15', '2024-04-02', '2025-05-03', '2024-06-10'],
    ...['2026-07-20', '2026-08-20', '2024-10-13', '2024-10-30', '2025-11-08', '2026-08-02'],
  ]);
  // The front takes one August photo. September then shows an October photo, hence the 10 twice,
  // and the years play no part.
  expect(shown(design(photos, { front: ['PHOTO_2026-08-02'] })).map((image) => Number(image.slice(11, 13)))).toEqual([
    8, 1, 2, 3, 4, 5, 6, 7, 8, 10, 10, 11, 12,
  ]);
});

it('accepts photos of both months on a page with two', () => {
  const { calendar, pages } = withCalendar(blank, year, context, layouts);
  /** Doubles each month, so that a page shows two of them side by side. */
  const twice = (object: PageObject): readonly PageObject[] =>
    object.elementType === 'calendar-grid' ? [object, { ...object, elementId: `${object.elementId}+` }] : [object];
  // The front and two month pages. With each grid doubled, the pages cover January with February
  // and March with April.
  const inPairs = pages.slice(0, 3).map((page) => ({ ...page, objects: page.objects.flatMap(twice) }));
  const places = calendarPlaces({ ...blank, calendar, pages: inPairs }, context, layouts);
  const photos = taken(['2024-04-10', '2025-02-10', '2025-04-30']);
  // The second April photo is reserved for the front, which leaves one photo for each of the two
  // pages.
  const { months } = calendarFor(photos, new Map(), places, { front: ['PHOTO_2025-04-30'] });
  expect(months.map(([photo]) => photo!.imageDate.slice(5, 7))).toEqual(['02', '04']);
});

it("moves photos with their month when the calendar's start changes, also those placed by hand", () => {
  // One photo from the 10th of each month, so each month page can be recognised by its number.
  const dates = Array.from({ length: 12 }, (_, month) => `2026-${String(month + 1).padStart(2, '0')}-10`);
  const calendar = withCalendar(blank, year, context, layouts);
  const pages = design(taken([...dates, '2026-08-20']), { front: ['PHOTO_2026-08-20'] });
  // Applies a range from a month of 2027 to a month of 2028, both counted from 0, and returns the
  // month in which each page's photo was taken. For example, (2, 1) means March 2027 to February
  // 2028.
  const from = (first: number, last: number, there = pages) => {
    const range = { ...year, first: { year: 2027, month: first }, last: { year: 2028, month: last } };
    const project = withCalendar({ ...calendar, pages: there }, range, context, layouts);
    return shown(project.pages.slice(1)).map((image) => Number(image.slice(11, 13)));
  };
  expect(from(2, 1)).toEqual([3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 1, 2]);
  expect(from(10, 3)).toEqual([11, 12, 1, 2, 3, 4]);
  // Swaps January's photo for one whose name has 99 as its month. No real date could give that
  // number, so it shows where the page's own content ends up.
  const others = pages[1]!.objects.filter((object) => !isFilled(object));
  const objects = [...others, testHolder({ currentImageName: 'PHOTO_2026-99-10' })];
  const byHand = pages.with(1, { ...pages[1]!, objects });
  // January is now the eleventh month, and the 99 stands there.
  expect(from(2, 1, byHand)).toEqual([3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 99, 2]);
});

it('keeps photos in their season, even if few months have photos of their own', () => {
  const some = ['2026-02-07', '2025-07-20', '2025-11-08', '2025-11-09', '2025-11-10'];
  // Nine photos from 10 to 18 September, far more than that month can show, push towards the
  // neighbouring months.
  const months = shown(design([...taken(some), ...taken(Array.from({ length: 9 }, (_, day) => `2025-09-1${day}`))]));
  // The front has index 0, so an index equals the number of the month.
  expect([2, 7, 11].map((month) => months[month]!.slice(11, 13))).toEqual(['02', '07', '11']);
});

it('shows a journey in order, and leaves empty holders when there are too few photos', () => {
  const journey = shown(design(days(26))).slice(1);
  // Names sort by date, so a sorted list means chronological pages. Twelve distinct entries rule
  // out a page that repeats another.
  expect([new Set(journey).size, journey]).toEqual([12, journey.toSorted()]);
  // Again twelve months, but starting in March. Unlike photos that belong to their months, those
  // of a journey keep their pages, so the order must not rotate.
  const later = { ...year, first: { year: 2027, month: 2 }, last: { year: 2028, month: 1 } };
  const calendar = { ...withCalendar(blank, year, context, layouts), pages: design(days(26)) };
  expect(shown(withCalendar(calendar, later, context, layouts).pages).slice(1)).toEqual(journey);
  // Twelve photos fill thirteen pages, which works only if one of them appears twice.
  expect(shown(design(days(12))).every(Boolean)).toBe(true);
  const few = design(days(5));
  // Five photos fill six pages for the same reason. The other months keep their grid and an empty
  // holder.
  expect(shown(few).filter(Boolean)).toHaveLength(6);
  expect(few.at(-1)!.objects.find((each): each is Photo => each.elementType === 'image')).toBeDefined();
  expect(gridMonths({ ...withCalendar(blank, year, context, layouts), pages: few }).size).toBe(12);
});

it('keeps a caption on its photo when the calendar is designed again', () => {
  const photos = taken(['2026-01-10', '2026-02-10', '2026-03-10']);
  const calendar = withCalendar(blank, year, context, layouts);
  const photo = testHolder({ currentImageName: photos[1]!.Image });
  const caption = { ...newCaption(photo, '', product), text: 'Im Schnee' };
  // Photo and caption start on July's page, away from where the plan will put the photo.
  const captioned = { ...calendar.pages[7]!, objects: [photo, caption] };
  const before = { ...calendar, pages: calendar.pages.with(7, captioned) };
  // Lists only three months. designCalendar treats the remaining ones as having no photos, and the
  // second photo moves to February, page 2.
  const plan = { front: [], months: photos.map((each) => [each]) };
  const designed = designCalendar(before, context, layouts, plan, { random: () => 0.4 });
  // The rules get the project both before and after the design, as they would after any change,
  // and the caption must still be with its photo on page 2.
  const { pages } = applyRules(designed, before, context);
  expect(pages.findIndex((page) => textsOf(page).includes('Im Schnee'))).toBe(2);
});

it.each([
  ['a journey', (index: number) => `2026-08-01 ${String(10 + Math.floor(index / 6))}:${index % 6}5:00`],
  [
    'a year',
    (index: number) => `2026-${String((index % 12) + 1).padStart(2, '0')}-${10 + Math.floor(index / 12)} 12:00:00`,
  ],
])('shows all photos of %s while the pages have room, and reports the others', (_, dateOf) => {
  const places = calendarPlaces(withCalendar(blank, year, context, layouts), context, layouts);
  // One photo on the front and the maximum in each month. If the maximum is 3, that makes 37.
  const room = 1 + 12 * places.most;
  const photos = Array.from({ length: room + 3 }, (_, index) =>
    testPhoto(`PHOTO_${index}`, { imageDate: dateOf(index) }),
  );
  // Also checks that no photo gets lost: those shown and those reported as left out must together
  // be exactly the photos given.
  const missing = (some: readonly PhotoRecord[], wish?: Wish) => {
    const { front, months, leftOut } = calendarFor(some, new Map(), places, wish);
    const shown = [...front, ...months.flat()];
    expect(new Set([...shown, ...leftOut.map(({ photo }) => photo)])).toEqual(new Set(some));
    return leftOut.map(({ photo }) => photo.Image);
  };
  expect(missing(photos.slice(0, room))).toEqual([]);
  // Runs once with the automatic order and once with an order by the customer.
  for (const order of [undefined, photos.map(({ Image }) => Image)]) {
    // Three photos more than there is room for, so exactly three are left out. Once the first of
    // them is marked as kept, it must no longer be among them.
    const [first, ...others] = missing(photos, { order });
    expect(others).toHaveLength(2);
    expect(missing(photos, { order, kept: new Set([first!]) })).not.toContain(first);
  }
});

it('shows a different scene in each month, even if one was photographed more often', () => {
  // Thirteen hours, of which the first four have six shots each and the others one: 33 photos for
  // 13 places.
  const shots = Array.from({ length: 13 }, (_, hour) =>
    Array.from({ length: hour < 4 ? 6 : 1 }, (_, shot) => [hour, shot]),
  );
  const photos = shots.flat().map(([hour, shot]) => {
    const time = `${String(hour! + 10).padStart(2, '0')}:${shot}5`;
    return testPhoto(`PHOTO_${time}`, { imageDate: `2026-08-01 ${time}:00` });
  });
  // The first eight characters, such as "PHOTO_10", end with the hour. Shots of the same hour
  // therefore share all their colours and those of different hours share none, which marks them as
  // scenes.
  const coloursOf = (image: string) => [0, 1, 2].map((shade) => `${image.slice(0, 8)}${shade}`);
  const known = new Map(photos.map(({ Image }) => [Image, { dominantColors: coloursOf(Image) }]));
  const places = calendarPlaces(withCalendar(blank, year, context, layouts), context, layouts);
  // One photo per month leaves no room to show a scene again beside another.
  const { front, months } = calendarFor(photos, known, { ...places, most: 1 });
  // Here the characters come from the date with its time, so they are the hour. Thirteen different
  // hours mean thirteen scenes.
  expect(new Set([front, ...months].map(([photo]) => photo!.imageDate.slice(11, 13))).size).toBe(13);
});

it('keeps the order and the front that the customer chose', () => {
  const photos = days(13);
  const order = photos.map(({ Image }) => Image).toReversed();
  // The reversed order starts with the 13th, so the front gets the 9th. The others close the gap
  // and follow as 13, 12, 11, 10, 8 and so on.
  expect(shown(design(photos, { order, front: [order[4]!] }))).toEqual([order[4], ...order.toSpliced(4, 1)]);
});

const filling = { owner: 'user', currentImageName: days(12)[0]!.Image } as const;
it.each([
  ['a month that a photo fills as its background', 4, testBackground(blank.pages[1]!, filling)],
  ['a month whose photo is locked', 4, testHolder({ ...filling, isLocked: true })],
  ['a front whose photo is locked', 0, testHolder({ ...filling, isLocked: true })],
])('keeps %s, and shows that photo in no other', (_, index, object) => {
  const calendar = withCalendar(blank, year, context, layouts);
  const [photo, ...others] = days(12).map(({ Image }) => Image);
  const project = {
    ...calendar,
    pages: calendar.pages.with(index, { ...calendar.pages[index]!, objects: [object] }),
  };
  // The wish names another photo for the front. In the case with the locked front, that wish must
  // not replace what is there.
  const plan = calendarFor(days(12), new Map(), calendarPlaces(project, context, layouts), { front: [others[0]!] });
  const { pages } = designCalendar(project, context, layouts, plan, { random: () => 0.4 });
  // Identity matters: a page that isn't open to the design has to come back as the same object.
  expect(pages[index]).toBe(project.pages[index]);
  // The photo is alone on its page and on no other, because calendarPlaces reports the photos of
  // closed pages as taken.
  expect(shown(pages).filter((each) => each.includes(photo!))).toEqual([photo]);
});

it('keeps the design of the front, made by the customer or by a template', () => {
  const calendar = withCalendar(blank, year, context, layouts);
  const front = ['PHOTO_2026-08-03'];
  const designed = (objects: Page['objects'], idPageId?: string) => {
    // Without a layoutId, the page doesn't refer to any layout of the program. An idPageId is set
    // only for the case with a template.
    const page = { ...calendar.pages[0]!, layoutId: undefined, idPageId, objects };
    const project = { ...calendar, pages: calendar.pages.with(0, page) };
    const plan = calendarFor(days(20), new Map(), calendarPlaces(project, context, layouts), { front });
    return designCalendar(project, context, layouts, plan, { random: () => 0.4 }).pages[0]!.objects;
  };
  const title = testText('Oma');
  const made = [testHolder({ currentImageName: front[0], maskImage: 'heart.png' }), title];
  // The front already shows the planned photo, so even its list of objects stays the same one.
  expect(designed(made)).toBe(made);
  const template = [testHolder({ maskImage: 'arch.png' }), title];
  // The template's holder is still empty: the photo goes into it, and the mask and the title
  // remain.
  expect(designed(template, 'Amore')).toMatchObject([{ maskImage: 'arch.png', currentImageName: front[0] }, title]);
});

it('uses the layout with the largest photos', () => {
  const small = (each: Layout): Layout => ({
    ...each,
    ID: `small ${each.ID}`,
    elements: each.elements.map((element) => (element.type === 'image' ? { ...element, w: 1, h: 0.6 } : element)),
  });
  // Each small layout comes before its larger twin, so the larger one can't win merely by being
  // first.
  const offered = new LayoutIndex(layouts.all.flatMap((each) => [small(each), each]));
  expect(design(days(30), {}, offered).filter(({ layoutId }) => layoutId?.startsWith('small'))).toEqual([]);
});

it('puts two upright photos of a month side by side instead of one with white margins', () => {
  const place = (x: number, w: number, h: number): LayoutElement => ({ type: 'image', x, y: 0, w, h, r: 0, zIndex: 1 });
  // The drawn slots don't have to fill the page, because the calendar enlarges them.
  const beside = { ...layout('page', 2), lCounter: 0, pCounter: 2, elements: [place(1, 4, 6.4), place(5.1, 4, 6.4)] };
  // The layout for one photo has a wide slot, 10 by 8, while the one for two has upright slots of
  // 4 by 6.4.
  const offered = new LayoutIndex([{ ...layout('page', 1), elements: [place(0, 10, 8)] }, beside]);
  const upright = days(2).map((photo) => ({ ...photo, width: 3000, height: 4000 }));
  const others = taken(Array.from({ length: 12 }, (_, month) => `2026-${String(month + 1).padStart(2, '0')}-20`));
  // The front takes the photo of 20 August, which leaves August with just the two upright ones.
  const pages = shown(design([...upright, ...others], { front: ['PHOTO_2026-08-20'] }, offered));
  expect(pages[8]).toBe('PHOTO_2026-08-01 PHOTO_2026-08-02');

  // In the customer's own order, the two portrait photos stay together as well, without a landscape photo.
  const byHand = [...upright, ...others, ...others.map((photo) => ({ ...photo, Image: `${photo.Image}b` }))];
  const order = byHand.map(({ Image }) => Image);
  // No photo is called "none", so this wish reserves none of them for the front.
  const counts = shown(design(byHand, { order, front: ['none'] }, offered)).slice(1);
  expect(counts[0]).toBe('PHOTO_2026-08-01 PHOTO_2026-08-02');
});

it('gives a portrait photo that stands alone above its month a pale ground, as long as it is there', () => {
  const analysis = { dominantColors: ['#202020', '#c0a040'] };
  // The design looks up a photo's colours through the context, so each image gets the same
  // analysis here.
  const inColour = { ...context, photo: (image: string) => testPhoto(image, { analysis }) };
  const strip: LayoutElement = { type: 'image', x: 0, y: 0, w: 20, h: 8, r: 0, zIndex: 1 };
  const offered = new LayoutIndex([{ ...layout('page', 1), elements: [strip] }]);
  const fill = (project: Project, height: number) => {
    // A width of 3000 makes the photo upright at a height of 4000 and landscape at 2000.
    const photos = days(12).map((photo) => ({ ...photo, width: 3000, height }));
    const plan = calendarFor(photos, new Map(), calendarPlaces(project, inColour, offered));
    return designCalendar(project, inColour, offered, plan, { random: () => 0.4 });
  };
  const groundsOf = ({ pages }: Project) =>
    pages
      .slice(1)
      .flatMap(({ objects }) => objects.flatMap((each) => (each.elementType === 'background' ? each.fill : [])));
  const upright = fill(withCalendar(blank, year, inColour, offered), 4000);
  expect(new Set(groundsOf(upright))).toEqual(new Set(['#efe7cf']));
  // Designing the same pages again replaces each ground instead of adding a second one: twelve,
  // not 24.
  expect(groundsOf(fill(upright, 4000))).toHaveLength(12);
  // With landscape photos, the grounds from the earlier design have to go.
  expect(groundsOf(fill(upright, 2000))).toEqual([]);
});

// The numbers are left, top and width of the photo, which starts at [0, 0, 21]. A heading pushes
// it down by 3 at full width, and a body text narrows it to 10.
it.each([
  ['heading', [0, 3, 21]],
  ['body', [0, 0, 10]],
] as const)('lets the photo of a month make room for a %s, until that is deleted', (role, expected) => {
  const place = (x: number, w: number): LayoutElement => ({ type: 'image', x, y: 0, w, h: 8, r: 0, zIndex: 1 });
  const offered = new LayoutIndex(
    [[place(7, 5)], [place(3, 7), place(10.5, 7)], [place(0, 6), place(7, 6), place(14, 7)]].map((places) => {
      const each = layout('page', places.length, 'plain');
      return { ...each, elements: [...places, each.elements.at(-1)!] };
    }),
  );
  const project = { ...withCalendar(blank, year, context, layouts), pages: design(days(13), {}, offered) };
  const [, month] = project.pages as [Page, Page];
  const there = { project, product, page: month, side: 'left' } as const;
  const automatic = { layouts: offered, random: () => 0 };
  const titled = addRoleText(there, role, 'Text', automatic) as Page;
  // The fourth number is the bottom edge. It is left out when the text is added, but counts when
  // the text is deleted and the photo must regain its former box.
  const boxOf = (page: Page) => {
    const { left, top, width, height } = page.objects.find(isFilled)!;
    return [left, top, width, top + height].map((length) => Math.round(length));
  };
  expect([month, titled].map((page) => boxOf(page).slice(0, 3))).toEqual([[0, 0, 21], expected]);
  // Once the project is stored, the text no longer knows what made room for it.
  const bare = { ...titled, objects: titled.objects.filter(({ elementType }) => elementType !== 'text') };
  const [before, after] = [titled, bare].map((page) => ({ ...project, pages: project.pages.with(1, page) }));
  const stored = mapObjects(before!, (each) => ({ ...each, shiftedImages: undefined }) as PageObject);
  expect(boxOf(withRoomOfTexts(after!, stored, product, automatic).pages[1]!)).toEqual(boxOf(month));
});

it('enlarges photos beside a month without cutting much off, and keeps the months in place', () => {
  const place = (x: number): LayoutElement => ({ type: 'image', x, y: 3, w: 4.5, h: 3, r: 0, zIndex: 1 });
  const month: LayoutElement = { type: 'Grid', x: 0, y: 16, w: 21, h: 5, r: 0, zIndex: 1 };
  const small = { ...layout('page', 2), elements: [place(5), place(10), { ...month, y: 9 }, { ...month, y: 12 }] };
  // The months of the room differ from the grids of the layout, at y 9 and 12, so the result shows
  // which of the two were used.
  const room = { area: { x: 0, y: 0, width: 21, height: 15 }, months: [month, { ...month, x: 30 }] };
  const lying = { width: 3000, height: 2000 };
  const [left, right, ...grids] = enlarged(small, [lying, lying], room).elements;
  // Together the photos span the full width of 21 and start at the top.
  expect([left!.x, left!.y, right!.x + right!.w]).toEqual([expect.closeTo(0), 0, expect.closeTo(21)]);
  // Uncut, two photos of 3:2 side by side would be 10.5 wide and only 7 high in an area of 15.
  // Cutting their sides makes them taller, up to the limit of MOST_CUT.
  expect(left!.w / left!.h).toBeCloseTo(1.5 * (1 - MOST_CUT));
  expect(grids).toEqual(room.months);
});

it('puts as many photos beside a whole year as fit without losing much', () => {
  const beside = (...boxes: readonly (readonly number[])[]): Layout => {
    const elements = boxes.map(([x, y, w, h]) => ({ type: 'image', x, y, w, h, r: 0, zIndex: 1 }) as LayoutElement);
    return { ...layout('page', boxes.length), elements };
  };
  const one = beside([0, 0, 21, 10]);
  const three = beside([0, 0, 14, 10], [14, 0, 7, 5], [14, 5, 7, 5]);
  // A single page with an empty list of months, as calendarPlaces returns it for a calendar that
  // has only one page.
  const places = { months: [[]], most: 3, layouts: new LayoutIndex([one, three]) };
  const counts = [1200, 3000, 5000].map((width) => {
    const photos = days(5).map((photo) => ({ ...photo, width, height: 2000 }));
    return calendarFor(photos, new Map(), places).months[0]!.length;
  });
  // The shapes are 0.6, 1.5 and 2.5. The three slots have a shape of 1.4 and the single one 2.1,
  // so a photo of 2.5 would keep 56% in the former but 84% in the latter, and stands alone.
  expect(counts).toEqual([3, 3, 1]);
});

it('gives a dark photo no month to itself while a neighbouring month can spare one', () => {
  const months = Array.from({ length: 12 }, (_, month) => `2026-${String(month + 1).padStart(2, '0')}-10`);
  // March has a second photo that it can give to February. The second one of August goes to the
  // front.
  const photos = taken([...months, '2026-03-20', '2026-08-20']);
  const places = calendarPlaces(withCalendar(blank, year, context, layouts), context, layouts);
  const february = (brightness: number) =>
    calendarFor(photos, new Map([['PHOTO_2026-02-10', { brightness }]]), places, { front: ['PHOTO_2026-08-20'] })
      .months[1]!;
  // At a brightness of 0.2, the February photo gets company, and at 0.6 it stays alone.
  expect([0.2, 0.6].map((brightness) => february(brightness).length)).toEqual([2, 1]);
});

it('shows a blurred photo only instead of an empty month', () => {
  const places = calendarPlaces(withCalendar(blank, year, context, layouts), context, layouts);
  const isBlurredShown = (good: number) => {
    const photos = days(good + 1);
    const blurred = photos.at(-1)!;
    const { front, months } = calendarFor(photos, new Map([[blurred.Image, { sharpness: 5 }]]), places);
    return [front, ...months].flat().includes(blurred);
  };
  // There are thirteen places. With twelve good photos the blurred one fills the last, and with
  // thirteen it is left out.
  expect([12, 13].map(isBlurredShown)).toEqual([true, false]);
});

it('writes the year only in the place that the design has for it', () => {
  const calendar = withCalendar(blank, year, context, layouts);
  const [front, ...others] = calendar.pages as [Page, ...Page[]];
  // An empty text with a sample year, as a design has it where the title belongs.
  const place = testText('', { pt: '2025', fill: '#ffffff' });
  const designed = withTitleInDesign({
    ...calendar,
    pages: [{ ...front, objects: [...front.objects, place] }, ...others],
  });
  // The front had its own title as well. One entry means that this one is gone and the place holds
  // the year.
  expect(textsOf(designed.pages[0]!)).toEqual(['2027']);
  expect(designed.pages[0]!.objects.at(-1)).toMatchObject({ elementId: place.elementId, fill: '#ffffff' });
});
