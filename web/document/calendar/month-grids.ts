import type { DataService } from '#web/api/data-service';
import { getDays } from '../months';
import { CalendarRange, Month, MonthGrid } from '../project';
import { designOf, GridDesign, readGridDesign } from './grid-design';
import { Mark } from './marks';
import { monthMarks } from './month-marks';
import { CalendarTexts, dateKey, readCalendarTexts } from './texts';

type Shop = Pick<DataService, 'getGridMultiLayoutJson' | 'getCalendarData' | 'getMonths'>;

/** Designs and texts of month grids. They are fetched before a calendar is shown, so that drawing waits for nothing. */
export class MonthGrids {
  private readonly designs = new Map<string, GridDesign>();
  private readonly texts = new Map<string, CalendarTexts>();
  private readonly marks = new WeakMap<
    MonthGrid,
    { readonly of: readonly unknown[]; readonly marks: readonly Mark[] }
  >();
  private monthCodes?: readonly string[];

  constructor(private readonly shop: Shop) {}

  /** The faces that the designs are set in. */
  get faces(): ReadonlySet<string> {
    const nodes = [...this.designs.values()].flatMap(({ titles, cells }) => [titles, ...Object.values(cells)].flat());
    return new Set(nodes.flatMap(({ fontfamilly }) => fontfamilly ?? []));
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
  }

  /** Answers whether the texts of the calendar are there. Those of former ranges stay, as the customer may go back. */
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
    const texts = reply.success && months && readCalendarTexts(reply.data, language, months);
    if (!texts) return false;
    this.monthCodes = months;
    this.texts.set(keyOf(calendar), texts);
    return true;
  }

  /** What a grid shows; nothing while its design or its texts are missing. */
  monthMarks(grid: MonthGrid, month: Month, calendar: CalendarRange): readonly Mark[] | undefined {
    const texts = this.texts.get(keyOf(calendar));
    const design = texts && designOf(this.designs, grid.calendarType, !!texts.second);
    if (!texts || !design) return undefined;
    const of = [texts, design, calendar.entries, month.year, month.month];
    const known = this.marks.get(grid);
    if (known && of.every((each, index) => each === known.of[index])) return known.marks;
    const marks = monthMarks(design, texts, grid, month, calendar.entries);
    this.marks.set(grid, { of, marks });
    return marks;
  }

  private async askMonths(): Promise<readonly string[] | undefined> {
    const reply = await this.shop.getMonths();
    return reply.success ? reply.data.map(({ code }) => code) : undefined;
  }
}

const keyOf = ({ first, last, language, holidays }: CalendarRange): string =>
  [dateKey(first, 1), dateKey(last, 1), language, holidays].join(' ');
