import { withObjects } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import { chooseHolder } from '#web/document/layout/add-photos';
import type { PageSide } from '#web/document/layout/sides';
import { pageNames } from '#web/document/pages/page-names';
import { photoSize, type PhotoRecord } from '#web/document/photo-record';
import { moveInto, turned } from '#web/document/placement/bounds';
import { editsOf, emptyHolder, fillHolder, fitSize } from '#web/document/placement/placement';
import { bleedOf } from '#web/document/product-rules';
import {
  type Box,
  isContentLocked,
  type Page,
  type Photo,
  type Point,
  POINT,
  type Project,
} from '#web/document/project';
import { newHolder } from '#web/document/templates';
import { type PhotoMove, withCaptionsMoved } from '#web/document/texts/captions';

const isEmpty = (photo: Photo) => !photo.currentImageName;
const photosOf = ({ objects }: Page) => objects.filter((object) => object.elementType === 'image');
const middleOf = ({ left, width }: Box) => left + width / 2;

/** The half of a spread on which a point lies. */
export const halfAt = ({ width }: Page, x: number): PageSide => (x < width / 2 ? 'left' : 'right');

/**
 * The empty holder for a photo: one of the same format if possible, starting at the upper left. With `half`, only
 * holders on this side count.
 */
export function getEmptyObject(page: Page, photo: PhotoRecord, editorType: string, half?: PageSide): Photo | undefined {
  const empty = photosOf(page).filter(
    (holder) => isEmpty(holder) && !isContentLocked(holder) && (!half || halfAt(page, middleOf(holder)) === half),
  );
  return chooseHolder(empty, photo, editorType === 'INPAGE' || editorType === 'RETRO');
}

/** The topmost photo or holder under a point of the page. */
export function photoAt(page: Page, point: Point): Photo | undefined {
  return photosOf(page).findLast((photo) => {
    const fromMiddle = { x: point.x - middleOf(photo), y: point.y - photo.top - photo.height / 2 };
    const { x, y } = turned(fromMiddle, -photo.angle);
    return Math.abs(x) <= photo.width / 2 && Math.abs(y) <= photo.height / 2;
  });
}

/** Distance between a photo and a side that is glued to the cover. */
const FROM_FOLD = 10 * POINT;

/** The area for photos: within the trim edges, and only on the printed side of a book's first and last spread. */
export function printedArea(page: Page, project: Project, { product }: Pick<ProjectContext, 'product'>): Box {
  const bleed = bleedOf(page, project, product);
  const { endSheet } = pageNames(project, product)[project.pages.indexOf(page)] ?? {};
  const left = endSheet === 'left' ? page.width / 2 + FROM_FOLD : bleed;
  const right = endSheet === 'right' ? page.width / 2 - FROM_FOLD : page.width - bleed;
  return { left, top: bleed, width: right - left, height: page.height - 2 * bleed };
}

/** The part of an area that lies on one half of a spread, or the whole area if that half isn't printed. */
export function halfOf(area: Box, page: Page, half: PageSide): Box {
  const fold = page.width / 2;
  const left = half === 'right' ? Math.max(area.left, fold) : area.left;
  const right = half === 'left' ? Math.min(area.left + area.width, fold) : area.left + area.width;
  return right > left ? { ...area, left, width: right - left } : area;
}

/** A new photo, as large as a third of the page, with the border of the other photos on its side. */
export function newPhoto(page: Page, photo: PhotoRecord, area: Box, at: (size: Box) => Point): Photo {
  const size = fitSize(photoSize(photo), { width: page.width / 3, height: page.height / 3 });
  const place = at({ ...area, width: area.width - size.width, height: area.height - size.height });
  const holder = newHolder(moveInto({ left: place.x, top: place.y, ...size }, area));
  const half = halfAt(page, middleOf(holder));
  const like = photosOf(page).find((other) => other.borderWidth && halfAt(page, middleOf(other)) === half);
  const { borderWidth, stroke, isDressedByDesign } = like ?? {};
  return fillHolder({ ...holder, ...(like && { borderWidth, stroke, isDressedByDesign }) }, photo);
}

/** A random place within the available room. */
export const anywhere =
  (random: () => number) =>
  ({ left, top, width, height }: Box): Point => ({
    x: left + random() * Math.max(0, width),
    y: top + random() * Math.max(0, height),
  });

/** Exchanges photos among holders. The photos keep their edits and captions. */
export function withPhotosExchanged(
  project: Project,
  moves: readonly PhotoMove[],
  { photo, product }: Pick<ProjectContext, 'photo' | 'product'>,
): Project {
  const taken = new Map(moves.map(([from, to]) => [to.elementId, take(to, from, photo)]));
  const captioned = withCaptionsMoved(project, product, moves);
  return withObjects(captioned, [...taken.keys()], ({ elementId }) => taken.get(elementId));
}

/** Shuffles the photos among their holders. The result always differs from the present order. */
export function mixPhotos(holders: readonly Photo[], random: () => number): readonly PhotoMove[] {
  const mixed = [...holders];
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1));
    [mixed[last], mixed[other]] = [mixed[other]!, mixed[last]!];
  }
  const isSame = mixed.every((from, index) => from === holders[index]);
  return holders.map((holder, index) => [mixed[isSame ? (index + 1) % mixed.length : index]!, holder]);
}

function take(holder: Photo, from: Photo, photoOf: (image: string) => PhotoRecord | undefined): Photo {
  const photo = from.currentImageName ? photoOf(from.currentImageName) : undefined;
  if (!photo) return emptyHolder(holder);
  return {
    ...fillHolder(holder, { ...photo, rotation: (from.rotation ?? 0) as PhotoRecord['rotation'] }),
    ...editsOf(from),
  };
}
