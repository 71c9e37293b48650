import { mapPages } from '../changes';
import type { ProductInfo } from '../context';
import { isOnSide, type PageSide, sidesOf } from '../layout/sides';
import { newId } from '../new-id';
import type { Page, PageObject, Project } from '../project';
import { isSticker } from '../templates';
import { halfOfGround } from './grounds';
import { blankTheme } from './theme-list';

/** Whether an object is a decoration that came with a design. */
export const isOrnament = (object: PageObject): boolean =>
  object.owner !== 'user' && ['background', 'overlay', 'clipart'].includes(object.elementType) && !isSticker(object);

/** Whether the customer has chosen a theme or a pack. */
export const hasDesign = ({ design: { themeId = blankTheme, packCode } = {} }: Pick<Project, 'design'>): boolean =>
  themeId !== blankTheme || !!packCode;

/**
 * Decorates new pages of a project with a theme or pack like the others of their kind, in turn. This includes the half
 * of a book's first or last spread that was glued to the cover and is printed now.
 */
export function decorateNewPages(project: Project, before: Project, product: ProductInfo): Project {
  const former = new Map(before.pages.map((page) => [page.id, page]));
  const isDesigned = hasDesign(before);
  const isDressed = ({ idPageId, objects }: Page) => (isDesigned || !!idPageId) && objects.some(isOrnament);
  const samples = before.pages.filter(
    (page) => isDressed(page) && (page.kind !== 'spread' || sidesOf(before, page, product).length > 1),
  );
  let next = 0;
  return mapPages(project, (page) => {
    const known = former.get(page.id);
    if (known && !isDressed(known)) return page;
    const dressed = known ? sidesOf(before, known, product) : [];
    const bare = sidesOf(project, page, product).filter((side) => !dressed.includes(side));
    const alike = bare.length ? samples.filter(({ kind }) => kind === page.kind) : [];
    const sample = alike[next % alike.length];
    if (!sample) return page;
    next++;
    const ornaments = sample.objects
      .filter(isOrnament)
      .flatMap((object) =>
        bare.length > 1 || page.kind !== 'spread' ? object : (onHalf(object, sample, bare[0]!, product) ?? []),
      )
      .map((object) => ({ ...object, elementId: newId() }));
    const objects = [...ornaments, ...page.objects];
    return { ...page, idPageId: page.idPageId ?? sample.idPageId, objects };
  });
}

/** The part of an ornament that lies on one half of its spread. */
export function onHalf(object: PageObject, page: Page, side: PageSide, product: ProductInfo): PageObject | undefined {
  if ('isSpread' in object && object.isSpread) return halfOfGround(object, page, side);
  return isOnSide(object, page, side, product) ? object : undefined;
}
