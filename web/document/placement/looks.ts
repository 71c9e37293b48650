import type { Box, Photo, Project, Size } from '../project';
import { withoutVariant } from './shape-variants';

/** The decorations that a photo can have. Each of them replaces the others. */
export type PhotoLook = 'border' | 'mask' | 'frame';

/** Width in points. */
export interface Border {
  readonly stroke: string;
  readonly borderWidth: number;
}

/** A picture over the photo, and the mask for its shape. The file names lack the letter for the shape. */
export interface Frame {
  readonly maskFile: string;
  readonly overlayFile: string;
  /** Letters of the shapes for which there are files. All shapes if missing. */
  readonly orientations?: string;
}

/** The widest border on offer, and the width of a new border. */
export const WIDEST_BORDER = 20;
export const FIRST_BORDER = 3;

export function photoLookOf({ frameOverlayImage, maskImage, stroke, borderWidth }: Photo): PhotoLook | undefined {
  if (frameOverlayImage) return 'frame';
  if (maskImage) return 'mask';
  return stroke && borderWidth ? 'border' : undefined;
}

/** Whether a photo has another shape than its holder. */
export const isShaped = (photo: Photo): boolean => ['mask', 'frame'].includes(photoLookOf(photo) ?? '');

const bare = {
  isDressedByDesign: undefined,
  stroke: undefined,
  borderWidth: undefined,
  hiddenBorder: undefined,
  roundCorners: undefined,
  maskImage: undefined,
  frameOverlayImage: undefined,
  frameOrientations: undefined,
};

export const withoutLook = (photo: Photo): Photo => (photoLookOf(photo) ? { ...photo, ...bare } : photo);

/** Removes a border or mask that came with a design. A look that the customer chose stays. */
export const withoutDesignLook = (photo: Photo): Photo => (photo.isDressedByDesign ? withoutLook(photo) : photo);

/**
 * Adds a border to a photo, or changes the colour or width of its border. A width alone doesn't add a border, and an
 * empty holder gets none.
 */
export function withBorder(photo: Photo, change: Partial<Border>): Photo {
  const stroke = change.stroke ?? photo.stroke;
  if (!photo.currentImageName || !stroke) return photo;
  const borderWidth = Math.min(Math.max(change.borderWidth ?? (photo.borderWidth || FIRST_BORDER), 0), WIDEST_BORDER);
  return { ...photo, ...bare, roundCorners: photo.roundCorners, stroke, borderWidth };
}

/** Whether a photo reaches an edge of its page, where a part of its border would be cut off. */
export const isCut = ({ left, top, width, height }: Box, page: Size): boolean =>
  left <= 0 || top <= 0 || left + width >= page.width || top + height >= page.height;

/** Cuts a photo to a shape. `file` may be any variant of the mask. */
export const withMask = (photo: Photo, file: string): Photo => ({ ...photo, ...bare, maskImage: withoutVariant(file) });

export const withFrame = (photo: Photo, { maskFile, overlayFile, orientations }: Frame): Photo => ({
  ...photo,
  ...bare,
  maskImage: withoutVariant(maskFile),
  frameOverlayImage: withoutVariant(overlayFile),
  frameOrientations: orientations || undefined,
});

/** The masks and frames on the project's photos, each file once. Masks that belong to a frame aren't included. */
export function looksInUse({ pages }: Pick<Project, 'pages'>): Record<'masks' | 'frames', readonly string[]> {
  const photos = pages.flatMap(({ objects }) => objects.filter((object) => object.elementType === 'image'));
  const files = (look: PhotoLook, file: (photo: Photo) => string | undefined) => [
    ...new Set(photos.flatMap((photo) => (photoLookOf(photo) === look && file(photo)) || [])),
  ];
  return {
    masks: files('mask', ({ maskImage }) => maskImage && withoutVariant(maskImage)),
    frames: files('frame', ({ frameOverlayImage }) => frameOverlayImage),
  };
}
