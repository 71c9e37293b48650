import type { Box, Photo, Project, Size } from '../project';
import { withoutVariant } from './shape-variants';

/** What a photo can wear. Each takes the place of the others. */
export type PhotoLook = 'border' | 'mask' | 'frame';

/** Width in points. */
export interface Border {
  readonly stroke: string;
  readonly borderWidth: number;
}

/** A picture over the photo, and the shape that it cuts out of it. The files are named without their shape's letter. */
export interface Frame {
  readonly maskFile: string;
  readonly overlayFile: string;
  /** Letters of the shapes that there are files for; all where it is missing. */
  readonly orientations?: string;
}

/** The widest border that is offered, and the one that a photo gets with its first colour. */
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

/** Without the border or mask that a design brought. What the customer chose stays. */
export const withoutDesignLook = (photo: Photo): Photo => (photo.isDressedByDesign ? withoutLook(photo) : photo);

/**
 * The photo with a border, or with another colour or width of the one that it has. A width alone makes no border, and an
 * empty holder takes none.
 */
export function withBorder(photo: Photo, change: Partial<Border>): Photo {
  const stroke = change.stroke ?? photo.stroke;
  if (!photo.currentImageName || !stroke) return photo;
  const borderWidth = Math.min(Math.max(change.borderWidth ?? (photo.borderWidth || FIRST_BORDER), 0), WIDEST_BORDER);
  return { ...photo, ...bare, roundCorners: photo.roundCorners, stroke, borderWidth };
}

/** Whether a photo reaches the edge of its page, where it would lose a part of its border. */
export const isCut = ({ left, top, width, height }: Box, page: Size): boolean =>
  left <= 0 || top <= 0 || left + width >= page.width || top + height >= page.height;

/** The photo cut to a shape. The file may name any of the shape's forms. */
export const withMask = (photo: Photo, file: string): Photo => ({ ...photo, ...bare, maskImage: withoutVariant(file) });

export const withFrame = (photo: Photo, { maskFile, overlayFile, orientations }: Frame): Photo => ({
  ...photo,
  ...bare,
  maskImage: withoutVariant(maskFile),
  frameOverlayImage: withoutVariant(overlayFile),
  frameOrientations: orientations || undefined,
});

/** The masks and frames that the project's photos wear, each file once. A frame's own mask is none of them. */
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
