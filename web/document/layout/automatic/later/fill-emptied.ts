import type { Project } from '../../../project';
import { type Moving, movePhoto } from '../../move-photos';
import { contentOf } from '../../page-side';
import { sidesOf } from '../../sides';

/**
 * Gives each page that has lost all its photos one from the nearest side with several, so that no page is printed
 * blank. If all other sides have only one photo, the page stays empty.
 */
export function fillEmptied(project: Project, emptied: ReadonlySet<string>, moving: Moving): Project {
  const { product } = moving;
  const places = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .flatMap((page) => sidesOf(project, page, product).map((side) => ({ pageId: page.id, side })));
  return places.reduce((next, to, index) => {
    const contents = places.map(({ pageId, side }) =>
      contentOf({ page: next.pages.find(({ id }) => id === pageId)!, side, product }),
    );
    const { photos, emptyHolders } = contents[index]!;
    if (photos.length || !emptyHolders.some(({ elementId }) => emptied.has(elementId))) return next;
    const away = (place: number) => Math.abs(place - index);
    const [from] = [...places.keys()]
      .filter((place) => contents[place]!.photos.length > 1)
      .toSorted((one, other) => away(one) - away(other));
    if (from === undefined) return next;
    const photo = contents[from]!.photos.at(from < index ? -1 : 0)!;
    return movePhoto(next, photo.elementId, to, { ...moving, isExact: true });
  }, project);
}
