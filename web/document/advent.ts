import type { ProductInfo } from './context';
import { isEmptyHolder, type PageObject, type Project } from './project';
import { isPrinted } from './texts/is-printed';

/** What the pages of an advent calendar are for: its front with the doors, what lies behind them, and a word on the back. */
const pages: Readonly<Record<string, readonly ('title' | 'doors' | 'back')[]>> = {
  ADVENTSCAL: ['title', 'doors', 'back'],
  'ADVENTSCAL-FRONT': ['title', 'back'],
  'ADVENTSCAL-PICTURES': ['doors', 'back'],
};

export const isAdventCalendar = ({ preview }: Pick<ProductInfo, 'preview'>): boolean => preview in pages;

/** How many photos a page of an advent calendar begins with; nothing for all other products. */
export function photosOfAdventPage({ preview, maxPhotoCount }: ProductInfo, index: number): number | undefined {
  const kind = pages[preview]?.[index];
  return kind && { title: 1, doors: maxPhotoCount, back: 0 }[kind];
}

/**
 * Whether a page of an advent calendar and all that lie before it are done, so that the customer can go on. The last one
 * is done once there is nothing left to fill in.
 */
export function isStepDone({ pages: all }: Project, index: number): boolean {
  const isLeft = (object: PageObject): boolean =>
    isEmptyHolder(object) || (object.elementType === 'text' && !isPrinted(object));
  const isLast = index === all.length - 1;
  const before = isLast ? all : all.slice(0, index);
  return !all[index]!.objects.some(isEmptyHolder) && !before.some(({ objects }) => objects.some(isLeft));
}
