import { weekdayOf } from '../../months';
import type { CalendarRange, FamilyMember, Size } from '../../project';
import type { Mark } from '../marks';
import type { MonthStyle } from './looks';
import {
  across,
  type Arrangement,
  type DayPlace,
  daysOf,
  down,
  type DrawnMonth,
  entriesOn,
  glaze,
  isFreeDay,
  labelOf,
  monthName,
  set,
  weekdayName,
} from './month';

/** The columns of a family planner: those that the customer named, or else of whoever has an entry. */
export const membersOf = ({ members, entries }: CalendarRange): readonly FamilyMember[] =>
  members ?? [...new Set(entries.flatMap(({ member }) => member ?? []))].map((name) => ({ id: name, name }));

/** The planner with these columns. Who was renamed keeps their entries; those of who is gone go, too. */
export function withMembers(calendar: CalendarRange, members: readonly FamilyMember[]): CalendarRange {
  const former = membersOf(calendar);
  const added = members.filter((member) => !former.some(({ id }) => id === member.id));
  /** The member as they are now. Who was taken out and typed again is the same. */
  const now = ({ id, name }: FamilyMember) =>
    members.find((member) => member.id === id) ?? added.find((member) => member.name === name);
  const entries = calendar.entries.flatMap((entry) => {
    const owner = former.find(({ id }) => id === entry.member);
    const member = owner && now(owner)?.id;
    if (!owner || member === entry.member) return [entry];
    return member ? [{ ...entry, member }] : [];
  });
  return { ...calendar, members, entries };
}

interface Planner {
  readonly top: number;
  readonly row: number;
  /** Width of the days, and of each member's column. */
  readonly first: number;
  readonly column: number;
}

/** Months of 28 days are as high as those of 31, and a planner without members has one empty column. */
function plannerOf({ width, height }: Size, drawn: DrawnMonth): Planner {
  const top = height * 0.055;
  const first = width * 0.2;
  const column = (width - first) / Math.max(1, drawn.members.length);
  return { top, row: (height - top) / daysOf(drawn).length, first, column };
}

/** A row for each day and a column for each member of the family. */
export const familyPlanner: Arrangement = {
  days(_, size, drawn) {
    const { top, row, first, column } = plannerOf(size, drawn);
    const members = drawn.members.length ? drawn.members.map(({ id }) => id) : [undefined];
    return daysOf(drawn).flatMap((day): DayPlace[] => {
      const line = { day, top: top + (day - 1) * row, height: row };
      return [
        { ...line, left: 0, width: first },
        ...members.map((member, index) => ({ ...line, left: first + index * column, width: column, member })),
      ];
    });
  },

  marks(look, size, drawn) {
    const planner = plannerOf(size, drawn);
    const { top, first, column } = planner;
    const { cell, title, font } = look;
    const isBold = font !== 'Lora';
    const pad = first * 0.04;
    const name = monthName(drawn);
    const columns = drawn.members.map(({ name: member }, index) => {
      const box = { left: first + index * column + pad, top: 0, width: column - 2 * pad, height: top };
      return set(look, member, box, top * 0.42, title.month, { isBold });
    });
    return [
      set(look, name, { left: pad, top: 0, width: first - 2 * pad, height: top }, top * 0.52, title.month, {
        align: 'left',
        isBold,
      }),
      ...columns,
      ...daysOf(drawn).flatMap((day) => dayRow(look, size, planner, drawn, day)),
      ...Array.from({ length: Math.max(1, drawn.members.length) + 1 }, (_, index) =>
        down(first + index * column, top, size.height - top, cell.line, cell.width),
      ),
      across(0, size.height, size.width, cell.line, cell.width),
    ];
  },
};

/** Holidays and what concerns everybody stand beside the day. */
function dayRow(look: MonthStyle, { width }: Size, planner: Planner, drawn: DrawnMonth, day: number): readonly Mark[] {
  const { top, row, first, column } = planner;
  const { cell, number, weekday } = look;
  const up = top + (day - 1) * row;
  const free = isFreeDay(drawn, day);
  const size = Math.min(row * 0.6, first * 0.09);
  const part = (from: number, to: number) => ({ left: first * from, top: up, width: first * (to - from), height: row });
  const entries = entriesOn(drawn, day);
  const shared = entries.filter(({ member }) => !drawn.members.some(({ id }) => id === member));
  const colour = free ? number.sunday : undefined;
  const texts = drawn.members.flatMap(({ id }, index) => {
    const own = entries.filter(({ member }) => member === id);
    const box = { left: first + index * column, top: up, width: column, height: row };
    const inner = { ...box, left: box.left + first * 0.04, width: column - first * 0.08 };
    return own.length ? [set(look, own.map(labelOf).join(', '), inner, size * 0.85, own[0]!.color)] : [];
  });
  const sharedText = shared.map(labelOf).join(', ');
  return [
    ...(free && cell.sunday
      ? [{ kind: 'area' as const, left: 0, top: up, width, height: row, ...glaze(cell.sunday) }]
      : []),
    across(0, up, width, cell.line, cell.width),
    set(look, String(day), part(0.04, 0.15), size, colour ?? number.colour, { align: 'left', isBold: free }),
    set(
      look,
      weekdayName(drawn, weekdayOf(drawn.month, day), 2),
      part(0.17, 0.28),
      size * 0.8,
      colour ?? weekday.colour,
      {
        align: 'left',
      },
    ),
    ...(sharedText ? [set(look, sharedText, part(0.3, 0.98), size * 0.75, shared[0]!.color, { align: 'left' })] : []),
    ...texts,
  ];
}
