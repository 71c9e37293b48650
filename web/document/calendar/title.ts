import { withPage } from '../changes';
import { type CalendarRange, type Page, type PageObject, POINT, type Project, type Text } from '../project';

/** What a calendar's first page says: its year, or its first and last. */
export const calendarTitle = ({ first, last }: CalendarRange): string =>
  first.year === last.year ? String(first.year) : `${first.year}-${last.year}`;

/** A digit is about so wide, in sizes of its type. */
const DIGIT = 0.62;

/** The largest size in points at which a title isn't wider than its place: it has no gap to break at. */
export const largestTitle = (title: string, width: number): number => width / (title.length * DIGIT * POINT);

const saying = (text: Text, title: string): Text => {
  const fontSize = Math.min(text.fontSize, Math.floor(largestTitle(title, text.width)));
  return { ...text, text: title, pt: undefined, fontSize };
};

const says = (object: PageObject, title: string): boolean => object.elementType === 'text' && object.text === title;

/** The first page of a calendar that was given other months. A title that the customer has changed stays. */
export function withTitleOf(page: Page, former: CalendarRange, calendar: CalendarRange): Page {
  const [before, title] = [calendarTitle(former), calendarTitle(calendar)];
  if (before === title || !page.objects.some((object) => says(object, before))) return page;
  const write = (object: PageObject) =>
    object.elementType === 'text' && says(object, before) ? { ...saying(object, title), styles: undefined } : object;
  return { ...page, objects: page.objects.map(write) };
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
      .map((object) => (object === place ? saying(place, title) : object)),
  }));
}
