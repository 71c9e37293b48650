import type { ProductSettings, Right } from '#web/api/records/product-settings';
import type { Mark } from './calendar/marks';
import type { PhotoRecord } from './photo-record';
import type { Box, CalendarRange, Month, MonthGrid, Point, Text } from './project';

/** The simple editor's documents mean some values differently from those of all others. */
export type StoredForm = 'canvas' | 'simple';

/** What a project is read, drawn, checked and priced with. Read-only; each editor makes one when it opens. */
export interface ProjectContext {
  readonly product: ProductInfo;
  readonly albumCode: string;
  /** The photo of that stored name, or nothing when the customer's library no longer has it. */
  photo(image: string): PhotoRecord | undefined;
  /** What a new text says until the customer types, in the customer's language. */
  readonly newText: string;
  /** The form in which the project is stored, and printed from; that of most editors where missing. */
  readonly form?: StoredForm;
  /** The colour of an ornament at a place, in parts of its picture; nothing where that shows what is behind it. */
  ornamentColour?(file: string, at: Point): string | undefined;
  /** Whether a text has characters that its typeface can't draw. */
  lacksCharacters?(text: Text): boolean;
  /** What a month grid shows; nothing where its design or texts are missing, and then it keeps those it was stored with. */
  monthMarks?(grid: MonthGrid, month: Month, calendar: CalendarRange): readonly Mark[] | undefined;
  /** The weekday on which the weeks of a calendar begin. */
  startWeekOn?(calendar: CalendarRange): CalendarRange['startWeekOn'];
}

/** Regular, bold, italic, bold italic: the name of the face, missing where the family has none. */
export type FontFaces = Readonly<Record<string, Readonly<Partial<Record<'r' | 'b' | 'i' | 'bi', string>>>>>;

export type ProductKind = 'CALENDAR' | 'BOOK' | 'RETRO' | 'PRINT' | 'ADVENT' | 'INPAGE';

/** A product as the page core needs it, read once from the shop's reply. Lengths in centimetres. */
export interface ProductInfo {
  readonly id: string;
  readonly productCode: string;
  readonly name: string;
  /** As in a list of formats: "10 x 15 cm". */
  readonly shortName: string;
  /** Product kind, as in "PHOTOBOOK". */
  readonly preview: string;
  readonly previewType: string;
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /** Where the page lies in the product's mask picture, and how large that picture is. */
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
  /** Photos are too poor to print up to `dpi` and at the limit up to `hdpi`; backgrounds up to `ldpi` and `dpi`. */
  readonly dpi: number;
  readonly ldpi: number;
  readonly hdpi: number;
  readonly outputDpi: number;
  readonly layoutGroupCode: string;
  readonly idpageGroupCode: string;
  readonly defaultTheme: string;
  /** Whoever begins is led to single designs, and not to themes. */
  readonly beginsWithDesigns?: boolean;
  readonly covers: readonly CoverInfo[];
  readonly papers: readonly ProductOption[];
  readonly envelopes: readonly ProductOption[];
  /** Where the pictures of the maker's signs show something, by their files, in parts of their sides. */
  readonly signs?: Readonly<Record<string, Box>>;
  /** As the shop wrote them: each reader says what it accepts. */
  readonly settings: Readonly<Partial<Record<Right | keyof ProductSettings, unknown>>>;
}

/** A paper or an envelope that the product can be ordered with. Its price is the price service's. */
export interface ProductOption {
  readonly code: string;
  readonly name: string;
  readonly description: string;
  readonly isDefault: boolean;
  /** How a paper looks in 3D, as JSON. */
  readonly colorCode?: string;
}

export interface CoverInfo {
  readonly coverCode: string;
  readonly coverType: string;
  readonly isDefault: boolean;
  readonly title: string;
  readonly description: string;
  /** File name of the cover's picture. */
  readonly thumb: string;
  /** One half of the unfolded cover. */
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
