import { withPage } from '../../../changes';
import type { PhotoRecord } from '../../../photo-record';
import type { Project } from '../../../project';
import { isHeading } from '../../../texts/text-roles';
import { addWithAutoLayout } from '../../add-photos';
import type { Moving, SideOf } from '../../move-photos';
import { contentOf, isFinished } from '../../page-side';
import { hasPhotoAcross, sidesOf } from '../../sides';
import { timeOf } from '../choosing/photo-worth';
import { mostPhotos } from '../planning/page-suggestion';

/**
 * Puts photos back that had been left out, each on a side with room whose photos were taken at nearly the same time.
 * The cover gets no photos. Photos for which no side has room stay out.
 */
export function withPhotosBack(
  project: Project,
  back: readonly PhotoRecord[],
  moving: Moving,
  photoOf: (image: string) => PhotoRecord | undefined,
): Project {
  return back.reduce((next, photo) => {
    const to = nearestSide(next, photo, moving, photoOf);
    if (!to) return next;
    return withPage(next, to.pageId, (page) =>
      addWithAutoLayout({ project: next, product: moving.product, page, side: to.side }, [photo], moving),
    );
  }, project);
}

function nearestSide(
  project: Project,
  photo: PhotoRecord,
  { product }: Moving,
  photoOf: (image: string) => PhotoRecord | undefined,
): SideOf | undefined {
  const most = mostPhotos(product);
  let [best, least]: [SideOf | undefined, number] = [undefined, Infinity];
  for (const page of project.pages) {
    if (page.kind === 'cover') continue;
    const isLast = page === project.pages.at(-1);
    for (const side of sidesOf(project, page, product)) {
      const { photos } = contentOf({ page, side, product });
      if (photos.length >= most || isFinished({ project, page, side, product })) continue;
      const there = photos.flatMap(({ currentImageName }) => photoOf(currentImageName!) ?? []);
      const near = Math.min(...there.map((each) => Math.abs(timeOf(each) - timeOf(photo))), FAR);
      const isElsewhere = page.objects.some(isHeading) && !there.some((each) => dayOf(each) === dayOf(photo));
      const away = hasPhotoAcross(page) ? FARTHEST : isLast ? FAR : near + (isElsewhere ? OTHER_DAY : 0);
      if (away < least) [best, least] = [{ pageId: page.id, side }, away];
    }
  }
  return best;
}

const dayOf = ({ imageDate }: PhotoRecord): string => imageDate.slice(0, 10);

/**
 * Added to the distance, in milliseconds, of pages whose heading speaks of other days than the photo's. It is longer
 * than any time between two photos.
 */
const OTHER_DAY = 1e15;
/** Distance of empty sides and of the last page, which may bear the maker's mark. They are used last. */
const FAR = Number.MAX_VALUE / 2;
/** The distance of a spread with a photo across the fold, because that photo would have to make room. */
const FARTHEST = Number.MAX_VALUE;
