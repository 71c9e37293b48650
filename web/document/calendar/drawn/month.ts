import { hexOf, parseHexColour } from '../../designs/packs/palette';
import { getDays, weekdayOf } from '../../months';
import { type Box, type DayEntry, type FamilyMember, type Month, POINT, type Size } from '../../project';
import { removeEmoji } from '../../texts/emoji';
import { fontFace } from '../../texts/fonts';
import type { AreaMark, LineMark, Mark, TextMark, TextWidth } from '../marks';
import { type CalendarTexts, dateKey, type LanguageTexts } from '../texts';
import { sizeForAll } from './common-size';
import type { MonthStyle } from './looks';

/** Everything that a drawn month shows. */
export interface DrawnMonth {
  readonly month: Month;
  readonly texts: CalendarTexts;
  /** Code of the calendar's language, in capitals. The first of two in a bilingual calendar. */
  readonly language: string;
  /** Entries of all the month's days. */
  readonly entries: readonly DayEntry[];
  /** The family members that have a column. */
  readonly members: readonly FamilyMember[];
  readonly widthOf: TextWidth;
}

/** The box of a day, or of a day in a family member's column. */
export interface DayPlace extends Box {
  readonly day: number;
  /** Id of a family member. */
  readonly member?: string;
}

/** A way to arrange a month: `marks` are what is drawn, and `days` are the areas where its days can be clicked. */
export interface Arrangement {
  marks(look: MonthStyle, size: Size, drawn: DrawnMonth): readonly Mark[];
  days(look: MonthStyle, size: Size, drawn: DrawnMonth): readonly DayPlace[];
}

/** The length of the longest months. It determines the size of the days in all months. */
export const MOST_DAYS = 31;

export const daysOf = ({ month }: DrawnMonth): readonly number[] =>
  Array.from({ length: getDays(month) }, (_, index) => index + 1);

export const entriesOn = ({ entries }: DrawnMonth, day: number): readonly DayEntry[] =>
  entries.filter(({ date }) => date === day);

/** The text of an entry as the calendar shows it. */
export const labelOf = ({ shortLabel, text }: DayEntry): string => removeEmoji(shortLabel ?? text);

/** A word in each language of the calendar. It appears once if both languages have the same word. */
const inEach = ({ texts }: DrawnMonth, say: (texts: LanguageTexts) => string | undefined, between: string): string =>
  [...new Set([texts.first, texts.second].flatMap((each) => (each && say(each)) || []))].join(between);

export const monthName = (drawn: DrawnMonth, month = drawn.month.month): string =>
  inEach(drawn, ({ months }) => months[month], ' / ');

/** The font size at which the name of every month fits the width, together with the text `behind` it. */
export function titleSize(wanted: number, width: number, behind: string, face: string, drawn: DrawnMonth): number {
  const names = Array.from({ length: 12 }, (_, month) => monthName(drawn, month) + behind);
  return sizeForAll(wanted, width, names, face, drawn.widthOf);
}

/** The name of a weekday. `length` is the number of letters to keep where there is little room. */
export const weekdayName = (drawn: DrawnMonth, code: string, length?: number): string =>
  inEach(drawn, ({ weekdays }) => weekdays.get(code)?.slice(0, length), '/');

/** Whether a day is a Sunday or a holiday, be it the country's or one that the customer has chosen. */
export const isFreeDay = (drawn: DrawnMonth, day: number): boolean =>
  weekdayOf(drawn.month, day) === 'SUN' ||
  drawn.texts.first.holidays.has(dateKey(drawn.month, day)) ||
  entriesOn(drawn, day).some(({ type }) => type === 'holiday');

export const faceOf = ({ font }: MonthStyle, isBold = false): string =>
  fontFace({ fontFamily: font, fontWeight: isBold ? 'bold' : 'normal' });

interface Setting {
  readonly align?: TextMark['align'];
  readonly isBold?: boolean;
}

/** A text that is vertically centred in its box. Lengths in centimetres. */
export function textMark(
  look: MonthStyle,
  text: string,
  box: Box,
  size: number,
  colour: string,
  { align = 'center', isBold = false }: Setting = {},
): TextMark {
  return { ...pick(box), kind: 'text', text, face: faceOf(look, isBold), size: size / POINT, colour, align };
}

const pick = ({ left, top, width, height }: Box): Box => ({ left, top, width, height });

/** A pale colour as a transparent one: the same on white, and just as light on any other background. */
export function glaze(colour: string): Pick<AreaMark, 'fill' | 'opacity'> {
  const channels = parseHexColour(colour) ?? [0];
  const opacity = 1 - Math.min(...channels) / 255;
  if (opacity === 0 || opacity === 1) return { fill: colour };
  const full = channels.map((channel) => 255 - (255 - channel) / opacity);
  return { fill: hexOf(full), opacity: Math.round(opacity * 1000) / 1000 };
}

export const across = (left: number, top: number, width: number, colour: string, lineWidth: number): LineMark => ({
  kind: 'line',
  left,
  top,
  width,
  height: 0,
  colour,
  lineWidth,
});
export const down = (left: number, top: number, height: number, colour: string, lineWidth: number): LineMark => ({
  kind: 'line',
  left,
  top,
  width: 0,
  height,
  colour,
  lineWidth,
});

/** The name of the month and its year, side by side or at opposite ends of the line. */
export function titleMarks(look: MonthStyle, width: number, height: number, drawn: DrawnMonth): readonly Mark[] {
  const { title, font } = look;
  const { month } = drawn;
  const name = monthName(drawn);
  const isBold = font !== 'Lora';
  const line = { left: 0, top: 0, width, height };
  const year = title.isJoined ? ` ${month.year}` : '';
  const room = title.isJoined ? width : width * 0.7;
  const size = titleSize(height * title.size, room, year, faceOf(look, isBold), drawn);
  if (title.isJoined) return [textMark(look, name + year, line, size, title.month, { isBold })];
  return [
    textMark(look, name, { ...line, width: room }, size, title.month, { align: 'left', isBold }),
    textMark(look, String(month.year), { ...line, left: room, width: width - room }, size * 0.72, title.year, {
      align: 'right',
    }),
  ];
}
