import { photoOn } from '../changes';
import type { ProductInfo } from '../context';
import { isOrnament } from '../designs/dress-alike';
import { diff_months, pageMonths } from '../months';
import { traitsOf } from '../product-traits';
import { type CalendarRange, isFilled, type Month, type Page, type PageObject, type Project } from '../project';
import { isWritten } from '../texts/is-printed';
import { textRoleOf } from '../texts/text-roles';

/**
 * The pages of a calendar in their new order when it begins with another month. Each page moves with its month. If the
 * calendar no longer has that month, the page moves to the same month of another year. The front stays in place. Pages
 * whose photos continue from month to month keep their order, and fill the places that the others leave.
 */
export function pagesFollowing(project: Project, next: CalendarRange): readonly Page[] {
  const { pages, calendar } = project;
  if (!calendar || pages[0]?.kind !== 'cover') return pages;
  const [before, after] = [calendar, next].map((range) => pageMonths({ ...project, calendar: range }));
  const places = pages.map((page) => (page.kind === 'cover' ? page : undefined));
  /** Puts pages into free places whose month is called the same. Returns the pages for which there is none. */
  const place = (waiting: readonly Page[], nameOf: (month?: Month) => unknown) =>
    waiting.filter((page) => {
      const from = pages.indexOf(page);
      const name = nameOf(monthBeside(before!, from));
      // Pages only change places with others that have as many months.
      const free = places.findIndex(
        (there, to) =>
          !there && after![to]!.length === before![from]!.length && nameOf(monthBeside(after!, to)) === name,
      );
      if (free >= 0) places[free] = page;
      return free < 0;
    });
  const inner = pages.filter(({ kind }) => kind !== 'cover');
  const moving = inner.filter((page) => !continuesOrder(page));
  const removed = place(place(moving, dateOf), (month) => month?.month);
  place([...inner.filter(continuesOrder), ...removed], () => '');
  return places.map((page) => page!);
}

const dateOf = (month?: Month): string | undefined => month && `${month.year}-${month.month}`;

/**
 * The first month of a page. A page for photos only belongs to the month before it, or to the one after it if the
 * calendar begins with such a page.
 */
function monthBeside(months: readonly (readonly Month[])[], index: number): Month | undefined {
  const hasMonth = ({ length }: readonly Month[]) => length > 0;
  const beside = months[1]?.length ? months.slice(0, index + 1).findLast(hasMonth) : months.slice(index).find(hasMonth);
  return beside?.[0];
}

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

/**
 * Whether a page only continues the order of the photos. Once the customer has put a photo, words or a sticker on it, it
 * belongs to its month. A caption belongs to its photo.
 */
function continuesOrder({ isInOrder, monthPhotos, objects }: Page): boolean {
  const isOwn = (object: PageObject): boolean => {
    const image = photoOn(object);
    if (image) return !!monthPhotos && !monthPhotos.includes(image);
    if (object.elementType === 'text') return isWritten(object) && textRoleOf(object) !== 'caption';
    return object.elementType === 'clipart' && !isOrnament(object);
  };
  return !!isInOrder && !objects.some(isOwn);
}

/** Whether a page still has photos that the program chose for its month, or no photos at all. */
export function isOfMonth({ monthPhotos, isInOrder, objects }: Page): boolean {
  const photos = objects.filter(isFilled);
  return (
    !!monthPhotos &&
    !isInOrder &&
    (!photos.length || photos.some(({ currentImageName }) => monthPhotos.includes(currentImageName!)))
  );
}
