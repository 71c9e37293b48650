import { maybe, number, oneOf, record, text, yesNo } from '../fields';
import { fileName, hexColour } from './texts';

export const designPackSummary = record({
  packCode: text,
  packName: text,
  /** One tag. */
  tagCode: text,
  OVERLAY_resourceValue: fileName,
  OVERLAY_horigentalAlignment: oneOf('C', 'L', 'R'),
  OVERLAY_verticalAlignment: oneOf('M', 'T', 'B'),
  CLIPARTS_resourceValue: fileName,
  BACKGROUNDCOLOR_resourceValue: text,
  /** Hex colours joined by ",". */
  BACKGROUNDCOLOR_allHexCodes: text,
});
export type DesignPackSummary = typeof designPackSummary.value;

export const packColour = record({
  hexCode: hexColour,
  resourceName: text,
  applyOnPage: oneOf('LR', 'S', 'L', 'R'),
  isAutodesign: yesNo,
  /** Hex colour with "#". */
  backgroundTextColor: text,
  /** Percent as text or "". */
  transparency: text,
});
export type PackColour = typeof packColour.value;

export const packResource = record({
  /** Resource id. */
  Image: text,
  thumbImage: fileName,
  resourceId: text,
  resourceValue: fileName,
  /** Caption of a mask. */
  name: text,
  styleId: text,
  hexCode: hexColour,
  resourceWidth: number,
  resourceHeight: number,
  ImageWidth: number,
  ImageHeight: number,
  rotation: number,
  /** Percent as text or "". */
  transparency: text,
  applyOnPage: oneOf('LR', 'L', 'R'),
  applyOnCover: text,
  depth: oneOf('front', 'back'),
  horigentalAlignment: oneOf('C', 'L', 'R'),
  verticalAlignment: oneOf('M', 'T', 'B'),
  sequence: number,
  isDefault: yesNo,
  isAutodesign: yesNo,
  /** Hex colour with "#" or "". */
  backgroundTextColor: text,
  /** Only for frames. */
  maskResourceFile: maybe(fileName),
  /** Only for frames. */
  overlayResourceFile: maybe(fileName),
  /** Only for frames: some of the letters L, P, S. */
  orientations: maybe(text),
});
export type PackResource = typeof packResource.value;

export const packFont = record({
  /** Font face. */
  name: text,
  size: number,
});
export type PackFont = typeof packFont.value;
