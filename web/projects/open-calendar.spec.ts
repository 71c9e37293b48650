import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { withMissingMonths } from '#web/document/calendar/drawn/place-months';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { diff_months } from '#web/document/months';
import type { CalendarRange, Project } from '#web/document/project';
import { newMonthGrid } from '#web/document/templates';
import { testContext, testProduct, testProject } from '#web/document/testing';
import { openCalendar } from './open-calendar';

const months = {
  // Resolves to whether there are texts for the language, so everything except "DE" counts as
  // unavailable.
  loadTexts: async (calendar: { language: string }) => calendar.language === 'DE',
  loadDesigns: async () => undefined,
  // Hands the project back as it is, so that designs have no part in the results.
  withPresentDesigns: (project: Project) => project,
  faces: new Set(),
} as unknown as MonthGrids;

// Neither language is in the shop's list. Its first entry, "DE", is also the one that `months` has
// texts for.
it.each(['', 'XX'])('opens a calendar stored in the language "%s" in the first available one', async (language) => {
  const lists = {
    calendarLang: [{ calLanguage: 'DE' }, { calLanguage: 'EN' }],
    calendarHoliday: [],
    calendarStartMonth: [],
  };
  const shop = {
    getCountryHolidayByLanguage: async () => ({ success: true, data: lists }),
  } as unknown as DataService;
  const range = { first: { year: 2032, month: 0 }, last: { year: 2032, month: 11 } };
  const project = {
    ...testProject(testProduct('FAMILYCALENDAR')),
    calendar: { ...range, language, holidays: 'DE', entries: [] },
  };
  const opened = { project, context: testContext('FAMILYCALENDAR'), isNew: false, name: '' };
  const { calendar } = (await openCalendar(shop, months, opened, new LayoutIndex([])))!;
  // Only the language may change; the stored range from January to December 2032 has to survive.
  expect(calendar).toMatchObject({ ...range, language: 'DE' });
});

it('finds the language and the country of a calendar from its stored months', async () => {
  const names: Record<string, string> = { DE: 'Januar', FR: 'Janvier', EN: 'January' };
  // France and Belgium share 1 January, so this day rules out Germany but doesn't tell the two
  // apart.
  const days: Record<string, string> = { DE: '2032-01-06', FR: '2032-01-01', BE: '2032-01-01' };
  const written = {
    loadDesigns: async () => undefined,
    withPresentDesigns: (project: Project) => project,
    faces: new Set(),
    loadTexts: async () => true,
    // Month names follow the language and holidays follow the country, so each can be matched
    // separately.
    textsOf: ({ language, holidays }: CalendarRange) => ({
      months: [names[language]],
      holidays: new Map([[days[holidays], '']]),
    }),
  } as unknown as MonthGrids;
  // Belgium comes before France here, so taking the first country with a matching holiday would
  // give "BE" instead of the expected "FR".
  const lists = {
    calendarLang: Object.keys(names).map((calLanguage) => ({ calLanguage })),
    calendarHoliday: ['DE', 'BE', 'FR'].map((countryCode) => ({ countryCode })),
    calendarStartMonth: [],
  };
  const shop = {
    getCountryHolidayByLanguage: async () => ({ success: true, data: lists }),
  } as unknown as DataService;
  const january = { year: 2032, month: 0 };
  // The clues in the stored grid: "Janvier" fits only the French names, and the holiday on day 1
  // fits France and Belgium.
  const cells = [
    { index: '0', typeInternal: 'text_month', text: 'Janvier' },
    { index: '1', typeInternal: 'holidayText', text: '1' },
  ];
  const grid = { ...newMonthGrid('box', { left: 1, top: 12, width: 19, height: 8 }), cells };
  const calendar = { first: january, last: january, language: '', holidays: '', entries: [] };
  const project = { ...testProject(testProduct('FAMILYCALENDAR'), [], [grid]), calendar };
  const opened = { project, context: testContext('FAMILYCALENDAR'), isNew: false, name: '' };
  const shown = await openCalendar(shop, written, opened, new LayoutIndex([]));
  expect(shown?.calendar).toMatchObject({ language: 'FR', holidays: 'FR' });
});

it('gives a calendar without a stored range one month for each page', async () => {
  const lists = {
    calendarLang: [{ calLanguage: 'DE' }],
    calendarHoliday: [{ countryCode: 'DE' }],
    calendarStartMonth: [],
  };
  const shop = { getCountryHolidayByLanguage: async () => ({ success: true, data: lists }) } as unknown as DataService;
  // The three empty lists make three pages, and the project has no `calendar` at all.
  const project = testProject(testProduct('WALLCALENDAR'), [], [], []);
  const opened = { project, context: testContext('WALLCALENDAR'), isNew: false, name: '' };
  const shown = await openCalendar(shop, months, opened, new LayoutIndex([]));
  expect(shown?.pages).toHaveLength(3);
  // Both ends belong to the range, so three months, one for each page, are a difference of 2.
  expect(shown?.calendar && diff_months(shown.calendar.first, shown.calendar.last)).toBe(2);
});

it('adds missing months where the layout of the page has them, or at the usual place', async () => {
  const product = testProduct('WALLCALENDAR', { layoutGroupCode: 'CAL' });
  // The layout's place for the month. The expected position below repeats its 2.3 and 12.3.
  const grid = { type: 'Grid', x: 2.3, y: 12.3, w: 17, h: 6, r: 0 };
  const shop = {
    getLayout: async () => ({
      success: true,
      data: [{ ID: '7', status: 'Active', layoutCode: '', layoutType: 'page' }],
    }),
    getMultiLayoutJson: async () => ({
      success: true,
      data: [{ ID: '7', json: JSON.stringify({ page: { w: 21, h: 21, b: 0.3, s: 0 }, elements: [grid] }) }],
    }),
  } as unknown as DataService;
  const range = { first: { year: 2032, month: 0 }, last: { year: 2032, month: 1 }, language: 'DE', holidays: 'DE' };
  const calendar = { ...range, entries: [], look: { style: 'classic-box' } };
  const stored = testProject(product, [], [], []);
  // Only the middle page names the layout, so the last page shows what happens without one.
  const pages = stored.pages.map((page, index) => (index === 1 ? { ...page, layoutId: '7' } : page));
  const project = withMissingMonths({ ...stored, pages, calendar }, product);
  const context = testContext('WALLCALENDAR', { product });
  // `hasNewMonths` is what allows the grids to be moved; the second call below differs in nothing
  // else.
  const opened = { project, context, isNew: false, hasNewMonths: true, name: '' };
  const shown = (await openCalendar(shop, months, opened, new LayoutIndex([])))!;
  const places = shown.pages.map(({ objects }) => objects.map(({ left, top }) => [left, top]));
  expect(places[0]).toEqual([]);
  // `closeTo` allows for rounding when positions are calculated.
  expect(places[1]).toEqual([[expect.closeTo(2.3), expect.closeTo(12.3)]]);
  expect(places[2]).toEqual(project.pages[2]!.objects.map(({ left, top }) => [left, top]));
  // Without new months, objects stay where the customer has put them.
  const again = await openCalendar(shop, months, { ...opened, hasNewMonths: false }, new LayoutIndex([]));
  // The page still names layout 7, yet its objects must equal those from before opening.
  expect(again!.pages[1]!.objects).toEqual(project.pages[1]!.objects);
});
