import { isAdventCalendar } from '../advent';
import { withObject, withPage } from '../changes';
import type { ProductInfo } from '../context';
import { emptyHolder } from '../placement/placement';
import { traitsOf } from '../product-traits';
import type { Page, Photo, Project } from '../project';
import { newHolder } from '../templates';
import { carryCaption } from '../texts/captions';
import { captionOf } from '../texts/text-roles';
import { addWithAutoLayout, type Automatic, layOutSide } from './add-photos';
import { contentOf, type Place } from './page-side';
import { isOnSide, type PageSide, sidesOf } from './sides';

/** Takes photos off a side or moves them to another one. Both sides are laid out for what they show then. */

export interface Moving extends Automatic {
  readonly product: ProductInfo;
}

/** A side of a page, given by the page's id. A single page has only a left side. */
export interface SideOf {
  readonly pageId: string;
  readonly side: PageSide;
}

/** Why a side refuses a photo: its design is finished, it is glued to the cover, or it shows the photo already. */
export type Refused =
  'design_page_locked' | 'front_print_sheet_msg' | 'back_print_sheet_msg' | 'image_already_on_page_msg';

export function whyRefused(project: Project, product: ProductInfo, to: SideOf, image: string): Refused | undefined {
  const page = project.pages.find(({ id }) => id === to.pageId);
  if (!page) return undefined;
  if (page.takesNoPhotos) return 'design_page_locked';
  if (!traitsOf(product.preview).printsInsides && !sidesOf(project, page, product).includes(to.side))
    return to.side === 'left' ? 'front_print_sheet_msg' : 'back_print_sheet_msg';
  const { photos } = contentOf({ page, side: to.side, product });
  return photos.some(({ currentImageName }) => currentImageName === image) ? 'image_already_on_page_msg' : undefined;
}

/** Removes a photo from one side. The photo stays in the project and on all other sides. */
export function takeOff(project: Project, photoId: string, moving: Moving): Project {
  const place = placeOf(project, photoId, moving.product);
  if (!place) return project;
  const { page, photo } = place;
  // In an advent calendar, the photos behind the other doors keep their places.
  const isFixed = isAdventCalendar(moving.product);
  const leavesHolder = isFixed || contentOf(place).photos.length === 1;
  const caption = captionOf(page, photo);
  const objects = page.objects.flatMap((object) =>
    object === caption || (object === photo && !leavesHolder) ? [] : object === photo ? emptyHolder(photo) : object,
  );
  const without = withPage(project, page.id, () => ({ ...page, objects }));
  if (isFixed) return without;
  return laidOut(without, { pageId: page.id, side: place.side }, moving, (there) => layOutSide(there, moving));
}

/** Moves a photo with its border, mask, filters and caption to another side. Call `whyRefused` first. */
export function movePhoto(project: Project, photoId: string, to: SideOf, moving: Moving): Project {
  const from = placeOf(project, photoId, moving.product);
  if (!from || (from.page.id === to.pageId && from.side === to.side)) return project;
  const { page, photo } = from;
  const caption = captionOf(page, photo);
  // The empty holder that stays behind needs an id and a name of its own, because the photo takes the old ones along.
  const { elementId, name } = newHolder(photo);
  const without = withObject<Photo>(takeOff(project, photoId, moving), photoId, (holder) => ({
    ...holder,
    elementId,
    name,
  }));
  return laidOut(without, to, moving, (there) => {
    const added = addWithAutoLayout(there, [photo], moving);
    const moved = added.objects.find((object): object is Photo => object.elementId === photoId);
    if (!caption || !moved) return added;
    return { ...added, objects: [...added.objects, carryCaption(caption, photo, moved, from)] };
  });
}

const laidOut = (project: Project, to: SideOf, { product }: Moving, layOut: (place: Place) => Page): Project =>
  withPage(project, to.pageId, (page) => layOut({ project, product, page, side: to.side }));

function placeOf(project: Project, photoId: string, product: ProductInfo): (Place & { photo: Photo }) | undefined {
  for (const page of project.pages) {
    const photo = page.objects.find(({ elementId }) => elementId === photoId);
    if (photo?.elementType !== 'image' || !photo.currentImageName) continue;
    return { project, product, page, photo, side: isOnSide(photo, page, 'left', product) ? 'left' : 'right' };
  }
  return undefined;
}
