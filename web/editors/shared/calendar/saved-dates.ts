import type { DataService } from '#web/api/data-service';
import type { CalendarDay } from '#web/api/records/calendar';
import { type CalendarDate, dateOfKey, keyOfEntry } from '#web/document/calendar/entries';
import type { DayEntry } from '#web/document/project';
import { isYearly, recurrences, yearsOfSaved } from './event-choices';

/**
 * The dates that customers have entered in any of their calendars. The shop stores them by day, and a day that is sent
 * replaces the stored one. Therefore only changed days are sent, each with all its dates.
 */

type Shop = Pick<DataService, 'getCalendarEventsOfYear' | 'saveCalendarEvents'>;

/**
 * Loads the saved days of these years. Returns nothing if one of the years couldn't be loaded, because its days would
 * be overwritten.
 */
export async function loadSavedDays(shop: Shop, years: readonly number[]): Promise<readonly CalendarDay[] | undefined> {
  const replies = await Promise.all(years.map((year) => shop.getCalendarEventsOfYear({ year: String(year) })));
  return replies.every(({ success }) => success)
    ? replies.flatMap((reply) => (reply.success && reply.data) || [])
    : undefined;
}

const dayOf = ({ year, month, date }: CalendarDay): CalendarDate | undefined =>
  dateOfKey([year, month, date].join('-'));

export const savedEntries = (days: readonly CalendarDay[]): readonly DayEntry[] =>
  days.flatMap((stored) => {
    const day = dayOf(stored);
    const shown = stored.eventsData.filter(({ text, enabled }) => enabled !== false && text.trim());
    return day ? shown.map(({ text, color, type }) => ({ ...day, text: text.trim(), color, type })) : [];
  });

/** The days to send to the shop so that it stores these entries. Disabled entries in the shop stay as they are. */
function changedDays(stored: readonly CalendarDay[], entries: readonly DayEntry[]): readonly CalendarDay[] {
  const [before, after] = [byDay(savedEntries(stored)), byDay(entries)];
  const off = new Map(
    stored.flatMap((each) => {
      const day = dayOf(each);
      return day ? [[keyOfEntry(day), each.eventsData.filter(({ enabled }) => enabled === false)] as const] : [];
    }),
  );
  return [...new Set([...before.keys(), ...after.keys()])].flatMap((key) => {
    const [former = [], events = []] = [before.get(key), after.get(key)];
    if (JSON.stringify(former) === JSON.stringify(events)) return [];
    const [year, month, date] = key.split('-') as [string, string, string];
    return { year, month, date, eventsData: [...events, ...(off.get(key) ?? [])] };
  });
}

type SavedEvent = CalendarDay['eventsData'][number];

/** Groups entries by day. Entries with the same text on the same day are merged. */
function byDay(entries: readonly DayEntry[]): ReadonlyMap<string, readonly SavedEvent[]> {
  const days = new Map<string, SavedEvent[]>();
  for (const entry of entries) {
    const text = entry.text.trim();
    const key = keyOfEntry(entry);
    const known = days.get(key) ?? [];
    if (!text || known.some((event) => event.text.toLowerCase() === text.toLowerCase())) continue;
    days.set(key, [...known, { text, color: entry.color || '#000000', ...(entry.type && { type: entry.type }) }]);
  }
  return days;
}

/** Returns whether the shop has these entries now. */
export async function saveDates(
  shop: Shop,
  stored: readonly CalendarDay[],
  entries: readonly DayEntry[],
): Promise<boolean> {
  const calendarData = changedDays(stored, entries);
  return !calendarData.length || (await shop.saveCalendarEvents({ calendarData })).success;
}

/** Saves run one after the other, because two at once for the same day would lose an entry. */
let last: Promise<unknown> = Promise.resolve();

/** Saves an entry for the customer's other calendars, or deletes the saved one, a yearly one from all years. */
export function keepForLater(shop: Shop, entry: DayEntry, isKept: boolean): Promise<unknown> {
  return (last = last.then(async () => {
    const months = { first: entry, last: entry };
    // Calendars that begin in the year before also show this day.
    const before = { ...entry, year: entry.year - 1 };
    const isInAllYears = !isKept && isYearly(entry.type ?? '');
    const stored = await loadSavedDays(shop, isInAllYears ? yearsOfSaved({ ...months, first: before }) : [entry.year]);
    if (!stored) return;
    const isOther = (each: DayEntry) =>
      each.text !== entry.text.trim() ||
      [each, ...recurrences(each, months)].every((day) => keyOfEntry(day) !== keyOfEntry(entry));
    const others = savedEntries(stored).filter(isOther);
    await saveDates(shop, stored, isKept ? [...others, entry] : others);
  }));
}
