import { contentOf, type Place } from './page-side';

/** More photos don't fit on one side of a cover. */
export const MOST_ON_COVER = 3;

/** How many photos a side may have. */
export const mostOnSide = ({ page, product }: Pick<Place, 'page' | 'product'>): number =>
  page.takesNoPhotos
    ? 0
    : Math.min(product.maxPhotoCount || Infinity, page.kind === 'cover' ? MOST_ON_COVER : Infinity);

/** How many more photos a side takes. */
export const roomOn = (place: Place): number => Math.max(0, mostOnSide(place) - contentOf(place).photos.length);
