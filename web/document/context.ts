import { PhotoRecord } from './photo-record';

/** What a project is read, drawn, checked and priced with. Read-only; each editor makes one when it opens. */
export interface ProjectContext {
  readonly product: ProductInfo;
  readonly albumCode: string;
  /** The photo of that stored name, or nothing when the customer's library no longer has it. */
  photo(image: string): PhotoRecord | undefined;
}

export type EditorType = 'CALENDAR' | 'BOOK' | 'RETRO' | 'PRINT' | 'ADVENT' | 'INPAGE';

/** A product as the page core needs it, read once from the shop's reply. Lengths in centimetres. */
export interface ProductInfo {
  readonly id: string;
  readonly productCode: string;
  readonly name: string;
  /** Product kind, as in "PHOTOBOOK". */
  readonly preview: string;
  readonly previewType: string;
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  readonly minPage: number;
  readonly maxPage: number;
  /** Page counts that can be ordered, ascending. */
  readonly pageRange: readonly number[];
  readonly dpi: number;
  /** Below `ldpi` a photo is too poor to print, below `hdpi` it is at the limit. */
  readonly ldpi: number;
  readonly hdpi: number;
  readonly layoutGroupCode: string;
  readonly idpageGroupCode: string;
  readonly defaultTheme: string;
  readonly covers: readonly CoverInfo[];
  readonly settings: Readonly<Record<string, unknown>>;
}

export interface CoverInfo {
  readonly coverCode: string;
  readonly coverType: string;
  readonly isDefault: boolean;
  readonly title: string;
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
