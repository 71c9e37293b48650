import { addMonths } from '../months';
import { type CalendarRange, isFilled, type Page, type Project } from '../project';

/**
 * The pages of a calendar as they lie when it begins with another month: those whose photos were chosen for their month go
 * with it, also where the customer has put others there since. All others stay in their place.
 */
export function pagesFollowing({ pages, calendar }: Project, { first }: CalendarRange): readonly Page[] {
  if (!calendar || pages[0]?.kind !== 'cover') return pages;
  const places = pages.map((page) => (page.monthPhotos ? undefined : page));
  const others: Page[] = [];
  pages.forEach((page, before) => {
    if (!page.monthPhotos) return;
    const month = monthAt(calendar, before);
    const place = places.findIndex((there, index) => !there && monthAt({ first }, index) === month);
    if (place < 0) others.push(page);
    else places[place] = page;
  });
  return places.map((page) => page ?? others.shift()!);
}

/** The month of a page behind the front, whatever the year. */
export const monthAt = ({ first }: Pick<CalendarRange, 'first'>, page: number): number =>
  addMonths(first, page - 1).month;

/** Whether a page has the photos that the program chose for its month, and none put there by the customer. */
export function isOfMonth({ monthPhotos, objects }: Page): boolean {
  const photos = objects.filter(isFilled);
  return (
    !!monthPhotos && (!photos.length || photos.some(({ currentImageName }) => monthPhotos.includes(currentImageName!)))
  );
}
