import type { FileName, HexColour, YesNo } from './texts';

export interface DesignPackSummary {
  packCode: string;
  packName: string;
  /** One tag. */
  tagCode: string;
  OVERLAY_resourceValue: FileName;
  OVERLAY_horigentalAlignment: 'L' | 'C' | 'R';
  OVERLAY_verticalAlignment: 'T' | 'M' | 'B';
  CLIPARTS_resourceValue: FileName;
  BACKGROUNDCOLOR_resourceValue: string;
  /** Hex colours joined by ",". */
  BACKGROUNDCOLOR_allHexCodes: string;
}

export interface PackColour {
  hexCode: HexColour;
  resourceName: string;
  applyOnPage: 'S' | 'L' | 'R' | 'LR';
  isAutodesign: YesNo;
  /** Hex colour with "#". */
  backgroundTextColor: string;
  /** Percent as text or "". */
  transparency: string;
}

export interface PackResource {
  /** Resource id. */
  Image: string;
  thumbImage: FileName;
  resourceId: string;
  resourceValue: FileName;
  /** Caption of a mask. */
  name: string;
  styleId: string;
  hexCode: HexColour;
  resourceWidth: number;
  resourceHeight: number;
  ImageWidth: number;
  ImageHeight: number;
  rotation: number;
  /** Percent as text or "". */
  transparency: string;
  applyOnPage: 'L' | 'R' | 'LR';
  applyOnCover: string;
  depth: 'front' | 'back';
  horigentalAlignment: 'L' | 'C' | 'R';
  verticalAlignment: 'T' | 'M' | 'B';
  sequence: number;
  isDefault: YesNo;
  isAutodesign: YesNo;
  /** Hex colour with "#" or "". */
  backgroundTextColor: string;
  /** Of frames. */
  maskResourceFile?: FileName;
  /** Of frames. */
  overlayResourceFile?: FileName;
  /** Of frames: some of the letters L, P, S. */
  orientations?: string;
}

export interface PackFont {
  /** Font face. */
  name: string;
  size: number;
}
