import type { MonthLook } from '../../project';
import { type MonthStyle, monthStyleOf, monthStyles } from './looks';

/** The settings of a drawn month, as they are stored in the document. */
export type GridConfig = Readonly<Record<string, unknown>>;

const kinds: Readonly<Record<string, string>> = {
  '2by2strip': 'month-strip',
  '2by2strip_vertical': 'month-strip-vertical',
  '2by2strip_year': 'month-strip-vertical-year-month',
  'family-columns': 'family-columns',
};
/** The simple editor's own style. */
export const BOXES = 'month-box';
export const monthKindOf = ({ style }: MonthLook): string => kinds[style] ?? BOXES;
const styleOfKind = (kind: string): string =>
  Object.keys(kinds).findLast((style) => kind.startsWith(kinds[style]!)) ?? BOXES;

const colour = (value: string): string => value || 'transparent';

/** The colours of a look, by their names in the document. */
export const coloursOf = ({ title, weekday, cell, number }: MonthStyle) => ({
  gridLineColor: cell.line,
  dayBoxColor: colour(cell.fill),
  sundayBoxColor: colour(cell.sunday),
  saturdayBoxColor: colour(cell.saturday),
  monthTitleColor: title.month,
  yearTitleColor: title.year,
  weekdayColor: weekday.colour,
  dayNumberColor: number.colour,
  sundayColor: number.sunday,
  saturdayColor: number.saturday || number.colour,
});

export type Colours = Readonly<Record<keyof ReturnType<typeof coloursOf>, string>>;

/** The colours that were stored with a month, if it has its own. */
const ownColours = (config: GridConfig | undefined): Partial<Colours> | undefined =>
  config?.['style'] as Partial<Colours> | undefined;

/** Replaces the colours of a look by those that were stored with a month. */
export function inOwnColours(look: MonthStyle, config: GridConfig | undefined): MonthStyle {
  const own = ownColours(config);
  if (!own) return look;
  const { title, weekday, cell, number } = look;
  const fill = (value: string | undefined, usual: string): string => (value === 'transparent' ? '' : value || usual);
  return {
    ...look,
    title: { ...title, month: own.monthTitleColor || title.month, year: own.yearTitleColor || title.year },
    weekday: { ...weekday, colour: own.weekdayColor || weekday.colour },
    cell: {
      ...cell,
      line: own.gridLineColor || cell.line,
      fill: fill(own.dayBoxColor, cell.fill),
      saturday: fill(own.saturdayBoxColor, cell.saturday),
      sunday: fill(own.sundayBoxColor, cell.sunday),
    },
    number: {
      ...number,
      colour: own.dayNumberColor || number.colour,
      saturday: own.saturdayColor || number.saturday,
      sunday: own.sundayColor || number.sunday,
    },
  };
}

/** The look of a stored month. The colours of its boxes identify the preset. */
export function lookOfConfig(config: GridConfig): MonthLook {
  const style = styleOfKind((config['gridKind'] as string | undefined) ?? BOXES);
  const own = ownColours(config);
  const boxes = (colours: Partial<Colours> = {}): string =>
    [colours.dayBoxColor, colours.saturdayBoxColor, colours.sundayBoxColor].join();
  const presets = monthStyles.find((each) => each.style === style)?.presets ?? [];
  const preset = presets.find((name) => boxes(coloursOf(monthStyleOf({ style, preset: name }))) === boxes(own));
  const { fontScale } = (config['style'] ?? {}) as { readonly fontScale?: number };
  return { style, ...(preset && preset !== 'default' && { preset }), ...(fontScale && { fontScale }) };
}

/** The settings of a stored month if its colours differ from those of its look. */
export function unusualConfig(config: GridConfig, look: MonthLook): GridConfig | undefined {
  const own = ownColours(config);
  const usual = coloursOf(monthStyleOf(look));
  const isUsual =
    !own || Object.entries(usual).every(([name, value]) => (own[name as keyof Colours] || value) === value);
  return isUsual ? undefined : config;
}
