import type { CalendarRange, MonthLook, Size } from '../../project';

/**
 * The style of a drawn month. Sizes are fractions of a height, so that a look suits both a card and a poster: of the
 * month's height for title and weekdays, of a day's height for everything else.
 */
export interface MonthStyle {
  readonly kind: 'table' | 'weeks' | 'strip' | 'column' | 'family';
  readonly font: 'Instrument Sans' | 'Lora';
  readonly title: {
    readonly height: number;
    /** Font size as a fraction of the title's height. */
    readonly size: number;
    readonly month: string;
    readonly year: string;
    /** Month and year stand together in the middle of the line. */
    readonly isJoined: boolean;
  };
  readonly weekday: { readonly height: number; readonly size: number; readonly colour: string };
  readonly cell: {
    readonly gap: number;
    readonly radius: number;
    readonly lines: 'boxes' | 'grid' | 'none';
    readonly line: string;
    /** Width of the lines, in centimetres. */
    readonly width: number;
    /** Background colours of the days. Empty for none. */
    readonly fill: string;
    readonly saturday: string;
    readonly sunday: string;
  };
  readonly number: {
    readonly at: 'corner' | 'left' | 'middle';
    readonly size: number;
    readonly colour: string;
    readonly saturday: string;
    readonly sunday: string;
    readonly isBold: boolean;
    readonly isSundayBold: boolean;
    /** Colour of the days of the previous and next month. Empty hides them. */
    readonly other: string;
  };
  /** How the entries of a day are shown. */
  readonly events: 'text' | 'dots' | 'none';
  /** Distance between the lines for handwritten notes in a day, in centimetres. 0 for no lines. */
  readonly notes: number;
  /** Colours of the weekdays' columns, for looks made of coloured blocks. */
  readonly blocks: readonly string[];
  /** Width of the frame around all days, in centimetres. */
  readonly frame: number;
}

type Changes = {
  readonly [K in keyof MonthStyle]?: MonthStyle[K] extends readonly unknown[] ? MonthStyle[K] : Partial<MonthStyle[K]>;
};

const [ink, grey, red] = ['#1f2937', '#8a8f98', '#c0392b'];

const base: MonthStyle = {
  kind: 'table',
  font: 'Instrument Sans',
  title: { height: 0.15, size: 0.72, month: ink, year: grey, isJoined: false },
  weekday: { height: 0.075, size: 0.42, colour: grey },
  cell: { gap: 0, radius: 0, lines: 'boxes', line: '#dddddd', width: 0.02, fill: '', saturday: '', sunday: '' },
  number: {
    at: 'corner',
    size: 0.4,
    colour: ink,
    saturday: '',
    sunday: red,
    isBold: false,
    isSundayBold: true,
    other: '#c4c7cc',
  },
  events: 'text',
  notes: 0,
  blocks: [],
  frame: 0,
};

const joined = { isJoined: true };

