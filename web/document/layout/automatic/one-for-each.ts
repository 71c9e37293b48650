import { printCount, withPage } from '../../changes';
import type { ProjectContext } from '../../context';
import { hasNoPhoto, isBlankPage } from '../../pages/own-work';
import { addPages, removePage } from '../../pages/page-changes';
import type { PhotoRecord } from '../../photo-record';
import { fitHolder } from '../../placement/placement';
import { mostPrints } from '../../prints/prints';
import { pageRangeState } from '../../product-rules';
import { productKind } from '../../product-traits';
import { isFilled, type Page, type Project } from '../../project';
import { addWithAutoLayout, type Automatic } from '../add-photos';
import { changeLayout } from '../change-layout';
import { isLong, seenSize } from '../fill-slots';
import { pickRandom, searchLayouts } from '../search';

/**
 * Products with one photo on each page, such as retro prints. They are ordered in fixed numbers of prints, and each copy
 * of a page counts.
 */

export interface OnePages {
  readonly project: Project;
  /** Photos for which no page was left. */
  readonly left: readonly PhotoRecord[];
}

/**
 * Puts each photo on a page of its own. Fills the empty pages first, beginning with `firstId`, and then adds pages: up
 * to a full package if the project was one.
 */
export function oneForEach(
  project: Project,
  photos: readonly PhotoRecord[],
  context: ProjectContext,
  automatic: Automatic,
  firstId?: string,
): OnePages {
  const { product } = context;
  const empty = project.pages.filter(hasNoPhoto).length;
  const prints = printCount(project);
  const wanted = prints - empty + photos.length;
  const further = !prints || product.pageRange.includes(prints) ? pageRangeState(wanted, product.pageRange).toAdd : 0;
  const count = Math.min(wanted + further, mostPrints(product));
  const long = withEmptyPages(project, Math.max(0, count - prints), context, automatic);
  const places = long.pages
    .filter(hasNoPhoto)
    .toSorted((one, other) => Number(other.id === firstId) - Number(one.id === firstId));
  const filled = photos
    .slice(0, places.length)
    .reduce(
      (next, photo, index) =>
        withPage(next, places[index]!.id, (page) =>
          withLongWhole(addWithAutoLayout({ project: next, product, page, side: 'left' }, [photo], automatic)),
        ),
      long,
    );
  return { project: filled, left: photos.slice(places.length) };
}

/** Shows panoramas whole, which would lose more than half in the place for one photo. */
const withLongWhole = (page: Page): Page => ({
  ...page,
  objects: page.objects.map((object) => (isFilled(object) && isLong(seenSize(object)) ? fitHolder(object) : object)),
});

/** Adds empty pages up to the next number that can be ordered. Returns the same project if there is none. */
export function withNextPages(project: Project, context: ProjectContext, automatic: Automatic): Project {
  const prints = printCount(project);
  const next = context.product.pageRange.find((count) => count > prints) ?? 0;
  return withEmptyPages(project, next - prints, context, automatic);
}

/** Adds pages with an empty holder each. */
export function withEmptyPages(
  project: Project,
  count: number,
  context: ProjectContext,
  { layouts, random }: Pick<Automatic, 'layouts' | 'random'>,
  index = project.pages.length,
): Project {
  if (count <= 0 || printCount(project) + count > mostPrints(context.product)) return project;
  const { product } = context;
  const long = addPages(project, index, count, context);
  const portrait = product.height > product.width ? 1 : 0;
  const search = { type: 'page', portrait, landscape: 1 - portrait, defaultOnly: true, orElse: 'same-count' } as const;
  const layout = pickRandom(searchLayouts(layouts, search), random);
  if (!layout) return long;
  return long.pages
    .slice(index, index + count)
    .reduce(
      (next, { id }) =>
        withPage(
          next,
          id,
          (page) => changeLayout({ project: next, product, page, side: 'left' }, layout)?.page ?? page,
        ),
      long,
    );
}

/**
 * Lets further copies of retro prints take the place of blank ones, which are already paid for. If fewer copies leave
 * less than the smallest package, adds blank prints again. `former` is the project before its copies were changed.
 */
export function withSamePackage(
  project: Project,
  former: Project,
  context: ProjectContext,
  automatic: Pick<Automatic, 'layouts' | 'random'>,
): Project {
  if (productKind(context.product.preview) !== 'RETRO') return project;
  const isBlankCopied = project.pages.some((page) => isBlankPage(page) && !former.pages.includes(page));
  const taken = isBlankCopied ? project : withoutBlankPages(project, context, printCount(former));
  const least = context.product.pageRange[0] ?? 1;
  return withEmptyPages(taken, least - printCount(taken), context, automatic);
}

/** Whether there are enough blank pages to go back to the next smaller number that can be ordered. */
export function canDropBlankPages(project: Project, { product }: ProjectContext): boolean {
  const prints = printCount(project);
  const fewer = product.pageRange.findLast((count) => count < prints);
  return fewer !== undefined && project.pages.filter(isBlankPage).length >= prints - fewer;
}

/** Removes blank pages, beginning with the first. By default, keeps the smallest number that can be ordered. */
export function withoutBlankPages(
  project: Project,
  { product }: ProjectContext,
  least = product.pageRange[0] ?? 1,
): Project {
  const surplus = Math.max(0, printCount(project) - least);
  return project.pages
    .filter(isBlankPage)
    .slice(0, surplus)
    .reduce((next, { id }) => removePage(next, id), project);
}
