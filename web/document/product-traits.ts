import type { ProductKind } from './context';

/** The traits of a kind of product that rules throughout the program depend on. */
export interface ProductTraits {
  readonly kind: ProductKind;
  /** The inner sides of the cover are printed. Otherwise end sheets are glued to them. */
  readonly printsInsides: boolean;
  /** Customers see a page count that includes the two inner sides of the cover, which cost nothing. */
  readonly tellsInsides: boolean;
  /** The cover is ready-made, with a window in its front through which the print is visible. */
  readonly hasWindow: boolean;
  /** The book is bound with rings, so no sheet reaches across its middle. */
  readonly isRingBound: boolean;
  /** The editor marks the fold of a cover that has no spine. */
  readonly showsFold: boolean;
  /** Each month shares its page with a photo. The front is an additional page that costs nothing. */
  readonly hasPhotoPages: boolean;
  /** All months are on one page, and there is no front. */
  readonly isWholeYear: boolean;
  /** The picture of a project shows its front instead of its first page. */
  readonly isPicturedByFront: boolean;
  /** My Projects offers a preview. */
  readonly isPreviewed: boolean;
  /** Who may invite others to a project. */
  readonly isSharedBy: 'everybody' | 'owner' | 'nobody';
}

/** Cards, posters, wall pictures, presents and advent calendars. */
const singlePage: ProductTraits = {
  kind: 'INPAGE',
  printsInsides: false,
  tellsInsides: false,
  hasWindow: false,
  isRingBound: false,
  showsFold: false,
  hasPhotoPages: false,
  isWholeYear: false,
  isPicturedByFront: false,
  isPreviewed: false,
  isSharedBy: 'nobody',
};
const plainBook: ProductTraits = { ...singlePage, kind: 'BOOK' };
const plainCalendar: ProductTraits = { ...singlePage, kind: 'CALENDAR' };
const book: ProductTraits = { ...plainBook, isPicturedByFront: true, isPreviewed: true, isSharedBy: 'everybody' };
/** A book with a soft cover. */
const softBook: ProductTraits = { ...book, printsInsides: true, showsFold: true };
const photoCalendar: ProductTraits = {
  ...plainCalendar,
  hasPhotoPages: true,
  isPicturedByFront: true,
  isPreviewed: true,
};

/** By the shop's code of the kind of product, which is called `preview`. */
const products: Readonly<Record<string, ProductTraits>> = {
  PHOTOBOOK: book,
  'PHOTOBOOK-': { ...book, showsFold: true },
  ALBUMBOOK: { ...book, isSharedBy: 'owner' },
  'ALBUMBOOK-': plainBook,
  'ALBUMBOOK-PRO-LINE': { ...book, hasWindow: true },
  SOFTBOOK: softBook,
  'SOFTBOOK-': { ...softBook, tellsInsides: true },
  RINGBOOK: { ...softBook, tellsInsides: true, isRingBound: true, isPreviewed: false },
  MINIBOOK: { ...singlePage, isPicturedByFront: true, isPreviewed: true },
  WALLCALENDAR: photoCalendar,
  DESKCALENDAR: photoCalendar,
  YEARCALENDAR: { ...plainCalendar, isWholeYear: true, isPreviewed: true },
  YEARPLANNER: plainCalendar,
  FAMILYCALENDAR: plainCalendar,
  RETRO: { ...singlePage, kind: 'RETRO' },
  PRINT: { ...singlePage, kind: 'PRINT' },
};

/** The codes of all kinds of products that the program knows. */
export const knownPreviews: readonly string[] = Object.keys(products);

export const traitsOf = (preview: string): ProductTraits => products[preview] ?? singlePage;

/** The way in which a product is edited, by its `preview` code. */
export const productKind = (preview: string): ProductKind => traitsOf(preview).kind;

/** Whether the pages hang or stand on a coil through their upper edge. */
export const hasCoil = (preview: string): boolean =>
  productKind(preview) === 'CALENDAR' && !traitsOf(preview).isWholeYear;

/** Whether the quantity of a product counts prints instead of copies of the project. */
export const isSoldByPrint = (preview: string): boolean => ['PRINT', 'RETRO'].includes(productKind(preview));
