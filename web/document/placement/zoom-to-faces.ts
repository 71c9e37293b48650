import { withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
import { type Box, isFilled, type Page, type Photo } from '../project';
import { panTo, zoomOf, zoomTo } from './placement';

/** Heads as high as this part of what is seen are large enough. */
const ENOUGH = 0.15;
const WANTED = 0.28;
/** Room beside them, as a part of their width. */
const BESIDE = 1.35;
const MOST = 1.6;
/** Points of the photo on an inch of paper that have to be left. */
const FINEST = 150;

/**
 * The photo closer to the heads in it, which are parts of the upright picture; the same one where they can be seen well, or
 * where it would print badly. `widthPx` is that of the photo as it stands in its holder.
 */
export function zoomToFaces(photo: Photo, faces: readonly Box[], widthPx: number): Photo {
  const { width, height, imageWidth, imageHeight, rotation } = photo;
  if (!faces.length || !imageWidth || !imageHeight) return photo;
  const heads = faces.map((face) => turned(face, rotation));
  const zoomNow = zoomOf(photo);
  const [shownWidth, shownHeight] = [(width * zoomNow) / imageWidth, (height * zoomNow) / imageHeight];
  const span = (start: 'left' | 'top', length: 'width' | 'height') =>
    Math.max(...heads.map((head) => head[start] + head[length])) - Math.min(...heads.map((head) => head[start]));
  const [across, down] = [span('left', 'width'), span('top', 'height')];
  if (down >= ENOUGH * shownHeight) return photo;
  const printed = (shownWidth * widthPx) / (FINEST * (width / 2.54));
  const zoom = Math.min((WANTED * shownHeight) / down, shownWidth / (BESIDE * across), MOST, printed);
  if (!(zoom > zoomNow + 1e-3) || zoom <= 1) return photo;

  return aboutHeads(zoomTo(photo, zoom), heads);
}

/** How many marked heads high somebody is who stands. */
const FIGURE = 6;

/**
 * The photo moved within its holder, where that cuts off a known head or the shoulders below it, or the feet of people whom
 * it has room to show from head to foot.
 */
export function withHeadsInView(photo: Photo, faces: readonly Box[]): Photo {
  const { width, height, imageWidth, imageHeight, cropX = 0, cropY = 0, rotation } = photo;
  if (!imageWidth || !imageHeight) return photo;
  const heads = faces.map((face) => turned(face, rotation));
  const isWhole = (head: Box) =>
    Math.max(head.left - head.width, 0) * imageWidth >= cropX &&
    head.top * imageHeight >= cropY &&
    Math.min(head.left + 2 * head.width, 1) * imageWidth <= cropX + width + 1e-6 &&
    (head.top + head.height) * imageHeight <= cropY + height;
  const shown = heads.every(isWhole) ? photo : aboutHeads(photo, heads);
  const above = Math.min(...heads.map((head) => head.top - head.height / 2)) * imageHeight;
  const feet = Math.max(...heads.map((head) => Math.min(head.top + FIGURE * head.height, 1))) * imageHeight;
  const lower = feet - height;
  return lower > (shown.cropY ?? 0) && lower <= above ? panTo(shown, shown.cropX ?? 0, lower) : shown;
}

/**
 * The page with the heads in view of photos that have just come to their places, or got places of another shape. What the
 * customer has moved within its holder stays as it is.
 */
export function withHeadsOnPage(page: Page, former: Page | undefined, context: ProjectContext): Page {
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  const objects = page.objects.map((object) => {
    if (!isFilled(object) || !isCentred(object)) return object;
    const before = known.get(object.elementId) as Photo | undefined;
    const isOld = (['currentImageName', 'width', 'height'] as const).every(
      (field) => before?.[field] === object[field],
    );
    if (isOld) return object;
    const faces = context.photo(object.currentImageName!)?.analysis?.faces;
    return faces ? withHeadsInView(object, faces) : withHeadroom(object);
  });
  return withObjectsOf(page, objects);
}

/** The head is in the upper half of an upright photo: most of what has to go is cut off below. */
function withHeadroom(photo: Photo): Photo {
  const { height, imageWidth = 0, imageHeight = 0 } = photo;
  return imageHeight > imageWidth && imageHeight > height ? { ...photo, cropY: (imageHeight - height) / 4 } : photo;
}

const isCentred = ({ width, height, imageWidth = 0, imageHeight = 0, cropX = 0, cropY = 0 }: Photo): boolean =>
  Math.abs(imageWidth - width - 2 * cropX) < 1e-3 && Math.abs(imageHeight - height - 2 * cropY) < 1e-3;

/** Large heads count most, but none is cut off where there is room for all. */
function aboutHeads(photo: Photo, heads: readonly Box[]): Photo {
  const weights = heads.map((head) => head.width * head.height);
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  const crop = (start: 'left' | 'top', length: 'width' | 'height', whole: number) => {
    const middle = heads.reduce((sum, head, at) => sum + (head[start] + head[length] / 2) * weights[at]!, 0) / total;
    const first = Math.min(...heads.map((head) => head[start])) * whole;
    const last = Math.max(...heads.map((head) => head[start] + head[length])) * whole - photo[length];
    const wanted = middle * whole - photo[length] / 2;
    return last > first ? wanted : Math.min(Math.max(wanted, last), first);
  };
  return panTo(photo, crop('left', 'width', photo.imageWidth!), crop('top', 'height', photo.imageHeight!));
}

/** Where a part of the picture lies once that is turned by quarters. */
function turned(part: Box, rotation = 0): Box {
  const quarters = (((rotation / 90) % 4) + 4) % 4;
  return Array.from({ length: quarters }).reduce<Box>(
    ({ left, top, width, height }) => ({ left: 1 - top - height, top: left, width: height, height: width }),
    part,
  );
}
