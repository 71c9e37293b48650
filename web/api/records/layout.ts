import { record, text, yesNo } from '../fields';
import { wholeText } from './texts';
import type { HexColour } from './texts';

export const pageLayout = record({
  ID: text,
  /** Layouts with another status are dropped. */
  status: text,
  /** One letter per photo: "L" landscape, "P" portrait. */
  layoutCode: text,
  landscapePhotoCount: wholeText,
  portraitPhotoCount: wholeText,
  /** "page" | "<coverType>-front" | "<coverType>-back" | "softcover-front". */
  layoutType: text,
  pagePosition: text,
  /** "Yes": chosen automatically. */
  isDefault: yesNo,
  /** "Yes": for any mix of orientations. */
  isUniversal: yesNo,
  groupCode: text,
  sequence: wholeText,
});
export type PageLayout = typeof pageLayout.value;

/** Lengths in centimetres; `b` is the bleed, `s` the spine. */
export interface LayoutBody {
  page: {
    w: number;
    h: number;
    /** Bleed. */
    b: number;
    /** Spine. */
    s: number;
    region: {
      x: number;
      y: number;
      w: number;
      h: number;
    };
  };
  elements: LayoutElement[];
}

/** Lengths in centimetres, `r` in degrees. The fields from `sn` on are only set where they apply. */
export interface LayoutElement {
  type: 'image' | 'text' | 'Grid';
  x: number;
  y: number;
  w: number;
  h: number;
  r: number;
  zIndex: number;
  sn?: string;
  /** Object locked. */
  ol?: boolean;
  /** Content locked. */
  cl?: boolean;
  /** Object unlock allowed. */
  aoul?: boolean;
  /** Content unlock allowed. */
  acul?: boolean;
  f?: string;
  fs?: number;
  fc?: HexColour;
  /** Grid code. */
  calendarType?: string;
  sundayColor?: HexColour;
  sunday2Color?: HexColour;
  holidayColor?: HexColour;
  dateColor?: HexColour;
}

/** Positions and sizes in percent of the grid. */
export interface CalendarGridTemplate {
  node: {
    grid: {
      xpos: number;
      ypos: number;
      width: number;
      height: number;
      gridBorderColor: HexColour;
      gridBorderThickness: number;
      gridLineThicknessHor: number;
      gridLineColorHor: HexColour;
      gridLineThicknessVer: number;
      gridLineColorVer: HexColour;
    };
    node: GridNode[];
    cell: {
      node: GridNode[];
    }[];
    colCount: number;
    rowCount: number;
    prio: string;
    dayPos: 'top' | 'left';
  };
}

/** Positions and sizes in percent of the grid. */
export interface GridNode {
  type: 'text' | 'background';
  typeInternal: string;
  xpos: number;
  ypos: number;
  width: number;
  height: number;
  title: string;
  fontcolor: HexColour;
  fontfamilly: string;
  fontsize: number;
  fontweight: string;
  align: string;
  colorCode: HexColour;
  alpha: number;
}
