import type { Material, productOptions } from '#web/api/options';
import type { ProductSettings, Right } from '#web/api/records/product-settings';
import type { Mark } from './calendar/marks';
import type { PhotoRecord } from './photo-record';
import type { Box, CalendarRange, Month, MonthGrid, Point, Text } from './project';

/** The form of a stored document. The simple editor gives some values another meaning than all other editors. */
export type StoredForm = 'canvas' | 'simple';

/** The context in which a project is read, drawn, checked and priced. Read-only; each editor creates one. */
export interface ProjectContext {
  readonly product: ProductInfo;
  readonly albumCode: string;
  /** Finds a photo by its stored name. `undefined` if the customer's library no longer has it. */
  photo(image: string): PhotoRecord | undefined;
  /** The placeholder of new texts, in the customer's language. */
  readonly newText: string;
  /** The form in which the project is stored and printed. "canvas" by default. */
  readonly form?: StoredForm;
  /** The number of copies to order. By default the smallest number that the shop sells. */
  readonly copies?: number;
  /**
   * The colour of an ornament or of a design's background at a point in fractions of its picture. `undefined` where it
   * is transparent.
   */
  ornamentColour?(file: string, at: Point): string | undefined;
  /** Whether a text has characters that its typeface can't draw. */
  lacksCharacters?(text: Pick<Text, 'text' | 'fontFamily' | 'fontWeight' | 'fontStyle'>): boolean;
  /** What a month grid shows. Without its design or texts it is `undefined`, and the grid keeps its stored texts. */
  monthMarks?(grid: MonthGrid, month: Month, calendar: CalendarRange): readonly Mark[] | undefined;
  /** The names of a calendar's holidays, by date. */
  holidays?(calendar: CalendarRange): ReadonlyMap<string, string>;
  /** The weekday on which the weeks of a calendar begin. */
  startWeekOn?(calendar: CalendarRange): CalendarRange['startWeekOn'];
}

/** Names of a family's regular, bold, italic and bold italic face. Faces that it lacks are missing. */
export type FontFaces = Readonly<Record<string, Readonly<Partial<Record<'r' | 'b' | 'i' | 'bi', string>>>>>;

export type ProductKind = 'CALENDAR' | 'BOOK' | 'RETRO' | 'PRINT' | 'ADVENT' | 'INPAGE';

/** The materials that a product offers: `papers`, `envelopes` and so on. */
type OfferedMaterials = Readonly<Record<(typeof productOptions)[Material]['offered'], readonly ProductOption[]>>;

/** The data of a product that the document code needs, from the shop's reply. Lengths in centimetres. */
export interface ProductInfo extends OfferedMaterials {
  readonly id: string;
  readonly productCode: string;
  readonly name: string;
  /** The name in a list of formats, such as "10 x 15 cm". */
  readonly shortName: string;
  /** The shop's code for the kind of product, such as "PHOTOBOOK". */
  readonly preview: string;
  readonly previewType: string;
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /**
   * The position of the page in the product's mask picture (`min…`), and the size of that picture (`max…`). For prints
   * of variable length, their smallest and largest shape.
   */
  readonly minWidth: number;
  readonly minHeight: number;
  readonly maxWidth: number;
  readonly maxHeight: number;
  readonly minPage: number;
  readonly maxPage: number;
  readonly minPhotoCount: number;
  readonly maxPhotoCount: number;
  /** Page counts that can be ordered, ascending. */
  readonly pageRange: readonly number[];
  /** Photos print badly up to `dpi` and are at the limit up to `hdpi`. For backgrounds: `ldpi` and `dpi`. */
  readonly dpi: number;
  readonly ldpi: number;
  readonly hdpi: number;
  readonly outputDpi: number;
  readonly layoutGroupCode: string;
  readonly idpageGroupCode: string;
  readonly defaultTheme: string;
  /** New projects start with the choice of a single design instead of a theme. */
  readonly beginsWithDesigns?: boolean;
  readonly covers: readonly CoverInfo[];
  /** The visible parts of the maker's logos, by file name, in fractions of the picture's sides. */
  readonly signs?: Readonly<Record<string, Box>>;
  /** The shop's settings, unchecked. Each reader checks the values that it uses. */
  readonly settings: Readonly<Partial<Record<Right | keyof ProductSettings, unknown>>>;
}

/** An option with which the product can be ordered. The price service knows its price. */
export interface ProductOption {
  readonly code: string;
  readonly name: string;
  readonly description: string;
  readonly isDefault: boolean;
  /** How a paper looks in 3D, as JSON. */
  readonly colorCode?: string;
  /** File name of a cover's picture. */
  readonly thumb?: string;
}

export interface CoverInfo extends ProductOption {
  readonly coverType: string;
  /** The size of one half of the unfolded cover. */
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  readonly jointSetArea: number;
  readonly editArea: { readonly x: number; readonly y: number; readonly width: number; readonly height: number };
  readonly spineThickness: readonly {
    readonly minPage: number;
    readonly maxPage: number;
    readonly spineWidth: number;
  }[];
}
