import type { GridNode } from '#web/api/records/layout';
import { withSign } from '../designs/packs/palette';
import { getDays, isSameMonth, weekdayOf } from '../months';
import { type Box, type DayEntry, type GridCell, type Month, type MonthGrid, POINT, type Size } from '../project';
import { removeEmoji } from '../texts/emoji';
import { fontFace } from '../texts/fonts';
import type { GridDesign } from './grid-design';
import { inCommonSize, type Mark, type TextMark, type TextWidth } from './marks';
import { type CalendarTexts, dateKey, type LanguageTexts } from './texts';

/** Everything that a month in a design of the shop consists of, the lowest mark first. */
export function monthMarks(
  design: GridDesign,
  texts: CalendarTexts,
  grid: Size & Pick<MonthGrid, 'sundayColor' | 'sunday2Color' | 'holidayColor' | 'dateColor'>,
  month: Month,
  widthOf: TextWidth,
  entries: readonly DayEntry[] = [],
): readonly Mark[] {
  const whole = { left: 0, top: 0, width: grid.width, height: grid.height };
  const area = inside(whole, design.grid);
  const days = getDays(month);
  const start = texts.week.indexOf(weekdayOf(month, 1));
  const order = linesOf(design, design.hasWeeks ? start : 0, days);
  const { calm } = order;

  const heads = Array.from({ length: order.length }, (_, place) => {
    const code = texts.week[((design.hasWeeks ? 0 : start) + place) % 7]!;
    const nodes = (code === 'SUN' && design.cells.Day_sunday) || design.cells.Day || [];
    return nodes.map((node) => {
      const second = isSecond(node);
      const text = languageOf(texts, second)?.weekdays.get(code) ?? '';
      const colour = code === 'SUN' ? (second && grid.sunday2Color) || grid.sundayColor : undefined;
      return set(node, text, code, inside(order.cell(area, -1, place), node, nodes.length), { colour, calm });
    });
  });

  const cellOf = (index: number): Box => {
    const place = order.offset + index;
    return order.cell(area, Math.floor(place / order.length), place % order.length);
  };
  const dates = Array.from({ length: days }, (_, index) => {
    const day = index + 1;
    const cell = cellOf(index);
    const key = dateKey(month, day);
    const isSunday = weekdayOf(month, day) === 'SUN';
    const isHoliday = texts.first.holidays.has(key);
    const kind = isSunday ? 'date_sunday' : isHoliday ? 'Holiday' : 'date';
    const own = isSunday ? grid.sundayColor : isHoliday ? grid.holidayColor : grid.dateColor;
    const plain = design.cells.date ?? [];
    return plain.map((date, place) => {
      const node = design.cells[kind]?.[place] ?? date;
      const text = languageOf(texts, isSecond(node))?.dates.get(key) ?? String(day);
      const colour = (isSunday && isSecond(node) && grid.sunday2Color) || own;
      return set(node, text, String(day), inside(cell, isSunday ? node : date, plain.length), { colour, calm });
    });
  });
  const notes = Array.from({ length: days }, (_, index) => {
    const events = entries.filter((entry) => entry.date === index + 1 && isSameMonth(entry, month));
    const text = removeEmoji(events.map((event) => event.text).join(', '));
    return (text ? (design.cells.Event ?? []) : []).map((node) => ({
      ...set(node, text, String(index + 1), inside(cellOf(index), node), { colour: events[0]!.color, calm }),
      entries: events,
    }));
  });

  const titles = design.titles.flatMap((node): readonly Mark[] => {
    const box = inside(whole, node);
    if (node.type === 'background') return ground(node, box, area, design.grid);
    const all = Array.from({ length: 12 }, (_, each) => titleOf(node, texts, { ...month, month: each }, box));
    return inCommonSize(all, widthOf).slice(month.month, month.month + 1);
  });
  const names = [0, 1].flatMap((place) =>
    inCommonSize(
      heads.flatMap((marks) => marks[place] ?? []),
      widthOf,
    ),
  );
  return [
    ...titles,
    ...lines(design, area, order),
    ...names,
    ...apart(dates.flat(), widthOf),
    ...inCommonSize(notes.flat(), widthOf),
  ];
}

/** Reduces the font size of all dates alike, so that there is a gap between neighbours in narrow cells. */
function apart(dates: readonly TextMark[], widthOf: TextWidth): readonly TextMark[] {
  const room = ({ width, size, face }: TextMark) => (0.75 * width) / POINT / (size * widthOf('28', face));
  const factor = Math.min(1, ...dates.map(room));
  return factor < 1 ? dates.map((date) => ({ ...date, size: date.size * factor })) : dates;
}

const isSecond = ({ typeInternal }: GridNode): boolean => typeInternal.endsWith('2');
const languageOf = ({ first, second }: CalendarTexts, isOther: boolean): LanguageTexts | undefined =>
  isOther ? second : first;

interface Percent {
  readonly xpos: number;
  readonly ypos: number;
  readonly width: number;
  readonly height: number;
}

