import type { Layout } from '#web/document/layout/layout-index';
import type { Place } from '#web/document/layout/page-side';
import { isOnSide, layoutIdOf } from '#web/document/layout/sides';
import type { Page } from '#web/document/project';

/**
 * How a page was before each change of its layouts, oldest first. An edited page is another value, so that only
 * untouched pages are found here.
 */
const formerPages = new WeakMap<Page, readonly Page[]>();

/** Remembers how a page was before it got another layout. */
export const rememberLayout = (changed: Page, before: Page): void =>
  void formerPages.set(changed, [...(formerPages.get(before) ?? []), before]);

/**
 * The page as it was when its side last had this layout, with the former places and crops of its photos. Undefined if it
 * was edited since, or if the side has this layout now.
 */
export function pageWithLayout({ page, side, product }: Place, { ID, isAcross }: Layout): Page | undefined {
  if (layoutIdOf(page, side, product) === ID) return undefined;
  const beside = ({ objects }: Page) => objects.filter((object) => !isAcross && !isOnSide(object, page, side, product));
  const there = beside(page);
  const isSameBeside = (former: Page) => {
    const objects = beside(former);
    return objects.length === there.length && objects.every((object, index) => object === there[index]);
  };
  return formerPages.get(page)?.findLast((former) => layoutIdOf(former, side, product) === ID && isSameBeside(former));
}
