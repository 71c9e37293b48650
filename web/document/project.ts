/**
 * The open project as plain data: everything that a save stores. Lengths are centimetres, angles degrees, type and
 * borders points. Nothing in it is ever changed in place: a change makes new records and keeps the untouched ones.
 */
export interface Project {
  /** In reading order, the cover first where the product has one. */
  readonly pages: readonly Page[];
  /** `Image` names of the project's photos, in the customer's order. */
  readonly photos: readonly string[];
  /** Photos that were taken out: the shop goes on listing what was ever uploaded to the project. */
  readonly removedPhotos?: readonly string[];
  readonly cover?: string;
  readonly paper?: string;
  readonly envelope?: string;
  readonly orientation: Orientation;
  readonly design?: DesignPack;
  readonly calendar?: CalendarRange;
  /** Photo prints: the projects that are ordered together, one for each format, itself included and the first one first. */
  readonly packageIds?: readonly {
    readonly projectId: string;
    readonly productCode: string;
    /** The paper of a format that is open. */
    readonly paper?: string;
  }[];
  /** Objects of a design that the customer removed or changed; kept for the editors that ask for them. */
  readonly trashElements?: readonly TrashElement[];
  readonly usedElements?: readonly UsedElement[];
}

export interface TrashElement {
  readonly type: string;
  readonly name: string;
  readonly ac?: string;
}

export interface UsedElement {
  readonly et: string;
  readonly name: string;
  readonly cx: number;
  readonly cy: number;
  readonly w: number;
  readonly h: number;
  readonly iw: number;
  readonly ih: number;
  readonly op: string;
  readonly filters?: readonly FilterRecord[];
}

export type Orientation = 'landscape' | 'portrait' | 'square';

export interface DesignPack {
  readonly packCode?: string;
  readonly themeId?: string;
  readonly colours?: { readonly setId: string; readonly colors: readonly { hexCode: string; isDefault: boolean }[] };
}

/** A month counts from 0, as the platform's dates do. */
export interface Month {
  readonly year: number;
  readonly month: number;
}

export interface CalendarRange {
  readonly first: Month;
  readonly last: Month;
  /**
   * The month that each grid shows, from page to page and counted from the first month. Grids behind these follow the one before
   * them, and all of them do where it is missing.
   */
  readonly shown?: readonly number[];
  /** The weekday on which weeks begin, where it isn't that of the language. */
  readonly startWeekOn?: 'monday' | 'sunday';
  /** One language code, or two joined by "_" for grids with two languages. */
  readonly language: string;
  /** Country whose holidays are shown. */
  readonly holidays: string;
  readonly entries: readonly DayEntry[];
  /** How the program draws the months itself. It wins over the designs of their grids. */
  readonly look?: MonthLook;
  /** Columns of a family planner. */
  readonly members?: readonly FamilyMember[];
}

/** A style of drawn months, and one of its presets; the style's own values where that is missing. */
export interface MonthLook {
  readonly style: string;
  readonly preset?: string;
  /** How much larger its type is than usual, where the product says so. */
  readonly fontScale?: number;
}

export interface FamilyMember {
  readonly id: string;
  readonly name: string;
}

/** What the customer entered or chose for a day: an event, a birthday, a holiday. */
export interface DayEntry {
  readonly year: number;
  readonly month: number;
  readonly date: number;
  readonly text: string;
  readonly color: string;
  /** Id of the family member that it concerns; everybody where it is missing. */
  readonly member?: string;
  /** As in "birthday" or "holiday". */
  readonly type?: string;
  readonly source?: 'system' | 'user';
  /** What stands in the calendar where the text is too long for a day. */
  readonly shortLabel?: string;
}

