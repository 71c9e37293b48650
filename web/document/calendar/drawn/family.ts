import { weekdayOf } from '../../months';
import { type Box, type CalendarRange, type DayEntry, type FamilyMember, POINT, type Size } from '../../project';
import { removeEmoji } from '../../texts/emoji';
import type { Mark, TextMark } from '../marks';
import { largestSize, LEGIBLE, LINE, linesIn, sizeForAll } from './common-size';
import { isPlanner, type MonthStyle } from './looks';
import {
  across,
  type Arrangement,
  type DayPlace,
  daysOf,
  down,
  type DrawnMonth,
  entriesOn,
  faceOf,
  glaze,
  isFreeDay,
  labelOf,
  monthName,
  MOST_DAYS,
  textMark,
  titleSize,
  weekdayName,
} from './month';

/** The members of the family: those that the customer named, or else everybody who has an entry. */
export const membersOf = ({ members, entries }: CalendarRange): readonly FamilyMember[] =>
  members ?? [...new Set(entries.flatMap(({ member }) => member ?? []))].map((name) => ({ id: name, name }));

/** The members who have a column. Only a family planner has columns. */
export const columnsOf = (calendar: CalendarRange): readonly FamilyMember[] =>
  isPlanner(calendar) ? membersOf(calendar) : [];

/**
 * Changes the columns of a planner. Entries follow the name of their member to another column. Renamed members keep
 * their entries, removed members lose them.
 */
export function withMembers(calendar: CalendarRange, members: readonly FamilyMember[]): CalendarRange {
  const former = membersOf(calendar);
  const among = (all: readonly FamilyMember[], { id, name }: FamilyMember) =>
    all.some((member) => member.id === id && member.name === name);
  const [gone, added] = [
    former.filter((member) => !among(members, member)),
    members.filter((member) => !among(former, member)),
  ];
  /** The member who has the entries of a former one: the same, one who has got the name, or the renamed one. */
  const now = (member: FamilyMember): FamilyMember | undefined => {
    if (!gone.includes(member)) return member;
    const renamed = added.find(({ id }) => id === member.id);
    const isOther = gone.some(({ name }) => name === renamed?.name);
    return added.find(({ name }) => name === member.name) ?? (isOther ? undefined : renamed);
  };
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
  /** Font size of the numbers, the same in all months. */
  readonly size: number;
  /** Width of the column with the days, and of each member's column. */
  readonly first: number;
  readonly column: number;
}

/** Sizes in a planner. Months of any length fill its height, and without members it has one empty column. */
function plannerOf({ width, height }: Size, drawn: DrawnMonth): Planner {
  const top = height * 0.055;
  const first = width * 0.2;
  const column = (width - first) / Math.max(1, drawn.members.length);
  const size = Math.min(((height - top) / MOST_DAYS) * 0.6, first * 0.09);
  return { top, row: (height - top) / daysOf(drawn).length, size, first, column };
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
    const face = faceOf(look, isBold);
    const names = drawn.members.map(({ name }, index): Note => {
      const room = { left: first + index * column + pad, top: 0, width: column - 2 * pad, height: top * 0.94 };
      return { room, entries: [], text: removeEmoji(name), colour: title.month, align: 'center' };
    });
    const notes = daysOf(drawn).flatMap((day) => notesOn(planner, drawn, day));
    const head = { left: pad, top: 0, width: first - 2 * pad, height: top };
    return [
      textMark(look, monthName(drawn), head, titleSize(top * 0.52, head.width, '', face, drawn), title.month, {
        align: 'left',
        isBold,
      }),
      ...noteMarks(look, names, top * 0.42, drawn, isBold),
      ...daysOf(drawn).flatMap((day) => dayRow(look, size, planner, drawn, day)),
      ...noteMarks(look, notes, planner.size * 0.85, drawn),
      ...Array.from({ length: Math.max(1, drawn.members.length) + 1 }, (_, index) =>
        down(first + index * column, top, size.height - top, cell.line, cell.width),
      ),
      across(0, size.height, size.width, cell.line, cell.width),
    ];
  },
};

/** The entries in the row of a day, or the name above a column. */
interface Note {
  readonly room: Box;
  readonly entries: readonly DayEntry[];
  readonly text: string;
  readonly colour: string;
  readonly align: TextMark['align'];
}

/** Holidays and entries for everybody stand beside the date, all others in the column of their member. */
function notesOn({ top, row, first, column }: Planner, drawn: DrawnMonth, day: number): readonly Note[] {
  const entries = entriesOn(drawn, day);
  const line = { top: top + (day - 1) * row, height: row };
  const isShared = ({ member }: DayEntry) => !drawn.members.some(({ id }) => id === member);
  const places = [
    { own: entries.filter(isShared), left: first * 0.36, width: first * 0.62, align: 'left' as const },
    ...drawn.members.map(({ id }, index) => ({
      own: entries.filter(({ member }) => member === id),
      left: first + index * column + first * 0.04,
      width: column - first * 0.08,
      align: 'center' as const,
    })),
  ];
  return places.flatMap(({ own, left, width, align }) =>
    own.length
      ? {
          room: { ...line, left, width },
          entries: own,
          text: own.map(labelOf).join(', '),
          colour: own[0]!.color,
          align,
        }
      : [],
  );
}

/** Texts in one common font size, each wrapped in its room. Texts that can't be legible there are smaller. */
function noteMarks(
  look: MonthStyle,
  notes: readonly Note[],
  wanted: number,
  { widthOf }: DrawnMonth,
  isBold = false,
): readonly Mark[] {
  const linesAt = (size: number, { room, text }: Note) =>
    linesIn(room, [text], size, (each) => widthOf(each, faceOf(look, isBold)))?.flat();
  const readable = notes.filter((note) => linesAt(LEGIBLE, note));
  const common = largestSize(wanted, (each) => readable.every((note) => linesAt(each, note)));
  return notes.flatMap((note) => {
    const { room, entries, text, colour, align } = note;
    const size = largestSize(common, (each) => !!linesAt(each, note), POINT);
    const lines = linesAt(size, note) ?? [text];
    const up = room.top + (room.height - lines.length * LINE * size) / 2;
    return lines.map((line, index) => {
      const place = { ...room, top: up + index * LINE * size, height: LINE * size };
      return { ...textMark(look, line, place, size, colour, { align, isBold }), entries };
    });
  });
}

function dayRow(look: MonthStyle, { width }: Size, planner: Planner, drawn: DrawnMonth, day: number): readonly Mark[] {
  const { top, row, size, first } = planner;
  const { cell, number, weekday } = look;
  const up = top + (day - 1) * row;
  const free = isFreeDay(drawn, day);
  const part = (from: number, to: number) => ({ left: first * from, top: up, width: first * (to - from), height: row });
  const colour = free ? number.sunday : undefined;
  const nameOf = (code: string) => weekdayName(drawn, code, 2);
  const names = drawn.texts.week.map(nameOf);
  const nameSize = sizeForAll(size * 0.8, first * 0.16, names, faceOf(look), drawn.widthOf);
  return [
    ...(free && cell.sunday
      ? [{ kind: 'area' as const, left: 0, top: up, width, height: row, ...glaze(cell.sunday) }]
      : []),
    across(0, up, width, cell.line, cell.width),
    textMark(look, String(day), part(0.04, 0.15), size, colour ?? number.colour, { align: 'left', isBold: free }),
    textMark(look, nameOf(weekdayOf(drawn.month, day)), part(0.17, 0.34), nameSize, colour ?? weekday.colour, {
      align: 'left',
    }),
  ];
}
