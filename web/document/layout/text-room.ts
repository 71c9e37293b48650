import { mapPages, withObjectsOf } from '../changes';
import type { ProductInfo } from '../context';
import { fitHolder, refillHolder, resizeHolder } from '../placement/placement';
import type { Page, PageObject, Photo, Project } from '../project';
import { isSameBox, withRoomRestored } from '../texts/make-room';
import { textsOf } from '../texts/text-roles';
import { type Automatic, layOutSide } from './add-photos';
import type { Layout } from './layout-index';
import { wornLayout } from './mirror-images';
import { contentOf, type Place } from './page-side';
import { type PageSide, sidesOf } from './sides';
import { type Slot, slotsOn } from './slots';

/**
 * Lets photos fill the room of removed texts. Photos that the customer has moved or resized since their layout was
 * chosen stay where they are.
 */
export function withRoomOfTexts(
  project: Project,
  before: Project,
  product: ProductInfo,
  automatic: Automatic,
): Project {
  const photoSlots = (layout: Layout | undefined, page: Page, side: PageSide): readonly Slot[] =>
    layout ? slotsOn(layout, page, side, project, product).filter(({ element }) => element.type === 'image') : [];
  return mapPages(project, (page) => {
    const former = before.pages.find(({ id }) => id === page.id);
    // Photos that made room for a text of this session get exactly their former places back.
    if (!former || page === former || withRoomRestored(page, former) !== page) return page;
    return sidesOf(project, page, product).reduce((next, side) => {
      const layout = wornLayout({ project, page: former, side, product }, automatic.layouts);
      const [from, to] = [photoSlots(layout, former, side), photoSlots(layout, next, side)];
      const { photos, emptyHolders } = contentOf({ page: next, side, product });
      const places = new Map<PageObject, Slot | undefined>(
        [...photos, ...emptyHolders].map((photo) => [
          photo,
          to[from.findIndex((slot) => isSameBox(refillHolder(photo), slot))],
        ]),
      );
      if ([...places.values()].includes(undefined)) return next;
      // Another text may stand where the customer has put it.
      const [had, has] = [former, next].map((each) => textsOf(each, side, product, 'body').length > 0);
      if (had && !has) {
        const place = { project, page: next, side, product };
        const laidOut = layOutSide(place, automatic);
        return photoArea({ ...place, page: laidOut }) > photoArea(place) ? laidOut : next;
      }
      const objects = next.objects.map((object) => {
        const slot = places.get(object);
        return slot && !isSameBox(refillHolder(object as Photo), slot) ? inSlot(object as Photo, slot) : object;
      });
      return withObjectsOf(next, objects);
    }, page);
  });
}

/** The area that photos cover on a side. */
const photoArea = (place: Place): number =>
  contentOf(place).photos.reduce((sum, { width, height }) => sum + width * height, 0);

function inSlot(photo: Photo, { left, top, width, height }: Slot): Photo {
  if (photo.isFitImage) return fitHolder(refillHolder({ ...photo, isFitImage: false, left, top, width, height }));
  return { ...resizeHolder(photo, width, height), left, top };
}
