import { withPage } from '../../changes';
import type { PhotoRecord } from '../../photo-record';
import { hasCover } from '../../product-rules';
import type { Project } from '../../project';
import { addWithAutoLayout } from '../add-photos';
import type { Moving, SideOf } from '../move-photos';
import { contentOf } from '../page-side';
import { sidesOf } from '../sides';

/**
 * Further photos among the pages that there are: each goes where the fewest lie, from the open page on. The cover is the
 * customer's own choice and takes none.
 */
export function addAmongPages(
  project: Project,
  photos: readonly PhotoRecord[],
  moving: Moving,
  openId?: string,
): Project {
  const { product } = moving;
  const inner = project.pages.slice(hasCover(product.preview) && project.pages.length > 1 ? 1 : 0);
  const open = Math.max(
    0,
    inner.findIndex(({ id }) => id === openId),
  );
  const sides = [...inner.slice(open), ...inner.slice(0, open)].flatMap((page) =>
    sidesOf(project, page, product).map((side) => ({
      to: { pageId: page.id, side } satisfies SideOf,
      count: contentOf({ page, side, product }).photos.length,
      added: [] as PhotoRecord[],
    })),
  );
  for (const photo of photos) {
    const fewest = Math.min(...sides.map(({ count }) => count));
    const place = sides.find(({ count }) => count === fewest);
    place?.added.push(photo);
    if (place) place.count++;
  }
  return sides
    .filter(({ added }) => added.length)
    .reduce(
      (next, { to, added }) =>
        withPage(next, to.pageId, (page) =>
          addWithAutoLayout({ project: next, product, page, side: to.side }, added, moving),
        ),
      project,
    );
}
