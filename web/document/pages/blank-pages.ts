import type { ProjectContext } from '../context';
import { type PageSide, sidesOf } from '../layout/sides';
import { blankParts } from '../order-check';
import type { Page, Project } from '../project';
import { isBlankPage } from './own-work';

/** Whether a spread inside a book has neither photos nor words. */
export const isBlankSpread = (page: Page, project: Project, context: ProjectContext): boolean =>
  page.kind !== 'cover' && blankParts(page, project, context).some(({ side }) => !side);

/** Whether one side of a spread has neither photos nor words. */
export const isBlankSide = (page: Page, side: PageSide, project: Project, context: ProjectContext): boolean =>
  blankParts(page, project, context).some((blank) => !blank.side || blank.side === side);

/** The number of blank pages inside a book. */
export const blankPages = (project: Project, context: ProjectContext): number =>
  project.pages
    .filter(({ kind }) => kind !== 'cover')
    .flatMap((page) =>
      sidesOf(project, page, context.product).filter((side) => isBlankSide(page, side, project, context)),
    ).length;

/**
 * The book without this number of blank spreads, beginning with the last ones. Undefined if it has too few, not counting
 * those with stickers. A page that would be glued to the cover then must be blank, too.
 */
export function withoutBlankSpreads(project: Project, count: number, context: ProjectContext): Project | undefined {
  const { pages } = project;
  const blank = pages.filter((page) => isBlankSpread(page, project, context) && isBlankPage(page));
  return [blank, blank.filter((page) => page !== pages.at(-1))]
    .filter(({ length }) => length >= count)
    .map((spreads) => spreads.slice(-count))
    .map((gone): Project => ({ ...project, pages: pages.filter((page) => !gone.includes(page)) }))
    .find((shorter) => shorter.pages.every((page) => keepsSides(page, project, shorter, context)));
}

const keepsSides = (page: Page, before: Project, after: Project, context: ProjectContext): boolean => {
  const left = sidesOf(after, page, context.product);
  return sidesOf(before, page, context.product).every(
    (side) => left.includes(side) || isBlankSide(page, side, before, context),
  );
};
