import { mapObjects, photoOn } from '../changes';
import type { PhotoRecord } from '../photo-record';
import type { Photo, Project } from '../project';

/**
 * Puts photos back in their places when the customer chooses their files again because the first upload never reached
 * the shop. Files are recognised by name and shape. Each file replaces only one of several similar photos.
 */
export function relinkPhotos(
  project: Project,
  came: readonly PhotoRecord[],
  isThere: (image: string) => boolean,
): Project {
  const back = new Map<string, string>();
  const left = new Set(came);
  for (const object of project.pages.flatMap(({ objects }) => objects)) {
    const image = photoOn(object);
    if (!image || !('OriginalImageName' in object) || back.has(image) || isThere(image)) continue;
    const photo = [...left].find((each) => each.imageName === object.OriginalImageName && hasShape(each, object));
    if (!photo) continue;
    left.delete(photo);
    back.set(image, photo.Image);
  }
  if (!back.size) return project;
  const known = mapObjects(project, (object) => {
    const image = 'currentImageName' in object && back.get(object.currentImageName ?? '');
    return image ? { ...object, currentImageName: image } : object;
  });
  return { ...known, photos: [...new Set(project.photos.map((image) => back.get(image) ?? image))] };
}

/** Whether a photo has the proportions of one on a page. A photo of unknown size matches any. */
function hasShape(
  { width, height }: PhotoRecord,
  { imageWidth = 0, imageHeight = 0, rotation = 0 }: Pick<Photo, 'imageWidth' | 'imageHeight' | 'rotation'>,
): boolean {
  const [across, down] = rotation % 180 ? [imageHeight, imageWidth] : [imageWidth, imageHeight];
  return !(width && height && across && down) || Math.abs((width * down) / (height * across) - 1) < 0.02;
}
