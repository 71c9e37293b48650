import { withObjectsOf, withPage } from '../changes';
import {
  type CalendarRange,
  isContentLocked,
  type Page,
  type PageObject,
  POINT,
  type Project,
  type Text,
} from '../project';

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

/** Words before a year that say which calendar it is, in all languages. Any other year may be that of a wedding. */
const ofCalendar = String.raw`kalender|calend\p{L}+|(?<!\p{L})(?:jahr|year|année|anno|año|jaar|år)`;

/** The customer's words with the new year of the calendar, as in "Our year 2028". */
const inYearOf = (text: string, before: string, title: string): string =>
  text.replace(new RegExp(String.raw`(?<=(?:${ofCalendar})\s)${before}(?![./–-]?\d)`, 'giu'), title);

/** Updates the year on a calendar's first page for other months. Other words of the customer stay. */
export function withTitleOf(page: Page, former: CalendarRange, calendar: CalendarRange): Page {
  const [before, title] = [calendarTitle(former), calendarTitle(calendar)];
  if (before === title) return page;
  const objects = page.objects.map((object) => {
    if (object.elementType !== 'text') return object;
    if (says(object, before)) return { ...saying(object, title), styles: undefined };
    // A longer title may not fit between the customer's words.
    const text =
      title.length > before.length || isContentLocked(object) ? object.text : inYearOf(object.text, before, title);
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
