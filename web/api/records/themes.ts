import type { FileName, HexColour, WholeText, YesNo } from './texts';

export interface Theme {
  id: string;
  name: string;
  /** Idea page folder or "". */
  thumb_image: string;
  shortDescription: string;
  /** Theme category ids joined by ",". */
  themeCategories: string;
  /** "Yes": in no list. */
  isDefault: YesNo;
}

export interface IdeaPageRecord {
  ID: string;
  id: string;
  /** Folder of its pictures. */
  pageId: string;
  /** Folder used instead or "". */
  parentPageId: string;
  layoutType: 'spread' | 'page' | 'set' | 'hardcover' | 'softcover' | 'softcover-front';
  pagePosition: 'L' | 'P';
  status: 'Active' | 'Inactive' | 'Disable';
  isDefault: YesNo;
  /** "Yes": replaces the photo holders. */
  isDesignSet: YesNo;
  /** "Yes": cover page. */
  isThumb: YesNo;
  isOwner: boolean;
  /** "Yes": shown in the shop. */
  webEx: YesNo;
  title: string;
  comment: string;
  color: string;
  /** JSON text of `IdeaPage`. */
  json: string;
}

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

export interface ThemeResource {
  id: string;
  thumbImage: FileName;
  resourceWidth: WholeText;
  resourceHeight: WholeText;
  /** Shared by the colour variants of one design. */
  styleId: string;
  hexCode: HexColour;
  /** Percent as text or "". */
  transparency: string;
  rotation: 0 | 90 | 180 | 270;
  /** Of frames. */
  maskResourceFile?: FileName;
  /** Of frames. */
  overlayResourceFile?: FileName;
  /** Of frames: some of the letters L, P, S. */
  orientations?: string;
  /** Of photos. */
  originalName?: FileName;
}
