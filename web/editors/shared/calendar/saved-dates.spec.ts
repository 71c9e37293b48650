/*
 * Checks which days reach a fake shop when saved dates are deleted. The fake holds the same two
 * dates on one day in each of three years, and each save is recorded as the years sent with the
 * texts left on them.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import type { CalendarDay } from '#web/api/records/calendar';
import { keepForLater } from './saved-dates';

it('deletes a birthday from the saved dates of all years, and an appointment from its day', async () => {
  const event = (text: string, type: string) => ({ text, type, color: '#000000' });
  const days = ['2026', '2027', '2028'].map((year): CalendarDay => ({
    ...{ year, month: '08', date: '10' },
    eventsData: [event('Ute', 'birthday'), event('Zahnarzt', 'event')],
  }));
  const sent: string[] = [];
  const shop = {
    getCalendarEventsOfYear: async ({ year }: { year: string }) => ({
      success: true,
      data: days.filter((day) => day.year === year),
    }),
    saveCalendarEvents: async ({ calendarData }: { calendarData: readonly CalendarDay[] }) => {
      sent.push(
        calendarData.map(({ year, eventsData }) => `${year} ${eventsData.map(({ text }) => text).join()}`).join(),
      );
      return { success: true };
    },
  } as unknown as DataService;
  // Month 7 is August here, which the stored days write as '08'.
  const day = { year: 2028, month: 7, date: 10 };
  await keepForLater(shop, { ...day, ...event('Ute', 'birthday') }, false);
  await keepForLater(shop, { ...day, ...event('Zahnarzt', 'event') }, false);
  // The fake doesn't apply what it is sent, so the second call still finds Ute in 2028 and sends
  // her back with that day.
  expect(sent).toEqual(['2026 Zahnarzt,2027 Zahnarzt,2028 Zahnarzt', '2028 Ute']);
});
