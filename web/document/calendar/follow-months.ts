import { addMonths } from '../months';
import { type CalendarRange, isFilled, type Page, type Project } from '../project';

/**
 * The pages of a calendar as they lie when it begins with another month: those whose photos were chosen for their month go
 * with it, all others stay in their place.
 */
export function pagesFollowing({ pages, calendar }: Project, { first }: CalendarRange): readonly Page[] {
  if (!calendar || pages[0]?.kind !== 'cover') return pages;
  const monthAt = (start: CalendarRange['first'], index: number): number => addMonths(start, index - 1).month;
  const places = pages.map((page) => (isOfMonth(page) ? undefined : page));
  const others: Page[] = [];
  pages.forEach((page, before) => {
    if (!isOfMonth(page)) return;
    const month = monthAt(calendar.first, before);
    const place = places.findIndex((there, index) => !there && monthAt(first, index) === month);
    if (place < 0) others.push(page);
    else places[place] = page;
  });
  return places.map((page) => page ?? others.shift()!);
}

/** Nothing lies on it but what the program chose. */
const isOfMonth = ({ monthPhotos, objects }: Page): boolean =>
  !!monthPhotos && objects.filter(isFilled).every(({ currentImageName }) => monthPhotos.includes(currentImageName!));
