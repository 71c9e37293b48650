import { withTimeout } from '#web/core/with-timeout';
import type { ProjectContext } from '#web/document/context';
import { canBeSeen, isLost } from '#web/document/photo-record';
import { fittingVariant } from '#web/document/placement/shape-variants';
import type { FilterRecord } from '#web/document/project';
import type { PictureSource } from '#web/photos/pictures/addresses';
import type { Drawable } from '#web/photos/pictures/drawable';
import type { Pictures } from '#web/photos/pictures/pictures';
import type { Pictured, PictureBox } from './picture-box';

/** Returns where the picture of a holder comes from, or why there is none. */
export function sourceOf(record: Pictured, context: ProjectContext): PictureSource | 'missing' | 'coming' | undefined {
  const { currentImageName: name, imageAlbumCode, owner, elementType } = record;
  if (!name) return undefined;
  if (owner === 'admin' || elementType === 'clipart' || (elementType === 'overlay' && owner !== 'user')) {
    return { kind: elementType === 'background' ? 'background' : 'ornament', name };
  }
  const photo = context.photo(name);
  // Backgrounds that customers have uploaded aren't among the project's photos.
  if (!photo && elementType === 'image') return 'missing';
  if (photo && !canBeSeen(photo)) return isLost(photo) ? 'missing' : 'coming';
  return { kind: 'photo', name, albumCode: imageAlbumCode || photo?.albumCode, localUrl: photo?.localUrl };
}

/** A picture that takes longer counts as failed, but still appears when it arrives. */
const PATIENCE_MS = 8000;

/**
 * Loads the picture, mask and frame of a holder in the size in which they are shown. Returns the names of pictures that
 * couldn't be loaded, or undefined if there was nothing to load. Calls `arrived` when a late picture has changed the
 * holder.
 */
export function loadPictures(
  box: PictureBox,
  pictures: Pictures,
  context: ProjectContext,
  pixelsPerCm: number,
  arrived?: () => void,
): Promise<string[]> | undefined {
  const { record } = box;
  const source = sourceOf(record, context);
  box.lack = typeof source === 'string' ? source : undefined;
  const longer = Math.max(record.imageWidth ?? record.width, record.imageHeight ?? record.height) * pixelsPerCm;
  const ornament = (name?: string): PictureSource | undefined => (name ? { kind: 'ornament', name } : undefined);
  const { maskImage, frameOverlayImage, frameOrientations } = record.elementType === 'image' ? record : {};
  const shape = (file?: string) => ornament(file && fittingVariant(file, record, frameOrientations));
  const own = Math.max(record.width, record.height) * pixelsPerCm;
  const parts = [
    load('picture', typeof source === 'string' ? undefined : source, longer, record.filters),
    load('mask', shape(maskImage), own),
    load('frame', shape(frameOverlayImage), own),
  ].filter((part) => part !== undefined);
  const missing = source === 'missing' ? [record.currentImageName!] : [];
  if (!parts.length) return missing.length ? Promise.resolve(missing) : undefined;
  return Promise.all(parts).then((failed) => [...missing, ...failed.flat()]);

  function load(
    part: 'picture' | 'mask' | 'frame',
    from: PictureSource | undefined,
    pixels: number,
    filters?: readonly FilterRecord[],
  ): Promise<string[]> | undefined {
    if (!from) {
      if (box[part]) box.set('dirty', true);
      box[part] = box.shows[part] = undefined;
      return undefined;
    }
    const address = pictures.address(from, pixels);
    const wanted = { name: from.name, address, filters };
    const shown = box.shows[part];
    if (shown?.address === address && shown.filters === filters && box[part]) return undefined;
    // The holder has another photo now, so the old one must not stay if the new one can't be loaded.
    if (shown?.name !== from.name) box[part] = undefined;
    box.shows[part] = wanted;
    const show = (picture: Drawable) => {
      // The holder may need another picture by now.
      if (box.shows[part] !== wanted) return;
      box[part] = picture;
      if (part === 'picture') box.lack = undefined;
      box.set('dirty', true);
    };
    const ready = pictures.peek(address, filters);
    if (ready) {
      show(ready);
      return undefined;
    }
    const fail = () => {
      if (part === 'picture' && box.shows[part] === wanted && !box.picture) box.lack = 'failed';
      return [from.name];
    };
    const request = pictures.load(address, filters).then(show);
    const arrival = request.then(() => true);
    return withTimeout(PATIENCE_MS, arrival).then((isThere) => {
      if (isThere) return [];
      request.then(arrived, () => undefined);
      return fail();
    }, fail);
  }
}
