import { withPage } from '#web/document/changes';
import { addWithAutoLayout, layOutAnew } from '#web/document/layout/add-photos';
import type { Moving } from '#web/document/layout/move-photos';
import { contentOf } from '#web/document/layout/page-side';
import type { PageSide } from '#web/document/layout/sides';
import type { PhotoRecord } from '#web/document/photo-record';
import { fillHolder } from '#web/document/placement/placement';
import type { Project } from '#web/document/project';

/** The book with this photo, and no other, on the front or the back of its cover. */
export function withCoverPhoto(project: Project, photo: PhotoRecord, side: PageSide, moving: Moving): Project {
  const cover = project.pages.find(({ kind }) => kind === 'cover');
  if (!cover) return project;
  const { product } = moving;
  const [holder, ...others] = contentOf({ page: cover, side, product }).photos;
  return withPage(project, cover.id, (page) => {
    if (!holder) return addWithAutoLayout({ project, product, page, side }, [photo], moving);
    const objects = page.objects
      .filter((object) => !others.some((other) => other === object))
      .map((object) => (object === holder ? fillHolder(holder, photo) : object));
    const alone = { ...page, objects };
    return others.length ? layOutAnew({ project, product, page: alone, side }, moving) : alone;
  });
}