/** A single page, a book's spread or a cover, bleed included. Objects lie in stacking order, the lowest first. */
export interface Page {
  readonly id: string;
  readonly kind: 'page' | 'spread' | 'cover';
  readonly width: number;
  readonly height: number;
  readonly objects: readonly PageObject[];
  /** The layout of a single page, or of a spread's or cover's two halves. */
  readonly layoutId?: string;
  readonly leftLayoutId?: string;
  readonly rightLayoutId?: string;
  /** The design applied to the whole page. */
  readonly idPageId?: string;
  /** The page's design is finished without photos, as the back of a card. */
  readonly takesNoPhotos?: boolean;
  /** Of a calendar's page, the photos that the program chose for its month, each as its `Image`. */
  readonly monthPhotos?: readonly string[];
  /** Printed copies of this page; one where it is missing. */
  readonly quantity?: number;
  /** Format of a print, while several are open together. It isn't stored: each format is an album of its own. */
  readonly productCode?: string;
  /** The page's own name, on pages of photo prints. */
  readonly name?: string;
  /** The page's own bleed, where it isn't the product's. */
  readonly bleed?: number;
  /** Colour of a cover's spine strip while the spine is too thin for a text, whose `boxFill` it is otherwise. */
  readonly spineColor?: string;
}

interface Placed {
  readonly elementId: string;
  /** Identity within the page, as the document stores it. */
  readonly name: string;
  /** The corner of the box before it is turned about its centre, from the page's corner, bleed included. */
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  readonly angle: number;
  readonly opacity?: number;
  readonly flipX?: boolean;
  readonly flipY?: boolean;
  readonly owner?: 'user' | 'admin';
  readonly groupId?: string;
  /** Position, size and angle are fixed. */
  readonly isLocked?: boolean;
  /** Photo or wording is fixed. */
  readonly isContentLocked?: boolean;
  /** What a design has locked, and whether the customer may unlock it (yes where missing). */
  readonly isLockedByDesign?: boolean;
  readonly isContentLockedByDesign?: boolean;
  readonly mayBeUnlocked?: boolean;
  readonly mayContentBeUnlocked?: boolean;
  /** A card's bubble that tells what can be done with it; it has one where this is missing. */
  readonly hasHint?: boolean;
}

/** A picture in a box that may show only part of it. */
interface Pictured extends Placed {
  /** Stored file name; missing in an empty holder and in a plain colour. */
  readonly currentImageName?: string;
  readonly imageAlbumCode?: string;
  /** Size of the whole picture as drawn, and how far the box's corner lies inside it. */
  readonly imageWidth?: number;
  readonly imageHeight?: number;
  readonly cropX?: number;
  readonly cropY?: number;
  /** Quarter turns of the picture itself, apart from the box's angle. */
  readonly rotation?: number;
  readonly filters?: readonly FilterRecord[];
  /** Automatic enhancement when printed. */
  readonly optimize?: boolean;
}

export interface Background extends Pictured {
  readonly elementType: 'background';
  readonly fill?: string;
  /** What its picture looks like from afar, where the shop says so: letters on it have to stand out. */
  readonly pictureColour?: string;
  readonly styleId?: string;
  /** Size of a stored picture that the customer uploaded as a background: it is no photo of the project. */
  readonly pixels?: Size;
  /** Covers the whole spread or cover instead of one half. */
  readonly isSpread?: boolean;
}

export interface Photo extends Pictured {
  readonly elementType: 'image';
  readonly OriginalImageName?: string;
  readonly stroke?: string;
  readonly borderWidth?: number;
  /** How much wider the border is printed, because so much of it is cut off, in points. */
  readonly hiddenBorder?: number;
  readonly roundCorners?: boolean;
  /** Border or mask came with the page's design, and go with it. */
  readonly isDressedByDesign?: boolean;
  /** Files of the mask and the frame, without the letter of the shape that their holder has now. */
  readonly maskImage?: string;
  readonly frameOverlayImage?: string;
  /** Letters of the shapes that the frame has files for. */
  readonly frameOrientations?: string;
  readonly isPT?: boolean;
  /** Slot of the layout that made this holder. */
  readonly slot?: string;
  /** The half of a spread that the simple editor bound this photo to. */
  readonly pageSide?: 'L' | 'R';
  /** Shown whole instead of filling the holder, whose size before that is kept. */
  readonly isFitImage?: boolean;
  readonly fillWidth?: number;
  readonly fillHeight?: number;
}

export const isFilled = (object: PageObject): object is Photo =>
  object.elementType === 'image' && !!object.currentImageName;
export const isEmptyHolder = (object: PageObject): object is Photo =>
  object.elementType === 'image' && !object.currentImageName;

/** Position, size and angle are fixed, by the customer or by a design. */
export const isLocked = (object: PageObject): boolean => !!(object.isLocked || object.isLockedByDesign);
/** Photo or wording is fixed. */
export const isContentLocked = (object: PageObject): boolean =>
  !!(object.isContentLocked || object.isContentLockedByDesign);
