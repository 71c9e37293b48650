import type { ProductInfo } from './context';
import { traitsOf } from './product-traits';
import { isEmptyHolder, type PageObject, type Project } from './project';
import { isPrinted } from './texts/is-printed';

export const isAdventCalendar = ({ preview }: Pick<ProductInfo, 'preview'>): boolean => !!traitsOf(preview).adventPages;

/** The number of photo holders on a page of a new advent calendar. `undefined` for other products. */
export function photosOfAdventPage({ preview, maxPhotoCount }: ProductInfo, index: number): number | undefined {
  const kind = traitsOf(preview).adventPages?.[index];
  return kind && { title: 1, doors: maxPhotoCount, back: 0 }[kind];
}

/**
 * Whether the customer can go on from a page of an advent calendar: the page has no empty holder, and nothing is left
 * to fill in on the pages before it. On the last page, nothing may be left on any page.
 */
export function isStepDone({ pages: all }: Project, index: number): boolean {
  const isLeft = (object: PageObject): boolean =>
    isEmptyHolder(object) || (object.elementType === 'text' && !isPrinted(object));
  const isLast = index === all.length - 1;
  const before = isLast ? all : all.slice(0, index);
  return !all[index]!.objects.some(isEmptyHolder) && !before.some(({ objects }) => objects.some(isLeft));
}
