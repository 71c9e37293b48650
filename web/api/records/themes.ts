import { flag, maybe, oneOf, record, text, yesNo } from '../fields';
import { fileName, hexColour, wholeText } from './texts';
import type { FileName } from './texts';

export const theme = record({
  id: text,
  name: text,
  /** Idea page folder or "". */
  thumb_image: text,
  shortDescription: text,
  /** Theme category ids joined by ",". */
  themeCategories: text,
  /** "Yes": the theme isn't listed. */
  isDefault: yesNo,
});
export type Theme = typeof theme.value;

export const ideaPageRecord = record({
  ID: text,
  id: text,
  /** Folder with the pictures of the page. */
  pageId: text,
  /** The folder to use instead, or "". */
  parentPageId: text,
  layoutType: oneOf('spread', 'page', 'set', 'hardcover', 'softcover', 'softcover-front'),
  pagePosition: oneOf('L', 'P'),
  status: oneOf('Active', 'Inactive', 'Disable'),
  isDefault: yesNo,
  /** "Yes": replaces the photo holders. */
  isDesignSet: yesNo,
  /** "Yes": cover page. */
  isThumb: yesNo,
  isOwner: flag,
  /** "Yes": shown in the shop. */
  webEx: yesNo,
  title: text,
  comment: text,
  color: text,
  /** JSON text of `IdeaPage`. */
  json: text,
});
export type IdeaPageRecord = typeof ideaPageRecord.value;

/** Lengths in centimetres. */
export interface IdeaPage {
  type: string;
  left: {
    w: number;
    elements: IdeaPageElement[];
  };
  right: {
    w: number;
    elements: IdeaPageElement[];
  };
  cover: {
    elements: IdeaPageElement[];
  };
  pages: {
    isLockedPage: boolean;
    elements: IdeaPageElement[];
  }[];
}

/** Lengths in centimetres. */
export interface IdeaPageElement {
  type: 'background' | 'overlay' | 'clipart' | 'text' | 'image';
  src: FileName;
  /** Spans the spread. */
  is: boolean;
  x: number;
  w: number;
  /** Picture offset. */
  cx: number;
  /** Content locked. */
  cl: boolean;
}

export const themeResource = record({
  id: text,
  thumbImage: fileName,
  resourceWidth: wholeText,
  resourceHeight: wholeText,
  /** Shared by the colour variants of one design. */
  styleId: text,
  hexCode: hexColour,
  /** Percent as text or "". */
  transparency: text,
  rotation: oneOf(0, 90, 180, 270),
  /** The part of a background or overlay that stays visible on a page of another shape. Defaults to the middle. */
  horigentalAlignment: maybe(oneOf('C', 'L', 'R')),
  verticalAlignment: maybe(oneOf('M', 'T', 'B')),
  /** Only for frames. */
  maskResourceFile: maybe(fileName),
  /** Only for frames. */
  overlayResourceFile: maybe(fileName),
  /** Only for frames: some of the letters L, P, S. */
  orientations: maybe(text),
  /** Only for photos. */
  originalName: maybe(fileName),
});
export type ThemeResource = typeof themeResource.value;