/** Whether a design holds an object fast, such as the doors of an advent calendar: customers can do nothing with it. */
export const isHeldFast = ({ isLockedByDesign, isContentLockedByDesign }: PageObject): boolean =>
  !!(isLockedByDesign && isContentLockedByDesign);
/** Backgrounds, overlays, months and a spine's text are only selected by themselves. */
export const canBeGrouped = ({ elementType, name }: PageObject): boolean =>
  ['image', 'text', 'clipart'].includes(elementType) && name !== SPINE_TEXT;

export interface Text extends Placed {
  readonly elementType: 'text';
  readonly text: string;
  /** Placeholder text, shown until the customer types. */
  readonly pt?: string;
  /** Printed even while it still shows its placeholder. */
  readonly isPT?: boolean;
  readonly textType?: string;
  /** Family as offered to the customer; its face follows from weight and style. */
  readonly fontFamily: string;
  readonly fontSize: number;
  readonly fontWeight?: 'normal' | 'bold';
  readonly fontStyle?: 'normal' | 'italic';
  readonly lineHeight?: number;
  readonly textAlign?: 'left' | 'center' | 'right' | 'justify';
  /** What is typed from now on becomes capitals; it is stored as it is shown. */
  readonly upperCase?: boolean;
  readonly fill: string;
  readonly backgroundColor?: string;
  readonly styles?: TextStyles;
  readonly textEffects?: readonly string[];
  /**
   * Colour of the box that the text stands in, "transparent" for none. The record's place and size are the box's, and
   * the text is centred in it from top to bottom. Missing for a free text. A spine's text always has a box, whose colour
   * is that of the whole strip along the spine.
   */
  readonly boxFill?: string;
  /** The photos that gave the text room, as they were before. Not stored. */
  readonly shiftedImages?: readonly { readonly elementId: string; readonly top: number; readonly height: number }[];
}

/** Name of the text on a cover's spine. */
export const SPINE_TEXT = 'cover-spine';

export interface Clipart extends Pictured {
  readonly elementType: 'clipart';
}

/** A decorative picture above the backgrounds. */
export interface Overlay extends Pictured {
  readonly elementType: 'overlay';
  readonly isSpread?: boolean;
  /** How finely the picture is sampled; one where they are missing. */
  readonly imageScaleX?: number;
  readonly imageScaleY?: number;
}

/** A month of a calendar, which says which one it is and has its texts. */
export interface MonthGrid extends Placed {
  readonly elementType: 'calendar-grid';
  /** Code of the grid's design; empty for months that the program draws itself. */
  readonly calendarType: string;
  readonly sundayColor?: string;
  readonly sunday2Color?: string;
  readonly holidayColor?: string;
  readonly dateColor?: string;
  /** What the grid showed when it was stored. A writer that can work out the month's texts replaces it. */
  readonly cells?: readonly GridCell[];
  readonly svg?: string;
  /** Settings of a drawn month whose colours no look has, as they were read. */
  readonly gridConfig?: Readonly<Record<string, unknown>>;
}

/** One text of a month grid: its role, and which day, weekday, month or year it shows. */
export interface GridCell {
  readonly index: string;
  readonly typeInternal: string;
  readonly text: string;
}

export type PageObject = Background | Photo | Text | Clipart | Overlay | MonthGrid;
export type ElementType = PageObject['elementType'];

export interface FilterRecord {
  readonly type: 'Brightness' | 'Contrast' | 'Blur' | 'Sepia' | 'Grayscale' | 'Convolute';
  /** Amount, or a matrix as it stands in the document. */
  readonly value?: number | string;
}

/** Per-character styles by line and place, both from 0. */
export type TextStyles = Readonly<Record<number, Readonly<Record<number, Readonly<Record<string, unknown>>>>>>;

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Point {
  readonly x: number;
  readonly y: number;
}

export const orientationOf = ({ width, height }: Size): Orientation =>
  width === height ? 'square' : width > height ? 'landscape' : 'portrait';

export interface Box extends Size {
  readonly left: number;
  readonly top: number;
}

/** Centimetres in a typographic point. */
export const POINT = 2.54 / 72;
