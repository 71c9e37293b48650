import { withPage } from '#web/document/changes';
import { addWithAutoLayout, holdersOfDesign, layOutSide } from '#web/document/layout/add-photos';
import { MOST_CUT } from '#web/document/layout/automatic/planning/layout-shapes';
import { lossOf } from '#web/document/layout/automatic/planning/side-ways';
import type { Moving } from '#web/document/layout/move-photos';
import { contentOf } from '#web/document/layout/page-side';
import { type PageSide, sideFor } from '#web/document/layout/sides';
import { type PhotoRecord, photoSize } from '#web/document/photo-record';
import { fillHolder, fitSize } from '#web/document/placement/placement';
import type { PageObject, Project } from '#web/document/project';

/**
 * Makes a photo the only one on the front or back cover. The photo takes over the holder of the current one, unless it
 * would be cropped too much there: then the side gets a new layout.
 */
export function withCoverPhoto(project: Project, photo: PhotoRecord, side: PageSide, moving: Moving): Project {
  const cover = project.pages.find(({ kind }) => kind === 'cover');
  if (!cover) return project;
  const { product } = moving;
  const place = { project, product, page: cover, side: sideFor(project, cover, product, side) };
  const { photos } = contentOf(place);
  const [holder, ...others] = photos;
  const isCut = !!holder && lossOf(photoSize(photo), holder) > MOST_CUT && !holdersOfDesign(place).length;
  return withPage(project, cover.id, (page) => {
    const without = (gone: readonly PageObject[]) => page.objects.filter((object) => !gone.includes(object));
    if (!holder || isCut) {
      // The new photo keeps its own shape, and takes over the border, mask or frame of the old one.
      const added = holder ? fillHolder({ ...holder, ...fitSize(photoSize(photo), holder) }, photo) : photo;
      return addWithAutoLayout({ ...place, page: { ...page, objects: without(photos) } }, [added], moving);
    }
    const objects = without(others).map((object) => (object === holder ? fillHolder(holder, photo) : object));
    const alone = { ...page, objects };
    return others.length ? layOutSide({ ...place, page: alone }, moving) : alone;
  });
}
