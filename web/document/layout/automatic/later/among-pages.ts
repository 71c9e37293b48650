import { isOfMonth } from '../../../calendar/follow-months';
import { withPage } from '../../../changes';
import { monthsBetween, pageMonths } from '../../../months';
import type { PhotoRecord } from '../../../photo-record';
import { hasCover } from '../../../product-rules';
import { productKind } from '../../../product-traits';
import type { Project } from '../../../project';
import { addWithAutoLayout } from '../../add-photos';
import type { Moving, SideOf } from '../../move-photos';
import { contentOf, isFinished } from '../../page-side';
import { mostOnSide } from '../../side-room';
import { hasPhotoAcross, sidesOf } from '../../sides';

/**
 * Adds photos to the existing pages, mostly to the emptiest ones, in order and beginning with the open page, so that
 * related photos stay together. In a calendar with photos chosen by month, each photo goes to its month or a month
 * nearby. The cover stays as the customer chose it, but an empty front of a calendar is a page like the others. The
 * front of a card only gets further photos if no other page has room. If there isn't enough room at all, the last photos
 * are left out. Finished pages get no others.
 */
export function addAmongPages(
  project: Project,
  photos: readonly PhotoRecord[],
  moving: Moving,
  openId?: string,
): Project {
  const { product } = moving;
  const [cover] = project.pages;
  const isEmptyFront =
    productKind(product.preview) === 'CALENDAR' &&
    !!cover &&
    !contentOf({ page: cover, side: 'left', product }).photos.length &&
    !isFinished({ project, page: cover, side: 'left', product });
  const inner = project.pages
    .slice(hasCover(product.preview) && project.pages.length > 1 && !isEmptyFront ? 1 : 0)
    .filter(({ takesNoPhotos }) => !takesNoPhotos);
  const open = Math.max(
    0,
    inner.findIndex(({ id }) => id === openId),
  );
  const frontOfCard = productKind(product.preview) === 'INPAGE' && inner.length > 1 ? cover : undefined;
  const months = pageMonths(project);
  const sides = [...inner.slice(open), ...inner.slice(0, open)].flatMap((page) =>
    sidesOf(project, page, product).map((side) => ({
      to: { pageId: page.id, side } satisfies SideOf,
      count: contentOf({ page, side, product }).photos.length,
      most: isFinished({ project, page, side, product }) ? 0 : mostOnSide({ project, page, product }),
      isSpared: hasPhotoAcross(page) || (page === frontOfCard && contentOf({ page, side, product }).photos.length > 0),
      month: isOfMonth(page) ? months[project.pages.indexOf(page)]![0]?.month : undefined,
      own: [] as PhotoRecord[],
      share: 0,
    })),
  );
  const further = photos.filter((photo) => !assignToMonth(photo, sides, true));
  const others = further.filter((photo) => !assignToMonth(photo, sides));
  for (const _photo of others) {
    const roomy = sides.filter(({ count, most }) => count < most);
    if (!roomy.length) break;
    // A photo across the fold would have to move, and the front of a card would lose its look.
    const usual = roomy.filter(({ isSpared }) => !isSpared);
    const free = usual.length ? usual : roomy;
    const fewest = free.reduce((least, side) => (side.count < least.count ? side : least));
    fewest.share++;
    fewest.count++;
  }
  let next = 0;
  return sides.reduce((filled, { to, own, share }) => {
    const added = [...own, ...others.slice(next, (next += share))];
    if (!added.length) return filled;
    return withPage(filled, to.pageId, (former) => {
      const monthPhotos = former.monthPhotos?.concat(added.map(({ Image }) => Image));
      const page = { ...former, monthPhotos };
      return addWithAutoLayout({ project: filled, product, page, side: to.side }, added, moving);
    });
  }, project);
}

interface Side {
  readonly month?: number;
  readonly most: number;
  readonly own: PhotoRecord[];
  count: number;
}

/**
 * Adds a photo to the nearest empty month, or to the nearest one with room if none is empty. With `isOwn`, only to its
 * own month while that is empty. Returns false if there is none, or if the photo has no date.
 */
function assignToMonth(photo: PhotoRecord, sides: readonly Side[], isOwn = false): boolean {
  const taken = Number(photo.imageDate.slice(5, 7)) - 1;
  const away = ({ month = Infinity }: Side) => monthsBetween(month, taken);
  const free = sides.filter(({ month, count, most }) => month !== undefined && count < most);
  const empty = free.filter((side) => !side.count && (!isOwn || !away(side)));
  const nearest = (empty.length || isOwn ? empty : free).toSorted((one, other) => away(one) - away(other))[0];
  if (!nearest || !photo.imageDate) return false;
  nearest.count++;
  nearest.own.push(photo);
  return true;
}
