import { withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
import { frontOfPage } from '../product-rules';
import { type Box, isFilled, type Page, type Photo, type Project, type Size } from '../project';
import { panTo, zoomOf, zoomTo } from './placement';
import { overlapOf } from './push-neighbours';

/** Height of heads that are large enough, and height to which others are zoomed, as parts of the visible height. */
const ENOUGH = 0.15;
const WANTED = 0.28;
/** The smallest visible width, as a multiple of the width of all heads together, and the largest zoom. */
const BESIDE = 1.35;
const MOST = 1.6;
/** The lowest resolution to which a photo is zoomed, in pixels per inch. */
const FINEST = 150;

/**
 * Zooms in on the heads in a photo. Returns the same photo if the heads are large enough, or if it would print badly.
 * `faces` are in fractions of the upright picture, and `widthPx` is the width of the photo as rotated in its holder.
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

/** The height of a standing person, as a multiple of the height of the detected head. */
const FIGURE = 6;

/**
 * Moves a photo within its holder if a head or the shoulders below it would be cut off. Also shows people's feet if
 * there is room for them from head to foot. `seen` is the visible part of the holder.
 */
export function withHeadsInView(photo: Photo, faces: readonly Box[], seen: Box = wholeOf(photo)): Photo {
  const { width, height, imageWidth, imageHeight, cropX = 0, cropY = 0, rotation } = photo;
  if (!imageWidth || !imageHeight) return photo;
  const heads = faces.map((face) => turned(face, rotation));
  // What is hidden at each edge can show a part of the photo without heads, as far as there is one.
  const { left, top } = seen;
  const [right, bottom] = [width - left - seen.width, height - top - seen.height];
  const isWhole = (head: Box) =>
    Math.max((head.left - head.width) * imageWidth - left, 0) >= cropX &&
    Math.max(head.top * imageHeight - top, 0) >= cropY &&
    Math.min((head.left + 2 * head.width) * imageWidth + right, imageWidth) <= cropX + width + 1e-6 &&
    Math.min((head.top + head.height) * imageHeight + bottom, imageHeight) <= cropY + height + 1e-6;
  const shown = heads.every(isWhole) ? photo : aboutHeads(photo, heads, seen);
  const above = Math.min(...heads.map((head) => head.top - head.height / 2)) * imageHeight;
  const feet = Math.max(...heads.map((head) => Math.min(head.top + FIGURE * head.height, 1))) * imageHeight;
  const lower = Math.min(feet + bottom, imageHeight) - height;
  return lower > (shown.cropY ?? 0) && lower + top <= above ? panTo(shown, shown.cropX ?? 0, lower) : shown;
}

/**
 * Keeps heads visible in photos that are new in their holder, or whose holder has a new size. Photos that the customer
 * has moved within their holder stay as they are.
 */
export function withHeadsOnPage(
  page: Page,
  former: Page | undefined,
  context: ProjectContext,
  project: Pick<Project, 'cover'>,
): Page {
  const front = frontOfPage(page, project, context.product);
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  const objects = page.objects.map((object) => {
    if (!isFilled(object) || !isCentred(object)) return object;
    const before = known.get(object.elementId) as Photo | undefined;
    const isOld = (['currentImageName', 'width', 'height'] as const).every(
      (field) => before?.[field] === object[field],
    );
    if (isOld) return object;
    const faces = context.photo(object.currentImageName!)?.analysis?.faces;
    const shown = object.angle ? undefined : overlapOf(object, front);
    const seen = shown ? { ...shown, left: shown.left - object.left, top: shown.top - object.top } : wholeOf(object);
    return faces ? withHeadsInView(object, faces, seen) : withHeadroom(object, seen);
  });
  return withObjectsOf(page, objects);
}

/** Without known heads, an upright photo is cut off mostly at the bottom, because heads are in its upper half. */
function withHeadroom(photo: Photo, seen: Box): Photo {
  const { height, imageWidth = 0, imageHeight = 0 } = photo;
  const cropY = Math.max((imageHeight - seen.height) / 4 - seen.top, 0);
  return imageHeight > imageWidth && imageHeight > height ? { ...photo, cropY } : photo;
}

const wholeOf = ({ width, height }: Size): Box => ({ left: 0, top: 0, width, height });

const isCentred = ({ width, height, imageWidth = 0, imageHeight = 0, cropX = 0, cropY = 0 }: Photo): boolean =>
  Math.abs(imageWidth - width - 2 * cropX) < 1e-3 && Math.abs(imageHeight - height - 2 * cropY) < 1e-3;

/** Centres the photo on its heads. Large heads count most, but none is cut off if there is room for all. */
function aboutHeads(photo: Photo, heads: readonly Box[], seen: Box = wholeOf(photo)): Photo {
  const weights = heads.map((head) => head.width * head.height);
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  const crop = (start: 'left' | 'top', length: 'width' | 'height', whole: number) => {
    const middle = heads.reduce((sum, head, at) => sum + (head[start] + head[length] / 2) * weights[at]!, 0) / total;
    const first = Math.min(...heads.map((head) => head[start])) * whole - seen[start];
    const last = Math.max(...heads.map((head) => head[start] + head[length])) * whole - seen[start] - seen[length];
    const wanted = middle * whole - seen[start] - seen[length] / 2;
    return last > first ? wanted : Math.min(Math.max(wanted, last), first);
  };
  return panTo(photo, crop('left', 'width', photo.imageWidth!), crop('top', 'height', photo.imageHeight!));
}

/** The place of a part of the picture after the picture was rotated by quarter turns. */
function turned(part: Box, rotation = 0): Box {
  const quarters = (((rotation / 90) % 4) + 4) % 4;
  return Array.from({ length: quarters }).reduce<Box>(
    ({ left, top, width, height }) => ({ left: 1 - top - height, top: left, width: height, height: width }),
    part,
  );
}
