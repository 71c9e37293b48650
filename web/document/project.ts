import type { OptionsInProject } from '#web/api/options';

/**
 * The open project as plain data, with everything that a save stores. Lengths are in centimetres, angles in degrees,
 * font sizes and borders in points. Records never change in place: a change creates new ones and keeps all others.
 */
export interface Project extends OptionsInProject {
  /** In reading order, starting with the cover if the product has one. */
  readonly pages: readonly Page[];
  /** `Image` names of the project's photos, in the customer's order. */
  readonly photos: readonly string[];
  /** Photos that were removed from the project. The shop goes on listing every photo ever uploaded to it. */
  readonly removedPhotos?: readonly string[];
  readonly orientation: Orientation;
  readonly design?: DesignPack;
  readonly calendar?: CalendarRange;
  /** Photo prints: the projects ordered together, one per format and including this one. The first is the master. */
  readonly packageIds?: readonly {
    readonly projectId: string;
    readonly productCode: string;
    /** The paper of the format, while it is open in the editor. */
    readonly paper?: string;
    /** The paper that the customer has chosen, which a later format may not offer. */
    readonly chosenPaper?: string;
  }[];
  /** Objects of a design that the customer removed or changed. They are stored for the editors that need them. */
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

/** `month` counts from 0, as in JavaScript's `Date`. */
export interface Month {
  readonly year: number;
  readonly month: number;
}

export interface CalendarRange {
  readonly first: Month;
  readonly last: Month;
  /**
   * The month that each grid shows, as an offset from the first month, in the order of the pages. Any further grids
   * show the following months. Without this list, each grid shows the month after the previous one.
   */
  readonly shown?: readonly number[];
  /** The first day of the week, if it isn't the usual one of the language. */
  readonly startWeekOn?: 'monday' | 'sunday';
  /** One language code, or two joined by "_" for grids with two languages. */
  readonly language: string;
  /** Country whose holidays are shown. */
  readonly holidays: string;
  readonly entries: readonly DayEntry[];
  /**
   * Holidays that the customer removed before the calendar got other months or another country, each as its country and
   * date. They stay removed when the calendar gets these again.
   */
  readonly removedHolidays?: readonly string[];
  /** The look of months that the program draws itself. It takes precedence over the designs of the grids. */
  readonly look?: MonthLook;
  /** The look before the calendar became a planner, or the other way round. Not stored. */
  readonly formerLook?: MonthLook;
  /** Columns of a family planner. */
  readonly members?: readonly FamilyMember[];
}

/** A style of drawn months and one of its presets. The style's default if `preset` is missing. */
export interface MonthLook {
  readonly style: string;
  readonly preset?: string;
  /** The factor by which the product enlarges the font sizes, if it does. */
  readonly fontScale?: number;
}

export interface FamilyMember {
  readonly id: string;
  readonly name: string;
}

/** Something that the customer entered or chose for a day: an event, a birthday or a holiday. */
export interface DayEntry {
  readonly year: number;
  readonly month: number;
  readonly date: number;
  readonly text: string;
  readonly color: string;
  /** Id of the family member whom the entry concerns. Missing if it concerns everybody. */
  readonly member?: string;
  /** For example "birthday" or "holiday". */
  readonly type?: string;
  readonly source?: 'system' | 'user';
  /** The text that is printed instead if `text` is too long for a day. */
  readonly shortLabel?: string;
  /** 29 for a birthday on 29 February that is on the 28th this year, so that it returns to its day in leap years. */
  readonly yearlyDate?: number;
}

/** A single page, a book's spread or a cover, with its bleed. Objects are in stacking order, the lowest first. */
export interface Page {
  readonly id: string;
  readonly kind: 'page' | 'spread' | 'cover';
  readonly width: number;
  readonly height: number;
  readonly objects: readonly PageObject[];
  /** The layout of a single page, or of the left and the right half of a spread or cover. */
  readonly layoutId?: string;
  readonly leftLayoutId?: string;
  readonly rightLayoutId?: string;
  /** The design applied to the whole page. */
  readonly idPageId?: string;
  /** The page's design is complete without photos, like the back of a card. */
  readonly takesNoPhotos?: boolean;
  /** For the page of a calendar: the `Image` names of the photos that the program chose for it. */
  readonly monthPhotos?: readonly string[];
  /** For the page of a calendar: its photos continue those of the page before, such as a journey, whatever its month. */
  readonly isInOrder?: boolean;
  /** The number of printed copies of this page, 1 by default. */
  readonly quantity?: number;
  /** Format of a print while several are open together. Not stored, because each format is a separate album. */
  readonly productCode?: string;
  /** The page's own name, on pages of photo prints. */
  readonly name?: string;
  /** The bleed of this page, if it differs from the product's. */
  readonly bleed?: number;
  /** Colour of the spine's strip while it is too thin for a text. Otherwise, it is the text's `boxFill`. */
  readonly spineColor?: string;
  /** The text of the spine while it is too thin for it. */
  readonly spineText?: Text;
}

interface Placed {
  readonly elementId: string;
  /** Identifies the object on its page in the stored document. */
  readonly name: string;
  /** The unrotated box's upper left corner, from the page's corner with the bleed. Boxes rotate about their centre. */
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
  /** The locks that a design has set, and whether the customer may open them, which is the default. */
  readonly isLockedByDesign?: boolean;
  readonly isContentLockedByDesign?: boolean;
  readonly mayBeUnlocked?: boolean;
  readonly mayContentBeUnlocked?: boolean;
  /** Whether an object of a card has a bubble that explains what can be done with it. `true` by default. */
  readonly hasHint?: boolean;
}

/** A picture in a box that may show only part of it. */
interface Pictured extends Placed {
  /** Name of the stored file. Missing for an empty holder and for a plain colour. */
  readonly currentImageName?: string;
  readonly imageAlbumCode?: string;
  /** The customer's name of the file, if the picture is a photo. */
  readonly OriginalImageName?: string;
  /** The drawn size of the whole picture, and the position of the box's upper left corner inside the picture. */
  readonly imageWidth?: number;
  readonly imageHeight?: number;
  readonly cropX?: number;
  readonly cropY?: number;
  /** Rotation of the picture inside its box by quarter turns, in degrees. It is independent of the box's `angle`. */
  readonly rotation?: number;
  readonly filters?: readonly FilterRecord[];
  /** The picture is enhanced automatically when it is printed. */
  readonly optimize?: boolean;
}

export interface Background extends Pictured {
  readonly elementType: 'background';
  readonly fill?: string;
  /** The overall colour of the picture, if the shop provides it. Texts on the background have to contrast with it. */
  readonly pictureColour?: string;
  readonly styleId?: string;
  /** Size of a background picture that the customer uploaded. It isn't one of the project's photos. */
  readonly pixels?: Size;
  /** Covers the whole spread or cover instead of one half. */
  readonly isSpread?: boolean;
}

export interface Photo extends Pictured {
  readonly elementType: 'image';
  readonly stroke?: string;
  readonly borderWidth?: number;
  /** The width of the border that is cut off, in points. The border is printed wider by this amount. */
  readonly hiddenBorder?: number;
  /** Only in stored documents: the edges (L, T, R, B) that were moved to the trim edge, so that the border is printed. */
  readonly trimmedEdges?: string;
  readonly roundCorners?: boolean;
  /** The border or mask came with the page's design, and is removed with it. */
  readonly isDressedByDesign?: boolean;
  /** File names of the mask and the frame, without the letter for the holder's current shape. */
  readonly maskImage?: string;
  readonly frameOverlayImage?: string;
  /** The letters of the shapes for which the frame has files. */
  readonly frameOrientations?: string;
  readonly isPT?: boolean;
  /** The slot of the layout that created this holder. */
  readonly slot?: string;
  /** The half of a spread that the simple editor has assigned the photo to. */
  readonly pageSide?: 'L' | 'R';
  /** Shown whole instead of filling the holder, whose previous size is `fillWidth` by `fillHeight`. */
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
/** The customer has fixed position, size and angle. Layouts, designs and clearing leave the object as it is. */
export const isLockedByCustomer = (object: PageObject): boolean => !!object.isLocked;
/** Photo or wording is fixed. */
export const isContentLocked = (object: PageObject): boolean =>
  !!(object.isContentLocked || object.isContentLockedByDesign);
/** Whether a design locks an object completely, like an advent calendar's doors. Customers can't change it. */
export const isFixedByDesign = ({ isLockedByDesign, isContentLockedByDesign }: PageObject): boolean =>
  !!(isLockedByDesign && isContentLockedByDesign);
/** Backgrounds, overlays, month grids and the text on a spine can only be selected on their own. */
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
  /** The font family as the customer sees it. Weight and style determine its face. */
  readonly fontFamily: string;
  readonly fontSize: number;
  /** The font size that the text had before it shrank to fit into its place. Not stored. */
  readonly fullSize?: number;
  /** The font size and the colour that the program has adapted to the text's place. Not stored. */
  readonly adaptedSize?: Adapted<number>;
  readonly adaptedFill?: Adapted<string> & {
    /** The colour behind the text for which the customer chose its colour. */
    readonly ground?: string;
  };
  /** The typeface and the colour that came with the page's design, and are removed with it. Not stored. */
  readonly adaptedLook?: Adapted<Pick<Text, 'fontFamily' | 'fill'>>;
  readonly fontWeight?: 'normal' | 'bold';
  readonly fontStyle?: 'normal' | 'italic';
  readonly lineHeight?: number;
  readonly textAlign?: 'left' | 'center' | 'right' | 'justify';
  /** Text that is typed from now on is converted to capitals, and is stored that way. */
  readonly upperCase?: boolean;
  readonly fill: string;
  readonly backgroundColor?: string;
  readonly styles?: TextStyles;
  readonly textEffects?: readonly string[];
  /**
   * Colour of the box around the text, "transparent" for none. The object's position and size are those of the box, in
   * which the text is centred vertically. Missing for a free text. The text on a spine always has a box, and its colour
   * fills the whole strip along the spine.
   */
  readonly boxFill?: string;
  /** The photos that made room for the text. Not stored. */
  readonly shiftedImages?: readonly ShiftedImage[];
}

/** A photo as it was before it made room for a text, and its box since then. */
export interface ShiftedImage {
  readonly elementId: string;
  readonly before: Photo;
  readonly after: Box;
}

/** What the customer chose for a text, and what the program uses instead because that doesn't suit the text's place. */
export interface Adapted<T> {
  readonly chosen: T;
  readonly used: T;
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
  /** The scale at which the picture is sampled, 1 by default. */
  readonly imageScaleX?: number;
  readonly imageScaleY?: number;
}

/** A month of a calendar. The calendar determines which month the grid shows, and provides its texts. */
export interface MonthGrid extends Placed {
  readonly elementType: 'calendar-grid';
  /** Code of the grid's design; empty for months that the program draws itself. */
  readonly calendarType: string;
  readonly sundayColor?: string;
  readonly sunday2Color?: string;
  readonly holidayColor?: string;
  readonly dateColor?: string;
  /** What the grid showed when it was stored. A save replaces it if the texts of the month are available. */
  readonly cells?: readonly GridCell[];
  readonly svg?: string;
  /** The stored settings of a drawn month, kept if their colours differ from those of its look. */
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
  /** The strength of the filter, or a matrix in the form of the stored document. */
  readonly value?: number | string;
}

/** Styles of single characters, by line and by position in the line, both counted from 0. */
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
