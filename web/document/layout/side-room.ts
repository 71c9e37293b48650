import { photosOfAdventPage } from '../advent';
import { contentOf, type Place } from './page-side';

/** Maximum number of photos on one side of a cover. */
export const MOST_ON_COVER = 3;

/** How many photos a side may have. An advent calendar has one on its front, and one behind each door. */
export function mostOnSide({ project, page, product }: Omit<Place, 'side'>): number {
  if (page.takesNoPhotos) return 0;
  const index = project.pages.findIndex(({ id }) => id === page.id);
  const most = photosOfAdventPage(product, index) || product.maxPhotoCount || Infinity;
  return Math.min(most, page.kind === 'cover' ? MOST_ON_COVER : Infinity);
}

/** How many more photos a side takes. */
export const roomOn = (place: Place): number => Math.max(0, mostOnSide(place) - contentOf(place).photos.length);
