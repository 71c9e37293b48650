import { isOfMonth } from '../../../calendar/follow-months';
import { withPage } from '../../../changes';
import { monthsBetween, pageMonths } from '../../../months';
import type { PhotoRecord } from '../../../photo-record';
import { hasCover } from '../../../product-rules';
import type { Project } from '../../../project';
import { addWithAutoLayout } from '../../add-photos';
import type { Moving, SideOf } from '../../move-photos';
import { contentOf } from '../../page-side';
import { mostOnSide } from '../../side-room';
import { hasPhotoAcross, sidesOf } from '../../sides';

/**
 * Further photos among the pages that there are: most go where the fewest lie. They stay in their order, from the open page
 * on, so that what belongs together lies together. In a calendar whose months have photos of their own each goes to its month,
 * or near to it. The cover is the customer's own choice and takes none. Photos for which no side has room stay out, the last
 * ones first.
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
  const months = pageMonths(project);
  const sides = [...inner.slice(open), ...inner.slice(0, open)].flatMap((page) =>
    sidesOf(project, page, product).map((side) => ({
      to: { pageId: page.id, side } satisfies SideOf,
      count: contentOf({ page, side, product }).photos.length,
      most: mostOnSide({ project, page, product }),
      isUnderOne: hasPhotoAcross(page),
      month: isOfMonth(page) ? months[project.pages.indexOf(page)]![0]?.month : undefined,
      own: [] as PhotoRecord[],
      share: 0,
    })),
  );
  const others = photos.filter((photo) => !comesToMonth(photo, sides));
  for (const _photo of others) {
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
  return sides.reduce((filled, { to, own, share }) => {
    const added = [...own, ...others.slice(next, (next += share))];
    if (!added.length) return filled;
    return withPage(filled, to.pageId, (page) =>
      addWithAutoLayout({ project: filled, product, page, side: to.side }, added, moving),
    );
  }, project);
}

interface Side {
  readonly month?: number;
  readonly most: number;
  readonly own: PhotoRecord[];
  count: number;
}

/** Whether the photo has a date, and a month near to it has room. */
function comesToMonth(photo: PhotoRecord, sides: readonly Side[]): boolean {
  const taken = Number(photo.imageDate.slice(5, 7)) - 1;
  const away = ({ month = Infinity }: Side) => monthsBetween(month, taken);
  const free = sides.filter(({ month, count, most }) => month !== undefined && count < most);
  const nearest = free.toSorted((one, other) => away(one) - away(other))[0];
  if (!nearest || !photo.imageDate) return false;
  nearest.count++;
  nearest.own.push(photo);
  return true;
}
