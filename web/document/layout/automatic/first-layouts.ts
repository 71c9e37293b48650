import { isAdventCalendar, photosOfAdventPage } from '../../advent';
import { mapPages } from '../../changes';
import type { ProjectContext } from '../../context';
import { photoSize } from '../../photo-record';
import { productKind } from '../../product-traits';
import type { Page, Project } from '../../project';
import { changeLayout } from '../change-layout';
import type { LayoutIndex } from '../layout-index';
import { isPortrait, pickRandom, searchLayouts, withTitlePlace } from '../search';
import { getLayoutType, type PageSide, sidesOf } from '../sides';
import { withEmptyPlaces } from './few-pages';

/**
 * Adds empty holders to a new project: one on the front of a book, and one to three on each page. They follow the
 * format of the photos that the project already has. A print gets one holder, and the pages of a card, mug or wall
 * picture get what they are meant for.
 */
export function withFirstLayouts(
  project: Project,
  context: ProjectContext,
  layouts: LayoutIndex,
  random: () => number,
): Project {
  const { product } = context;
  const type = productKind(product.preview);
  if (type === 'INPAGE' && !isAdventCalendar(product)) return withEmptyPlaces(project, product, layouts);
  if (type !== 'BOOK' && type !== 'INPAGE' && type !== 'RETRO') return project;
  const shapes = project.photos.flatMap((image) => {
    const photo = context.photo(image);
    return photo?.width ? [isPortrait(photoSize(photo))] : [];
  });
  const choose = (page: Page, side: PageSide) => {
    const single = page.kind !== 'spread';
    const count =
      photosOfAdventPage(
        product,
        project.pages.findIndex(({ id }) => id === page.id),
      ) ?? (single ? 1 : 1 + Math.floor(random() * 3));
    const next = single ? shapes.slice(0, count) : shapes.splice(0, count);
    while (next.length < count) next.push(random() < 0.3);
    const portrait = next.filter(Boolean).length;
    const found = searchLayouts(layouts, {
      type: getLayoutType(project, page, side, product),
      portrait,
      landscape: count - portrait,
      defaultOnly: true,
      orElse: 'same-count',
    });
    return pickRandom(page.kind === 'cover' ? withTitlePlace(found) : found, random);
  };
  return mapPages(project, (page) => {
    const sides = page.kind === 'cover' ? (['right'] as const) : sidesOf(project, page, product);
    return sides.reduce((laidOut, side) => {
      const layout = choose(page, side);
      return (layout && changeLayout({ project, product, page: laidOut, side }, layout)?.page) ?? laidOut;
    }, page);
  });
}
