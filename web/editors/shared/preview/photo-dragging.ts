import { withObject } from '#web/document/changes';
import { pannedBy } from '#web/document/placement/placement';
import { isContentLocked, type Photo } from '#web/document/project';
import type { PhotoDragging } from '#web/previews/flip/pan-photos';
import { photoAt } from '../photos/placing';
import type { ProjectSession } from '../project-session';

/** How much of a photo has to be cropped, in centimetres, so that dragging it makes sense. */
const LEAST = 0.05;

/** Lets the customer drag photos within their holders in the finished book, if this is also possible on the page. */
export function photoDragging({ editor, product }: ProjectSession): PhotoDragging | undefined {
  if (editor.policy.photoPan !== 'inside' || product().settings['PH_pan'] === false) return undefined;
  return {
    photoAt(page, place) {
      const photo = photoAt(page, place);
      if (!photo?.currentImageName || isContentLocked(photo)) return undefined;
      const { width, height, imageWidth = 0, imageHeight = 0 } = photo;
      return imageWidth > width + LEAST || imageHeight > height + LEAST ? photo.elementId : undefined;
    },
    move: (id, way, gesture) =>
      editor.change(
        'photomove',
        (project) => withObject<Photo>(project, id, (photo) => pannedBy(photo, way, photo)),
        gesture,
      ),
  };
}
