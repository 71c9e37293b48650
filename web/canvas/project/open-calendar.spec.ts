/*
 * Opens a stored calendar whose language isn't among those of the shop, such as XX, and expects
 * the first listed one, DE, while the range of months stays as it was.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { testContext, testProduct, testProject } from '#web/document/testing';
import { openCalendar } from './open-calendar';

it.each(['', 'XX'])(
  'a calendar that was stored in the language "%s" speaks the first one that there is',
  async (language) => {
    const lists = {
      calendarLang: [{ calLanguage: 'DE' }, { calLanguage: 'EN' }],
      calendarHoliday: [],
      calendarStartMonth: [],
    };
    // The casts let both stubs leave out the other members, so calling one of those would throw a
    // TypeError.
    const shop = {
      getCountryHolidayByLanguage: async () => ({ success: true, data: lists }),
    } as unknown as DataService;
    const months = {
      // Succeeds for DE alone, so neither EN nor the stored language would find its texts here.
      loadTexts: async (calendar: { language: string }) => calendar.language === 'DE',
      loadDesigns: async () => undefined,
      faces: new Set(),
    } as unknown as MonthGrids;
    const range = { first: { year: 2032, month: 0 }, last: { year: 2032, month: 11 } };
    const project = {
      ...testProject(testProduct('FAMILYCALENDAR')),
      calendar: { ...range, language, holidays: '', entries: [] },
    };
    const opened = { project, context: testContext('FAMILYCALENDAR'), isNew: false, name: '', missingPhotos: [] };
    const { calendar } = (await openCalendar(shop, months, opened, new LayoutIndex([])))!;
    expect(calendar).toMatchObject({ ...range, language: 'DE' });
  },
);
