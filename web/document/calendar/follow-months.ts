import type { ProductInfo } from '../context';
import { diff_months, pageMonths } from '../months';
import { traitsOf } from '../product-traits';
import { type CalendarRange, isFilled, type Month, type Page, type Project } from '../project';

/**
 * The pages of a calendar in their new order when it begins with another month. Pages with photos that were chosen for
 * their month move with it, even if the customer has replaced those photos. If the calendar no longer has that month,
 * they move to the same month of another year. All other pages stay in place.
 */
export function pagesFollowing(project: Project, next: CalendarRange): readonly Page[] {
  const { pages, calendar } = project;
  if (!calendar || pages[0]?.kind !== 'cover') return pages;
  const [before, after] = [calendar, next].map((range) => pageMonths({ ...project, calendar: range }));
  const places = pages.map((page) => (page.monthPhotos ? undefined : page));
  let waiting = pages.filter(({ monthPhotos }) => monthPhotos);
  for (const nameOf of [dateOf, (month?: Month) => month?.month])
    waiting = waiting.filter((page) => {
      const month = nameOf(before![pages.indexOf(page)]![0]);
      const place = places.findIndex((there, at) => !there && nameOf(after![at]![0]) === month);
      if (place >= 0) places[place] = page;
      return place < 0;
    });
  return places.map((page) => page ?? waiting.shift()!);
}

const dateOf = (month?: Month): string | undefined => month && `${month.year}-${month.month}`;

/** The pages that a calendar needs for other months: one more for each added month, none for months lost at its end. */
export function pageCountFor(project: Project, next: CalendarRange, { preview }: ProductInfo): number {
  const months = pageMonths({ ...project, calendar: next });
  const last = months.flat().at(-1);
  if (!last) return traitsOf(preview).isWholeYear ? 1 : diff_months(next.first, next.last) + 1;
  const isOver = (month: Month) => diff_months(month, next.last) < 1;
  const end = months.findLastIndex((shown) => shown.some((month) => !isOver(month)));
  const gone = months.findIndex((shown, index) => index > end && shown.length);
  return gone < 0 ? months.length + Math.max(0, diff_months(last, next.last) - 1) : gone;
}

/** Whether a page still has photos that the program chose for its month, or no photos at all. */
export function isOfMonth({ monthPhotos, objects }: Page): boolean {
  const photos = objects.filter(isFilled);
  return (
    !!monthPhotos && (!photos.length || photos.some(({ currentImageName }) => monthPhotos.includes(currentImageName!)))
  );
}
