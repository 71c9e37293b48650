import type { DataService } from '#web/api/data-service';
import { mapObjects } from '../changes';
import { getDays, isSameMonth } from '../months';
import type { CalendarRange, Month, MonthGrid, Point, Project } from '../project';
import { fontFace } from '../texts/fonts';
import { dayAt, dayPlaces, drawMonth } from './drawn/day-at';
import { membersOf } from './drawn/family';
import { type MonthStyle, monthStyleOf } from './drawn/looks';
import type { DayPlace, DrawnMonth } from './drawn/month';
import { inOwnColours } from './drawn/own-colours';
import { designOf, type GridDesign, presentCode, readGridDesign } from './grid-design';
import { fitted, type Mark, type TextWidth } from './marks';
import { monthMarks } from './month-marks';
import { type CalendarTexts, dateKey, type LanguageTexts, readCalendarTexts } from './texts';

type Shop = Pick<DataService, 'getGridMultiLayoutJson' | 'getCalendarData' | 'getMonths'>;

/** The designs and texts of month grids. They are loaded before a calendar is shown, so drawing never waits. */
export class MonthGrids {
  private readonly designs = new Map<string, GridDesign>();
  /** Codes of designs that the shop no longer has. */
  private readonly withdrawn = new Set<string>();
  private readonly texts = new Map<string, CalendarTexts>();
  private readonly marks = new WeakMap<
    MonthGrid,
    { readonly of: readonly unknown[]; readonly marks: readonly Mark[] }
  >();
  private monthCodes?: readonly string[];
  /** Whether the shop has refused the texts of a calendar, for example because its year is over. */
  hasRefusal = false;

  constructor(
    private readonly shop: Shop,
    private readonly widthOf: TextWidth,
  ) {}

  /** The typefaces of the loaded designs, and those of months that the program draws itself. */
  get faces(): ReadonlySet<string> {
    const nodes = [...this.designs.values()].flatMap(({ titles, cells }) => [titles, ...Object.values(cells)].flat());
    return new Set([...drawnFaces, ...nodes.flatMap(({ fontfamilly }) => fontfamilly ?? [])]);
  }

  async loadDesigns(codes: Iterable<string>): Promise<void> {
    const missing = [...new Set(codes)].filter((code) => code && !this.designs.has(code));
    if (!missing.length) return;
    const wanted = missing.flatMap((code) => [code, `${code}_multi`]).join(',');
    const reply = await this.shop.getGridMultiLayoutJson({ codes: wanted });
    for (const { themeCode, json } of (reply.success && reply.data) || []) {
      const design = readGridDesign(json);
      if (design) this.designs.set(themeCode, design);
    }
    if (reply.success)
      for (const code of missing)
        if (!this.designs.has(code) && !this.designs.has(`${code}_multi`)) this.withdrawn.add(code);
  }

  /** Gives months whose design was withdrawn the design in which they are shown, so that they are printed like that. */
  withPresentDesigns(project: Project): Project {
    const { calendar } = project;
    if (!calendar || calendar.look) return project;
    const isBilingual = !!this.texts.get(keyOf(calendar))?.second;
    return mapObjects(project, (object) => {
      if (object.elementType !== 'calendar-grid' || !this.withdrawn.has(object.calendarType)) return object;
      const present = presentCode(this.designs, object.calendarType, isBilingual).replace(/_multi$/, '');
      return present ? { ...object, calendarType: present } : object;
    });
  }

  /** Returns whether the calendar's texts could be loaded. Those of earlier ranges stay, as customers may go back. */
  async loadTexts(calendar: CalendarRange): Promise<boolean> {
    const { first, last, language, holidays } = calendar;
    if (this.texts.has(keyOf(calendar))) return true;
    const [months, reply] = await Promise.all([
      this.monthCodes ?? this.askMonths(),
      this.shop.getCalendarData({
        startDate: dateKey(first, 1),
        endDate: dateKey(last, getDays(last)),
        langCode: language,
        countryCode: holidays || 'NO_HOLIDAY',
      }),
    ]);
    if (!reply.success && reply.reason === 'refused') this.hasRefusal = true;
    const texts = reply.success && months && readCalendarTexts(reply.data, language, months);
    if (!texts) return false;
    this.monthCodes = months;
    this.texts.set(keyOf(calendar), { ...texts, week: weekFrom(calendar.startWeekOn, texts.week) });
    return true;
  }

  /** The weekday on which the weeks of a calendar begin. */
  startWeekOn(calendar: CalendarRange): NonNullable<CalendarRange['startWeekOn']> {
    return this.texts.get(keyOf(calendar))?.week[0] === 'SUN' ? 'sunday' : 'monday';
  }

