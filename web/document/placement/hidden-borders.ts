import { withObjectsOf } from '../changes';
import type { ProductInfo, StoredForm } from '../context';
import { bleedOf } from '../product-rules';
import { type Box, type Page, type Photo, POINT, type Project, type Size } from '../project';
import { photoLookOf, withoutLook } from './looks';

interface Surroundings {
  readonly project: Pick<Project, 'cover'>;
  readonly product: ProductInfo;
  readonly form?: StoredForm;
}

const fills = ({ left, top, width, height }: Box, page: Size): boolean =>
  left <= 0 && top <= 0 && left + width >= page.width && top + height >= page.height;

/**
 * How much of its border a photo loses at the edges of its page, if it reaches over all of them, in points. Half of a border
 * lies beyond its photo already, but not in the simple form.
 */
function hiddenOn(page: Page, { project, product, form }: Surroundings) {
  const lost = ((form === 'simple' ? 1 : 2) * bleedOf(page, project, product)) / POINT;
  return (photo: Photo): number | undefined =>
    (photoLookOf(photo) === 'border' && fills(photo, page) && lost) || undefined;
}

const mapPhotos = (page: Page, change: (photo: Photo) => Photo): Page =>
  withObjectsOf(
    page,
    page.objects.map((object) => (object.elementType === 'image' ? change(object) : object)),
  );

/** Borders that are seen as wide as they were chosen, wherever their photos have come to. */
export function withHiddenBorders(page: Page, surroundings: Surroundings): Page {
  const hiddenOf = hiddenOn(page, surroundings);
  return mapPhotos(page, (photo) => {
    const hiddenBorder = hiddenOf(photo);
    return hiddenBorder === photo.hiddenBorder ? photo : { ...photo, hiddenBorder };
  });
}

/** Stored borders are as wide as they are printed. One of which nothing is seen goes. */
export function readHiddenBorders(page: Page, surroundings: Surroundings): Page {
  const hiddenOf = hiddenOn(page, surroundings);
  return mapPhotos(page, (photo) => {
    const hiddenBorder = hiddenOf(photo);
    if (!hiddenBorder) return photo;
    const borderWidth = Number((photo.borderWidth! - hiddenBorder).toFixed(2));
    return borderWidth > 0 ? { ...photo, borderWidth, hiddenBorder } : withoutLook(photo);
  });
}
