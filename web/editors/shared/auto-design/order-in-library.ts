import type { Wish } from '#web/document/layout/automatic/choosing/choose';
import { KeptPhotos } from '#web/photos/kept-photos';
import type { ProjectSession } from '../project-session';

/** The order that the customer has given the photos in the library before choosing this project for them. */
export function orderInLibrary({ albumCode, get }: ProjectSession): Pick<Wish, 'order'> {
  const { destination, isArranged, photos } = get(KeptPhotos);
  const isOrdered = destination() === albumCode() && isArranged();
  return isOrdered ? { order: photos().map(({ Image }) => Image) } : {};
}
