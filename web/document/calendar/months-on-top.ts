import type { Page } from '../project';

/** Puts the months of a page on top of all other objects, so that the dates are always visible. */
export function withMonthsOnTop(page: Page): Page {
  const isMonth = ({ elementType }: Page['objects'][number]) => elementType === 'calendar-grid';
  const first = page.objects.findIndex(isMonth);
  if (first < 0 || page.objects.slice(first).every(isMonth)) return page;
  return { ...page, objects: [...page.objects.filter((each) => !isMonth(each)), ...page.objects.filter(isMonth)] };
}
