import { mapPages } from '../../changes';
import type { ProjectContext } from '../../context';
import { addPages } from '../../pages/page-changes';
import type { PhotoRecord } from '../../photo-record';
import { getPageCount, movablePages } from '../../product-rules';
import { isFilled, type Project } from '../../project';
import type { Moving } from '../move-photos';
import { worthForWhole } from './choose-cover';
import { inTime, knownAbout } from './choose-photos';
import { layOutSpreads } from './design-book';
import { mostPhotos } from './page-suggestion';
import { planSpreads } from './spreads';
import { withPhotosBack } from './take-back';

/**
 * The book with photos that came after it was designed: they follow one another on spreads of their own before the last one,
 * about as full as the others. It grows only by pages that each get a photo. Fewer photos, and those of a book that is as long
 * already as can be ordered, go beside the ones that were taken at nearly the same time. Those without room stay in the project.
 */
export function withLaterPhotos(
  project: Project,
  context: ProjectContext,
  photos: readonly PhotoRecord[],
  moving: Moving,
): Project {
  const { product } = context;
  const further = furtherPages(project, photos.length, context);
  if (!further) return withPhotosBack(project, photos, moving, (image) => context.photo(image));
  const before = new Set(project.pages.map(({ id }) => id));
  const last = movablePages(project.pages.length, product.preview)[1];
  const long = addPages(project, last + 1, further / 2, context);
  const spreads = long.pages.filter(({ id }) => !before.has(id));
  const { layouts, random } = moving;
  const known = knownAbout(photos);
  const worth = worthForWhole(photos, photos, known, product);
  const sides = spreads.map(() => ({ left: true, right: true }));
  const planning = { layouts, product, most: mostPhotos(product), random, known, worth };
  const plan = planSpreads(inTime(photos), sides, planning);
  const pages = layOutSpreads(long, context, spreads, plan);
  return mapPages(long, ({ id }) => pages.get(id)!);
}

/** How many pages the book gets for so many photos, of those that can be ordered. */
function furtherPages(project: Project, photos: number, { product }: ProjectContext): number {
  const { preview, pageRange } = product;
  const count = getPageCount(project.pages.length, preview);
  const steps = pageRange.length
    ? pageRange.map((each) => each - count)
    : Array.from({ length: photos }, (_, index) => 2 * index + 2);
  const possible = steps.filter((step) => step > 0 && step <= photos);
  const used = project.pages
    .filter(({ kind }) => kind !== 'cover')
    .map(({ objects }) => objects.filter(isFilled).length)
    .filter((there) => there > 0);
  const average = used.reduce((sum, there) => sum + there, 0) / (2 * used.length || 1);
  const wanted = photos / Math.min(Math.max(average, 1), mostPhotos(product));
  return possible.reduce((best, step) => (!best || Math.abs(step - wanted) < Math.abs(best - wanted) ? step : best), 0);
}
