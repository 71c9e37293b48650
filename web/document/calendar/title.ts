import { withObjectsOf, withPage } from '../changes';
import { addMonths, diff_months } from '../months';
import { type CalendarRange, type Page, type PageObject, POINT, type Project, type Text } from '../project';

/** The title on the first page of a calendar: its year, or its first and last year. */
export const calendarTitle = ({ first, last }: CalendarRange): string =>
  first.year === last.year ? String(first.year) : `${first.year}-${last.year}`;

/** The approximate width of a digit, as a multiple of the font size. */
const DIGIT = 0.62;

/** The largest font size in points at which a title fits the width. It has no space where it could be wrapped. */
export const largestTitle = (title: string, width: number): number => width / (title.length * DIGIT * POINT);

const saying = (text: Text, title: string): Text => {
  const fontSize = Math.min(text.fontSize, Math.floor(largestTitle(title, text.width)));
  return { ...text, text: title, pt: undefined, fontSize };
};

const says = (object: PageObject, title: string): boolean => object.elementType === 'text' && object.text === title;

/** The year to which most months of a calendar belong. */
const mainYear = ({ first, last }: CalendarRange): number =>
  addMonths(first, Math.floor((diff_months(first, last) - 1) / 2)).year;

/**
 * The customer's words with the year of the new months, as in "Our year 2028". Calendars are made before they begin, so
 * their year is never that of a photo. Dates and ranges like "1.5.2027" stay as they are.
 */
const inYearOf = (text: string, former: CalendarRange, calendar: CalendarRange): string =>
  text.replace(new RegExp(`(?<!\\d[./–-]?)${mainYear(former)}(?![/–-]?\\d)`, 'g'), String(mainYear(calendar)));

/** Updates the year on a calendar's first page for other months. Other words of the customer stay. */
export function withTitleOf(page: Page, former: CalendarRange, calendar: CalendarRange): Page {
  const [before, title] = [calendarTitle(former), calendarTitle(calendar)];
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'text' || before === title) return object;
    if (says(object, before)) return { ...saying(object, title), styles: undefined };
    const text = inYearOf(object.text, former, calendar);
    return text === object.text ? object : { ...object, text };
  });
  return withObjectsOf(page, objects);
}

/** Moves the title to the design's place for the year, if there is one, so that it doesn't appear twice. */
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
      .map((object) => (object === place ? saying(place, title) : object)),
  }));
}
