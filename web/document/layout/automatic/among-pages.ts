import { withPage } from '../../changes';
import type { PhotoRecord } from '../../photo-record';
import { hasCover } from '../../product-rules';
import type { Project } from '../../project';
import { addWithAutoLayout } from '../add-photos';
import type { Moving, SideOf } from '../move-photos';
import { contentOf } from '../page-side';
import { mostOnSide } from '../side-room';
import { hasPhotoAcross, sidesOf } from '../sides';

/**
 * Further photos among the pages that there are: most go where the fewest lie. They stay in their order, from the open page
 * on, so that what belongs together lies together. The cover is the customer's own choice and takes none. Photos for which
 * no side has room stay out, the last ones first.
 */
export function addAmongPages(
  project: Project,
  photos: readonly PhotoRecord[],
  moving: Moving,
  openId?: string,
): Project {
  const { product } = moving;
  const inner = project.pages
    .slice(hasCover(product.preview) && project.pages.length > 1 ? 1 : 0)
    .filter(({ takesNoPhotos }) => !takesNoPhotos);
  const open = Math.max(
    0,
    inner.findIndex(({ id }) => id === openId),
  );
  const sides = [...inner.slice(open), ...inner.slice(0, open)].flatMap((page) =>
    sidesOf(project, page, product).map((side) => ({
      to: { pageId: page.id, side } satisfies SideOf,
      count: contentOf({ page, side, product }).photos.length,
      most: mostOnSide({ project, page, product }),
      isUnderOne: hasPhotoAcross(page),
      share: 0,
    })),
  );
  for (const _photo of photos) {
    const roomy = sides.filter(({ count, most }) => count < most);
    if (!roomy.length) break;
    // A photo across the fold stays there as long as others have room.
    const apart = roomy.filter(({ isUnderOne }) => !isUnderOne);
    const free = apart.length ? apart : roomy;
    const fewest = free.reduce((least, side) => (side.count < least.count ? side : least));
    fewest.share++;
    fewest.count++;
  }
  let next = 0;
  return sides.reduce((filled, { to, share }) => {
    const added = photos.slice(next, (next += share));
    if (!added.length) return filled;
    return withPage(filled, to.pageId, (page) =>
      addWithAutoLayout({ project: filled, product, page, side: to.side }, added, moving),
    );
  }, project);
}
