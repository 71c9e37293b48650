import { editsOf } from '#web/document/placement/placement';
import type { Background, Overlay, Page, PageObject, Photo } from '#web/document/project';

/** A picture that the photo editor can edit. Its size and its place in the holder are known. */
export type Edited = (Photo | Background | Overlay) &
  Required<Pick<Photo, 'imageWidth' | 'imageHeight' | 'cropX' | 'cropY'>>;

export const canEdit = (object: PageObject): object is Edited =>
  ['image', 'background', 'overlay'].includes(object.elementType) &&
  'currentImageName' in object &&
  !!object.currentImageName;

/** Adds the size of the picture, which may be missing in backgrounds that were never cropped. */
export function editable(object: Edited): Edited {
  const { imageWidth, imageHeight, cropX, cropY } = object as Photo;
  return {
    ...object,
    imageWidth: imageWidth || object.width,
    imageHeight: imageHeight || object.height,
    cropX: cropX ?? 0,
    cropY: cropY ?? 0,
  };
}

/**
 * The fields that the photo editor can change. The object keeps its place and its look. Its width and height only
 * change for prints, which turn together with the photo.
 */
export function editedFields(picture: Edited) {
  const { width, height, imageWidth, imageHeight, cropX, cropY, rotation } = picture;
  const { isFitImage } = picture as Photo;
  return {
    width,
    height,
    imageWidth,
    imageHeight,
    cropX,
    cropY,
    rotation,
    isFitImage,
    ...editsOf(picture as Photo),
  };
}

/** Longer side of the page that shows a whole picture. */
const LONGER = 30;

/** A page that shows the whole picture and nothing else. It stays the same however the picture is cropped. */
export function wholePicture(picture: Edited): Page {
  const scale = LONGER / Math.max(picture.imageWidth, picture.imageHeight);
  const round = (length: number) => Math.round(length * scale * 1000) / 1000;
  const size = { width: round(picture.imageWidth), height: round(picture.imageHeight) };
  const { elementType, elementId, name, owner, currentImageName, imageAlbumCode } = picture;
  const { rotation, filters, flipX, flipY, opacity } = picture;
  const whole = {
    elementType,
    elementId,
    name,
    owner,
    currentImageName,
    imageAlbumCode,
    rotation,
    filters,
    flipX,
    flipY,
    opacity,
    left: 0,
    top: 0,
    angle: 0,
    ...size,
    cropX: 0,
    cropY: 0,
    imageWidth: size.width,
    imageHeight: size.height,
  };
  return { id: elementId, kind: 'page', ...size, objects: [whole] };
}
