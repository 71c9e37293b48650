import type { DataService } from '#web/api/data-service';
import { loadFaceNames } from '#web/canvas/texts/faces';
import { firstLook, withAllMonths } from '#web/document/calendar/drawn/place-months';
import { withHolidays } from '#web/document/calendar/entries';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import { firstRange, readCalendarChoices } from '#web/document/calendar/range-choices';
import { differencesFrom } from '#web/document/calendar/written-months';
import { withCalendar, withMonthsInLayouts } from '#web/document/layout/automatic/calendars/calendar-pages';
import type { LayoutIndex } from '#web/document/layout/layout-index';
import { loadLayouts } from '#web/document/layout/load-layouts';
import { addMonths } from '#web/document/months';
import type { CalendarRange, MonthLook, Project } from '#web/document/project';
import type { OpenProject } from './open-project';

/**
 * Loads everything that is needed to draw a calendar's months, and creates the pages of a new calendar. Undefined if
 * the shop doesn't answer, because a calendar without its days must not be saved. `drawsMonths`: the program draws the
 * months of new calendars itself, if the product has a look for them.
 */
export async function openCalendar(
  shop: DataService,
  months: MonthGrids,
  { project, context, isNew, hasNewMonths }: OpenProject,
  layouts: LayoutIndex,
  drawsMonths = false,
): Promise<Project | undefined> {
  const look = isNew ? firstLook(context.product, drawsMonths) : undefined;
  const known =
    isNew || !project.calendar ? await beginCalendar(shop, { project, context, isNew }, layouts, look) : project;
  // The layouts with which the pages were designed. They may differ from those offered now.
  const begun =
    known && hasNewMonths
      ? withMonthsInLayouts(known, context.product, await loadLayouts(shop, context.product.layoutGroupCode))
      : known;
  if (!begun?.calendar) return undefined;
  const looks = [
    ...layouts.all.flatMap(({ elements }) => elements.map(({ calendarType = '' }) => calendarType)),
    ...begun.pages.flatMap(({ objects }) => objects.map((each) => ('calendarType' in each ? each.calendarType : ''))),
  ];
  const [calendar] = await Promise.all([withTexts(shop, months, begun), months.loadDesigns(looks)]);
  if (!calendar) return undefined;
  await loadFaceNames(months.faces);
  const shown = months.withPresentDesigns({ ...begun, calendar });
  return { ...shown, calendar: look ? withHolidays(calendar, months.holidays(calendar)) : calendar };
}

/**
 * Loads the texts of a calendar and returns the calendar. If its language or country is missing, or the language is no
 * longer offered, this chooses those that match its months best.
 */
async function withTexts(shop: DataService, months: MonthGrids, project: Project): Promise<CalendarRange | undefined> {
  const calendar = project.calendar!;
  const { language, holidays } = calendar;
  if (language && holidays && (await months.loadTexts(calendar))) return calendar;
  const reply = await shop.getCountryHolidayByLanguage();
  if (!reply.success) return undefined;
  const choices = readCalendarChoices(reply.data);
  const offered = choices.languages.map(({ code }) => code);
  const isOffered = offered.some((code) => code.toUpperCase() === language.toUpperCase());
  if (isOffered && holidays) return undefined;
  const nearest = async (ranges: readonly CalendarRange[]) => {
    const isThere = await Promise.all(ranges.map((range) => months.loadTexts(range)));
    const differences = (range: CalendarRange) => differencesFrom(months.textsOf(range)!, project);
    return ranges.filter((_, index) => isThere[index]).toSorted((a, b) => differences(a) - differences(b))[0];
  };
  const spoken = await nearest((isOffered ? [language] : offered).map((code) => ({ ...calendar, language: code })));
  if (!spoken || holidays) return spoken;
  // Many countries have the same holidays within a few months, so the country of the language comes first.
  const isOwn = (code: string) => code === spoken.language.toUpperCase();
  const countries = choices.holidays.map(({ code }) => code).toSorted((a, b) => Number(isOwn(b)) - Number(isOwn(a)));
  return (await nearest(countries.map((code) => ({ ...spoken, holidays: code })))) ?? spoken;
}

async function beginCalendar(
  shop: DataService,
  { project, context, isNew }: Pick<OpenProject, 'project' | 'context' | 'isNew'>,
  layouts: LayoutIndex,
  look?: MonthLook,
): Promise<Project | undefined> {
  const reply = await shop.getCountryHolidayByLanguage();
  if (!reply.success) return undefined;
  const range = { ...firstRange(readCalendarChoices(reply.data), context.product, project.pages.length), look };
  if (isNew) return withCalendar(project, range, context, layouts);
  // The original months are unknown, but not their number. All pages stay.
  const months = project.pages.filter(({ kind }) => kind !== 'cover').length;
  const last = months > 1 ? addMonths(range.first, months - 1) : range.last;
  return withAllMonths({ ...project, calendar: { ...range, last } }, context.product);
}
