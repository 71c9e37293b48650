import { isAdventCalendar } from '../advent';
import { withObject, withPage } from '../changes';
import type { ProductInfo } from '../context';
import { emptyHolder } from '../placement/placement';
import { traitsOf } from '../product-traits';
import type { Page, Photo, Project } from '../project';
import { newHolder } from '../templates';
import { captionOf, underPhoto } from '../texts/text-roles';
import { addWithAutoLayout, type Automatic, layOutAnew } from './add-photos';
import { contentOf, type Place } from './page-side';
import { isOnSide, type PageSide, sidesOf } from './sides';

/** Photos of one side of a page, taken off it or brought to another; both sides are laid out for what they show then. */

export interface Moving extends Automatic {
  readonly product: ProductInfo;
}

/** A side by its page. A single page is all "left". */
export interface SideOf {
  readonly pageId: string;
  readonly side: PageSide;
}

/** Why a side takes no photo: it is glued to the cover, its design is finished, or it shows this photo already. */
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

/** Takes this placement of a photo away. The photo stays in the project, and wherever else it lies. */
export function takeOff(project: Project, photoId: string, moving: Moving): Project {
  const place = placeOf(project, photoId, moving.product);
  if (!place) return project;
  const { page, photo } = place;
  // What lies behind the doors of an advent calendar stays there.
  const isFixed = isAdventCalendar(moving.product);
  const leavesHolder = isFixed || contentOf(place).photos.length === 1;
  const caption = captionOf(page, photo);
  const objects = page.objects.flatMap((object) =>
    object === caption || (object === photo && !leavesHolder) ? [] : object === photo ? emptyHolder(photo) : object,
  );
  const without = withPage(project, page.id, () => ({ ...page, objects }));
  if (isFixed) return without;
  return laidOut(without, { pageId: page.id, side: place.side }, moving, (there) => layOutAnew(there, moving));
}

/** Brings a photo to another side with its border, mask, filters and caption. Ask `whyRefused` before. */
export function movePhoto(project: Project, photoId: string, to: SideOf, moving: Moving): Project {
  const from = placeOf(project, photoId, moving.product);
  if (!from || (from.page.id === to.pageId && from.side === to.side)) return project;
  const { page, photo } = from;
  const caption = captionOf(page, photo);
  // A holder that the photo leaves behind is an object of its own from now on.
  const { elementId, name } = newHolder(photo);
  const without = withObject<Photo>(takeOff(project, photoId, moving), photoId, (holder) => ({
    ...holder,
    elementId,
    name,
  }));
  return laidOut(without, to, moving, (there) => {
    const added = addWithAutoLayout(there, [photo], moving);
    const moved = added.objects.find((object): object is Photo => object.elementId === photoId);
    return caption && moved ? { ...added, objects: [...added.objects, underPhoto(caption, moved)] } : added;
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
