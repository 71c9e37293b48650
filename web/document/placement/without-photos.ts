import { mapObjects } from '../changes';
import { withoutPrints } from '../prints/prints';
import type { PageObject, Project } from '../project';
import { emptyHolder } from './placement';

/** Removes photos from a project. Holders of a layout become empty, and prints are removed with their photo. */
export function withoutPhotos(project: Project, lost: ReadonlySet<string>): Project {
  const photos = project.photos.filter((image) => !lost.has(image));
  const emptied = mapObjects(
    withoutPrints(project, (image) => lost.has(image)),
    (object): PageObject | undefined => {
      if (!('currentImageName' in object) || !lost.has(object.currentImageName ?? '')) return object;
      return object.elementType === 'image' && object.slot ? emptyHolder(object) : undefined;
    },
  );
  return photos.length === project.photos.length ? emptied : { ...emptied, photos };
}
