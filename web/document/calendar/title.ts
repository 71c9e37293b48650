import { withPage } from '../changes';
import { addMonths, diff_months } from '../months';
import type { CalendarRange, Page, PageObject, Project, Text } from '../project';

/** What a calendar's first page says: its year, or its first and last. */
export const calendarTitle = ({ first, last }: CalendarRange): string =>
  first.year === last.year ? String(first.year) : `${first.year}-${last.year}`;

const says = (object: PageObject, title: string): boolean => object.elementType === 'text' && object.text === title;

/** In which most of its months lie. */
const mainYear = ({ first, last }: CalendarRange): string =>
  String(addMonths(first, Math.floor(diff_months(first, last) / 2)).year);

/**
 * The first page of a calendar that was given other months. A title that the customer has changed stays, but "Our year 2027"
 * becomes that of the new months. A date on which something happened is none of a calendar.
 */
export function withTitleOf(page: Page, former: CalendarRange, calendar: CalendarRange): Page {
  const [before, title] = [calendarTitle(former), calendarTitle(calendar)];
  const [year, next] = [mainYear(former), mainYear(calendar)];
  const years = new RegExp(`(?<!\\d|\\d[./-]|\\d\\.? ?\\p{L}{3,9}\\.? )(?:${before}|${year})(?![\\d/-])`, 'gu');
  const write = (object: PageObject): PageObject => {
    const text =
      object.elementType === 'text' ? object.text.replace(years, (each) => (each === before ? title : next)) : '';
    if (object.elementType !== 'text' || text === object.text) return object;
    return { ...object, text, ...(text.length !== object.text.length && { styles: undefined }) };
  };
  const objects = page.objects.map(write);
  return objects.every((object, index) => object === page.objects[index]) ? page : { ...page, objects };
}

/** A design may have a place for the year: there it goes, and not a second time beside it. */
export function withTitleInDesign(project: Project): Project {
  const { calendar, pages } = project;
  const place = pages[0]?.objects.find(
    (object): object is Text => object.elementType === 'text' && !object.text && /^\d{4}$/.test(object.pt ?? ''),
  );
  if (!calendar || !place) return project;
  const title = calendarTitle(calendar);
  return withPage(project, pages[0]!.id, (page) => ({
    ...page,
    objects: page.objects
      .filter((object) => !says(object, title))
      .map((object) => (object === place ? { ...place, text: title, pt: undefined } : object)),
  }));
}
