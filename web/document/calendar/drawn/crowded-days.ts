import type { CalendarRange, DayEntry } from '../../project';
import { isHoliday, keyOfEntry } from '../entries';
import { type Look, lookOf } from './looks';

/** The entries of a day that it has room for. Holidays give way to what the customer has entered. */
export function withRoom({ events }: Pick<Look, 'events'>, entries: readonly DayEntry[]): readonly DayEntry[] {
  const own = entries.filter((entry) => !isHoliday(entry));
  const shown = new Set([...own, ...entries.filter(isHoliday)].slice(0, events.most));
  return entries.filter((entry) => shown.has(entry));
}

/** The customer's entries that won't be printed, as their day has no room for them. Looks without any words say so themselves. */
export function withoutRoom({ look, entries }: Pick<CalendarRange, 'look' | 'entries'>): readonly DayEntry[] {
  const drawn = look && lookOf(look);
  if (drawn?.kind !== 'table' || drawn.events.as !== 'text') return [];
  const days = new Map<string, DayEntry[]>();
  for (const entry of entries) days.set(keyOfEntry(entry), [...(days.get(keyOfEntry(entry)) ?? []), entry]);
  return [...days.values()].flatMap((day) => {
    const shown = new Set(withRoom(drawn, day));
    return day.filter((entry) => !isHoliday(entry) && !shown.has(entry));
  });
}
