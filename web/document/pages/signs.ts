import { withObjectsOf } from '../changes';
import type { ProductInfo } from '../context';
import { resizeHolder } from '../placement/placement';
import { overlapOf } from '../placement/push-neighbours';
import { type Box, isLocked, type Page, type Photo, type Project, type Text } from '../project';
import { wordsIn } from '../texts/make-room';
import { type Fixture, fixtures } from './fixtures';

/** File names of the maker's logos that are printed on pages of the project. */
export const signPictures = (project: Project, product: ProductInfo): ReadonlySet<string> =>
  new Set(project.pages.flatMap((page) => logosOn(page, project, product).map(({ picture }) => picture!.file)));

const logosOn = (page: Page, project: Project, product: ProductInfo): readonly Fixture[] =>
  fixtures(page, project, product).over.filter(({ picture }) => picture?.folder === 'logos');

/** The places on a page where the maker's logo is printed over everything else. */
export function signsOn(page: Page, project: Project, product: ProductInfo): readonly Box[] {
  const { signs } = product;
  if (!signs) return [];
  return logosOn(page, project, product).flatMap(({ left, top, width, height, picture }) => {
    const part = signs[picture!.file];
    if (!part) return [];
    return {
      left: left + part.left * width,
      top: top + part.top * height,
      width: part.width * width,
      height: part.height * height,
    };
  });
}

/** Moves a box at the foot of a page above the maker's logo if they would overlap. */
export function aboveSigns(box: Box, page: Page, project: Project, product: ProductInfo): Box {
  const signs = signsOn(page, project, product).filter((sign) => overlapOf(sign, box));
  return signs.length ? { ...box, top: Math.min(...signs.map(({ top }) => top)) - box.height } : box;
}

/**
 * Lets new and moved photos end beside the maker's logo if it would lie half on a photo. Several photos under the logo
 * stay, because there would be a gap between them.
 */
export function withPhotosBesideSigns(
  page: Page,
  former: Page | undefined,
  project: Project,
  product: ProductInfo,
): Page {
  const isOnOnePhoto = (sign: Box) =>
    page.objects.filter((object) => object.elementType === 'image' && overlapOf(object, sign)).length === 1;
  const signs = signsOn(page, project, product).filter(isOnOnePhoto);
  if (!signs.length) return page;
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  const objects = page.objects.map((object) => {
    const was = known.get(object.elementId);
    if (object.elementType !== 'image' || object.angle || isLocked(object)) return object;
    const isInPlace = was && (['left', 'top', 'width', 'height'] as const).every((side) => was[side] === object[side]);
    return isInPlace ? object : signs.reduce(besideSign, object);
  });
  return withObjectsOf(page, objects);
}

/** Parts of a photo that are larger than this aren't cut off for a logo. */
const MOST_CUT = 0.3;

function besideSign(photo: Photo, sign: Box): Photo {
  const overlap = overlapOf(photo, sign);
  const side =
    overlap && (overlap.width < sign.width - HAIR ? 'width' : overlap.height < sign.height - HAIR && 'height');
  if (!side || overlap[side] > MOST_CUT * photo[side]) return photo;
  const rest = { width: photo.width, height: photo.height, [side]: photo[side] - overlap[side] };
  const start = side === 'width' ? 'left' : 'top';
  const smaller = resizeHolder(photo, rest.width, rest.height);
  return photo[start] > sign[start] ? { ...smaller, [start]: photo[start] + overlap[side] } : smaller;
}
const HAIR = 1e-6;

/** Whether the maker's logo is printed over the words of a text. */
export const isUnderSign = (text: Text, signs: readonly Box[]): boolean =>
  signs.length > 0 && !text.angle && signs.some((sign) => overlapOf(sign, wordsIn(text)));