/** Looks by style and preset. A style's default extends the common base, other presets extend the default. */
const looks: Readonly<Record<string, Readonly<{ default: Changes } & Record<string, Changes>>>> = {
  'classic-box': {
    default: { cell: { gap: 0.07, radius: 0.06, sunday: '#fff5f5' }, number: { other: '' } },
    professional: {
      cell: { line: '#90a4ae', sunday: '' },
      number: { colour: '#263238', sunday: '#263238' },
      title: { month: '#263238' },
    },
    vibrant: { cell: { line: '#ff9800', fill: '#fff8e1', sunday: '#ffecb3' }, title: { month: '#e65100' } },
    rounded: { cell: { radius: 0.2, fill: '#f4f4f4', sunday: '#f9ecea', lines: 'none' } },
    'rounded-outline': { cell: { radius: 0.2, line: '#999999', sunday: '' } },
    cylinder: { cell: { radius: 0.5, fill: '#eef3f8', sunday: '#f8eeee', lines: 'none' }, number: { at: 'left' } },
    'cylinder-outline': { cell: { radius: 0.5, line: '#7f9db9', sunday: '' }, number: { at: 'left' } },
    sharp: { cell: { radius: 0, fill: '#f4f4f4', sunday: '#f9ecea', lines: 'none' } },
    'sharp-outline': { cell: { radius: 0, line: '#000000', sunday: '' } },
  },
  minimal: {
    default: { cell: { lines: 'none' }, number: { at: 'middle', size: 0.5, other: '' }, events: 'dots' },
    monochrome: {
      title: { month: '#000000', year: '#777777' },
      weekday: { colour: '#777777' },
      number: { colour: '#000000', sunday: '#777777' },
    },
    elegant: { font: 'Lora', number: { isSundayBold: false }, title: { size: 0.66 } },
  },
  'color-blocks': {
    default: {
      title: joined,
      cell: { gap: 0.1, radius: 0.12, lines: 'none' },
      number: { colour: '#ffffff', sunday: '#ffffff', isBold: true },
      blocks: ['#3f7379', '#4d7f78', '#5f7d52', '#94712a', '#a9622c', '#a9502f', '#963a28'],
    },
    ocean: { blocks: ['#1f4e5f', '#2a5c69', '#356b77', '#417a86', '#4d7f88', '#5b7f7d', '#2b5a77'] },
    pastel: {
      number: { colour: ink, sunday: ink },
      blocks: ['#e8b4a8', '#e9c9a4', '#d8cf9f', '#b4cfa8', '#a6cdc4', '#a9bfdc', '#c9b1d6'],
    },
  },
  'grid-lines': {
    default: { title: joined, cell: { lines: 'grid', line: '#999999', width: 0.025 }, events: 'none' },
    light: { cell: { line: '#d5d8dc', width: 0.015 } },
  },
  'large-numbers': {
    default: {
      title: joined,
      cell: { lines: 'none' },
      number: { at: 'middle', size: 0.62, other: '' },
      events: 'none',
    },
    bold: { number: { isBold: true } },
  },
  bordered: {
    default: { title: joined, cell: { lines: 'grid', line: '#333333' }, events: 'none', frame: 0.06 },
    classic: { font: 'Lora' },
  },
  'box-notes': {
    default: { title: joined, cell: { line: '#b9bec5' }, number: { size: 0.3 }, events: 'none', notes: 0.55 },
    moreLines: { notes: 0.42, number: { size: 0.24 } },
  },
  academic: {
    default: { kind: 'weeks', title: joined, cell: { line: '#b9bec5' }, weekday: { height: 0.14 } },
    compact: { weekday: { height: 0.09 }, title: { size: 0.6 } },
  },
  '2by2strip': {
    default: {
      kind: 'strip',
      title: { height: 0.42, size: 0.62 },
      cell: { line: '#d5d8dc', width: 0.015, sunday: '#fdecea' },
    },
    bold: { number: { isBold: true } },
    compact: { title: { height: 0.34, size: 0.58 } },
  },
  '2by2strip_vertical': {
    default: {
      kind: 'column',
      title: { height: 0.1, size: 0.5 },
      cell: { line: '#d5d8dc', width: 0.015, sunday: '#fdecea' },
    },
    bold: { number: { isBold: true } },
    compact: { title: { height: 0.08 } },
  },
  // The presets of this style only change the boxes of the days.
  'month-box': {
    default: {
      title: { year: '#4b5563' },
      weekday: { colour: '#6b7280' },
      cell: { line: '#d7dce5', fill: '#ffffff', saturday: '#eff6ff', sunday: '#fef2f2' },
      number: { colour: '#111827', saturday: '#2563eb', sunday: '#dc2626', other: '' },
    },
    'all-boxes': { cell: { fill: '#f8fafc', saturday: '#dbeafe', sunday: '#fee2e2' } },
    'soft-all-days': { cell: { fill: '#fbfdff', saturday: '#f5f3ff', sunday: '#fff1f2' } },
    'sunday-only': { cell: { fill: '', saturday: '', sunday: '#fee2e2' } },
    'lines-only': { cell: { fill: '', saturday: '', sunday: '' } },
  },
  'family-columns': {
    default: { kind: 'family', cell: { line: '#d5d8dc', width: 0.015, sunday: '#fdecea' } },
  },
};

/** Other names that products use for a style. */
const otherNames: Readonly<Record<string, string>> = { '2by2strip_year': '2by2strip_vertical' };

/** All styles with their presets, the default first. */
export const monthStyles: readonly { readonly style: string; readonly presets: readonly string[] }[] = Object.entries(
  looks,
).map(([style, presets]) => ({ style, presets: Object.keys(presets) }));

/** The styles that suit the shape of a month. The one for family planners can't be chosen. */
export const stylesFor = ({ width, height }: Size): typeof monthStyles =>
  monthStyles.filter(({ style }) => {
    const { kind } = monthStyleOf({ style });
    return kind === 'strip' ? width > 2 * height : kind === 'column' ? height > width : kind !== 'family';
  });

/** Whether a look shows nothing but the days, without the texts of their entries. */
export function hidesDates({ look }: Pick<CalendarRange, 'look'>): boolean {
  if (!look) return false;
  const { kind, events } = monthStyleOf(look);
  return kind === 'table' ? events !== 'text' : kind === 'strip' || kind === 'column';
}

export const isPlanner = ({ look }: Pick<CalendarRange, 'look'>): boolean =>
  !!look && monthStyleOf(look).kind === 'family';

/** The style of a look. An unknown name gives the classic boxes. */
export function monthStyleOf({ style, preset = 'default', fontScale = 1 }: MonthLook): MonthStyle {
  const presets = looks[style] ?? looks[otherNames[style] ?? ''] ?? looks['classic-box']!;
  const usual = changed(base, presets.default);
  const own = preset === 'default' ? usual : changed(usual, presets[preset] ?? {});
  const larger = ({ size }: { readonly size: number }) => ({ size: size * fontScale });
  const { title, weekday, number } = own;
  return changed(own, { title: larger(title), weekday: larger(weekday), number: larger(number) });
}

function changed(look: MonthStyle, changes: Changes): MonthStyle {
  const parts = Object.entries(changes).map(([name, part]) => {
    if (typeof part !== 'object' || Array.isArray(part)) return [name, part];
    return [name, { ...look[name as 'cell'], ...(part as MonthStyle['cell']) }];
  });
  return { ...look, ...(Object.fromEntries(parts) as Partial<MonthStyle>) };
}
