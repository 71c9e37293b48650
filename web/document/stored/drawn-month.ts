import { monthStyleOf } from '../calendar/drawn/looks';
import { BOXES, coloursOf, type Colours, type GridConfig, monthKindOf } from '../calendar/drawn/own-colours';
import { dateKey } from '../calendar/texts';
import { isSameMonth } from '../months';
import type { CalendarRange, DayEntry, Month } from '../project';

/** The data of a drawn month in the document: its settings, and the events of its days by date. */
export interface StoredMonth {
  readonly gridConfig: GridConfig;
  readonly eventsByDate: Readonly<Record<string, readonly StoredEvent[]>>;
}

interface StoredEvent {
  readonly title?: string;
  readonly color?: string;
  readonly type?: string;
  readonly source?: string;
  readonly familyMemberId?: string;
  readonly shortLabel?: string;
  readonly yearlyDate?: number;
}

interface Unusual {
  /** The settings of the month as it was stored before, if its colours differ from those of its look. */
  readonly config?: GridConfig;
  readonly startWeekOn?: CalendarRange['startWeekOn'];
}

/** Creates the data of a drawn month for the document. */
export function storedMonth(
  month: Month,
  { language, entries, look = { style: BOXES } }: CalendarRange,
  { config, startWeekOn = 'monday' }: Unusual = {},
): StoredMonth {
  const monthKey = dateKey(month, 1).slice(0, 7);
  const events: Record<string, StoredEvent[]> = {};
  for (const entry of entries) {
    if (!isSameMonth(entry, month)) continue;
    const { text: title, color, type = 'event', source = 'user', member: familyMemberId } = entry;
    const { shortLabel, yearlyDate } = entry;
    const event = { title, color, type, source, familyMemberId, shortLabel, yearlyDate };
    (events[dateKey(month, entry.date)] ??= []).push(event);
  }
  return {
    gridConfig: {
      gridKind: monthKindOf(look),
      gridGroupCode: look.style === BOXES ? 'classic-box' : look.style,
      language: language || 'EN',
      isYearGrid: false,
      ...config,
      month: month.month + 1,
      year: month.year,
      monthKey,
      style: {
        backgroundColor: '#ffffff',
        gridBoxOpacity: 0.7,
        ...coloursOf(monthStyleOf(look)),
        ...(look.fontScale && { fontScale: look.fontScale }),
        ...(config?.['style'] as Partial<Colours>),
        startWeekOn,
      },
    },
    eventsByDate: events,
  };
}

/** Converts the events of a stored month to entries of the project. */
export const readEntries = ({ eventsByDate }: Pick<StoredMonth, 'eventsByDate'>): readonly DayEntry[] =>
  Object.entries(eventsByDate).flatMap(([key, events]) => {
    const [year, month, date] = key.split('-').map(Number);
    if (!year || !month || !date || !Array.isArray(events)) return [];
    return events.map(({ title, color, type, source, familyMemberId, shortLabel, yearlyDate }: StoredEvent) => ({
      year,
      month: month - 1,
      date,
      text: title ?? '',
      color: color ?? '',
      member: familyMemberId || undefined,
      type: type === 'event' ? undefined : type,
      source: source === 'system' ? ('system' as const) : undefined,
      shortLabel: shortLabel || undefined,
      yearlyDate,
    }));
  });