/** A box that is given in percent of another. If a cell has several texts, its height is divided by `parts`. */
const inside = ({ left, top, width, height }: Box, part: Percent, parts = 1): Box => ({
  left: left + (width * part.xpos) / 100,
  top: top + (height * part.ypos) / 100,
  width: (width * part.width) / 100,
  height: (height * part.height) / 100 / parts,
});

/** The arrangement of days in lines, with the weekdays in a line before them. With `isDown`, lines are columns. */
interface Lines {
  readonly isDown: boolean;
  /** The number of days in a line. */
  readonly length: number;
  readonly count: number;
  /** The number of empty cells before the first day. */
  readonly offset: number;
  /** The factor by which font sizes are reduced, so that they are the same in short and long months. */
  readonly calm: number;
  /** The cell of a day. The weekdays are in line -1. */
  cell(area: Box, line: number, place: number): Box;
}

function linesOf({ dayPos, colCount, rowCount, hasWeeks }: GridDesign, offset: number, days: number): Lines {
  const isDown = dayPos === 'left';
  const wanted = isDown ? (colCount === 7 ? 7 : colCount > 2 ? rowCount : offset + days) : colCount;
  const length = Math.min(wanted, offset + days);
  const count = Math.ceil((offset + days) / length);
  const most = Math.ceil(((hasWeeks ? 6 : 0) + 31) / wanted);
  return {
    isDown,
    length,
    count,
    offset,
    calm: isDown ? 1 : (count + 1) / (Math.max(most, count) + 1),
    cell({ left, top, ...area }, line, place) {
      const width = area.width / (isDown ? count + 1 : length);
      const height = area.height / (isDown ? length : count + 1);
      const [column, row] = isDown ? [line + 1, place] : [place, line + 1];
      return { left: left + column * width, top: top + row * height, width, height };
    },
  };
}

/** The height that a text needs, as a multiple of its font size. */
const LINE_HEIGHT = 1.15;

function set(
  node: GridNode,
  text: string,
  index: string,
  box: Box,
  { colour, calm = 1 }: { readonly colour?: string; readonly calm?: number } = {},
): TextMark {
  const { typeInternal, fontfamilly, fontweight, fontcolor, fontsize, align } = node;
  const cell: GridCell = { index, typeInternal, text };
  return {
    ...box,
    // Another text may begin where this one ends.
    width: align === 'left' ? box.width * 0.92 : box.width,
    kind: 'text',
    text,
    face: fontFace({ fontFamily: fontfamilly, fontWeight: fontweight === 'bold' ? 'bold' : 'normal' }),
    size: Math.min(fontsize, (box.height * calm) / POINT / LINE_HEIGHT),
    colour: withSign(colour || fontcolor),
    align: align === 'left' || align === 'right' ? align : 'center',
    ...(typeInternal && { cell }),
  };
}

function titleOf(node: GridNode, { first, second }: CalendarTexts, { month, year }: Month, box: Box): TextMark {
  switch (node.typeInternal) {
    case 'text_month':
      return set(node, first.months[month]!, String(month), box);
    case 'text_month2':
      return set(node, second?.months[month] ?? '', String(month), box);
    case 'text_year':
      return set(node, String(year), String(year), box);
    default:
      return set({ ...node, typeInternal: '' }, node.title, '', box);
  }
}

function ground({ colorCode, alpha }: GridNode, box: Box, area: Box, grid: GridDesign['grid']): readonly Mark[] {
  const { gridBorderThickness, gridBorderColor } = grid;
  // The last two of eight digits are the opacity.
  const [, colour, hides = 'ff'] = /^#?(.{0,6})(..)?/.exec(colorCode)!;
  const opacity = (alpha * Number.parseInt(hides, 16)) / 255;
  const fill = { ...box, kind: 'area', fill: withSign(colour!), opacity } as const;
  if (!gridBorderThickness) return [fill];
  return [fill, { ...area, kind: 'area', stroke: withSign(gridBorderColor), lineWidth: gridBorderThickness * POINT }];
}

/** The lines between rows of days and, if the design has them, between the days in a row. */
function lines({ grid }: GridDesign, area: Box, { isDown, length, count }: Lines): readonly Mark[] {
  const { gridLineThicknessHor, gridLineThicknessVer, gridLineColorHor, gridLineColorVer } = grid;
  const between = (parts: number): number[] => Array.from({ length: parts - 1 }, (_, index) => (index + 1) / parts);
  // Two lines of days aren't separated from each other, only from the weekdays.
  const beside = count === 2 ? [1 / 3] : between(count + 1);
  const across = gridLineThicknessHor ? (isDown ? between(length) : beside) : [];
  const down = gridLineThicknessVer ? (isDown ? beside : between(length)) : [];
  return [
    ...across.map((share) => ({
      ...area,
      kind: 'line' as const,
      top: area.top + area.height * share,
      height: 0,
      colour: withSign(gridLineColorHor),
      lineWidth: gridLineThicknessHor * POINT,
    })),
    ...down.map((share) => ({
      ...area,
      kind: 'line' as const,
      left: area.left + area.width * share,
      width: 0,
      colour: withSign(gridLineColorVer),
      lineWidth: gridLineThicknessVer * POINT,
    })),
  ];
}