  /** The texts in the calendar's language, or in the first of two. `undefined` until they are loaded. */
  textsOf(calendar: CalendarRange): LanguageTexts | undefined {
    return this.texts.get(keyOf(calendar))?.first;
  }

  /** The names of the calendar's holidays by date. Empty until the texts are loaded. */
  holidays(calendar: CalendarRange): ReadonlyMap<string, string> {
    return this.textsOf(calendar)?.holidays ?? new Map();
  }

  /**
   * What a grid shows. `undefined` while its design or texts are missing. With `needsYear`, the year follows the name of
   * the month if the design has no place for it.
   */
  monthMarks(grid: MonthGrid, month: Month, calendar: CalendarRange, needsYear = false): readonly Mark[] | undefined {
    const texts = this.texts.get(keyOf(calendar));
    const { look, entries, members } = calendar;
    const design = look || (texts && designOf(this.designs, grid.calendarType, !!texts.second));
    if (!texts || !design) return undefined;
    const of = [texts, design, entries, members, month.year, month.month, needsYear];
    const known = this.marks.get(grid);
    if (known && of.every((each, index) => each === known.of[index])) return known.marks;
    const drawn =
      'grid' in design
        ? monthMarks(design, needsYear ? withYear(texts, month, design) : texts, grid, month, this.widthOf, entries)
        : this.drawn(grid, month, calendar, texts);
    const marks = drawn.map((mark) => fitted(mark, this.widthOf));
    this.marks.set(grid, { of, marks });
    return marks;
  }

  /** The day at a point of a drawn month, relative to the grid's corner. `undefined` outside the month's days. */
  dayAt(grid: MonthGrid, month: Month, calendar: CalendarRange, point: Point): DayPlace | undefined {
    const texts = this.texts.get(keyOf(calendar));
    if (!texts || !calendar.look) return undefined;
    return dayAt(monthStyleOf(calendar.look), grid, this.drawnMonth(month, calendar, texts), point);
  }

  /** The boxes of a drawn month's days, relative to the corner of the grid. */
  dayPlaces(grid: MonthGrid, month: Month, calendar: CalendarRange): readonly DayPlace[] {
    const texts = this.texts.get(keyOf(calendar));
    return texts && calendar.look
      ? dayPlaces(monthStyleOf(calendar.look), grid, this.drawnMonth(month, calendar, texts))
      : [];
  }

  private drawn(grid: MonthGrid, month: Month, calendar: CalendarRange, texts: CalendarTexts): readonly Mark[] {
    const look = inOwnColours(monthStyleOf(calendar.look!), grid.gridConfig);
    return drawMonth(look, grid, this.drawnMonth(month, calendar, texts));
  }

  private drawnMonth(month: Month, calendar: CalendarRange, texts: CalendarTexts): DrawnMonth {
    return {
      month,
      texts,
      language: calendar.language.split('_')[0]!.toUpperCase(),
      entries: calendar.entries.filter((entry) => isSameMonth(entry, month)),
      members: membersOf(calendar),
      widthOf: this.widthOf,
    };
  }

  private async askMonths(): Promise<readonly string[] | undefined> {
    const reply = await this.shop.getMonths();
    return reply.success ? reply.data.map(({ code }) => code) : undefined;
  }
}

const drawnFaces = (['Instrument Sans', 'Lora'] as const satisfies readonly MonthStyle['font'][]).flatMap(
  (fontFamily) => (['normal', 'bold'] as const).map((fontWeight) => fontFace({ fontFamily, fontWeight })),
);

/** The texts of a month with its year after the month's name, unless the design has a place for the year. */
function withYear(texts: CalendarTexts, { year }: Month, { titles }: GridDesign): CalendarTexts {
  if (titles.some(({ typeInternal }) => typeInternal === 'text_year')) return texts;
  const months = texts.first.months.map((name) => `${name} ${year}`);
  return { ...texts, first: { ...texts.first, months } };
}

/** Rotates the days of a week so that it begins with the calendar's first weekday. */
function weekFrom(start: CalendarRange['startWeekOn'], week: readonly string[]): readonly string[] {
  const at = week.indexOf(start === 'sunday' ? 'SUN' : 'MON');
  return start ? [...week.slice(at), ...week.slice(0, at)] : week;
}

const keyOf = ({ first, last, startWeekOn, language, holidays }: CalendarRange): string =>
  [dateKey(first, 1), dateKey(last, 1), startWeekOn, language, holidays].join(' ');
