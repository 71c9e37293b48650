import type { ProductKind } from './context';

/** The traits of a kind of product that rules throughout the program depend on. */
export interface ProductTraits {
  readonly kind: ProductKind;
  /** The inner sides of the cover are printed. Otherwise end sheets are glued to them. */
  readonly printsInsides: boolean;
  /** Customers see a page count that includes the two inner sides of the cover, which cost nothing. */
  readonly countsInsides: boolean;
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
  /** The pages of an advent calendar: the front with the doors, the pictures behind them, and a text on the back. */
  readonly adventPages?: readonly ('title' | 'doors' | 'back')[];
  /** A card with two leaves. Its second and third page face each other. */
  readonly isFoldedCard: boolean;
  /** The product stands on a table. Others hang on a wall, or lie there. */
  readonly stands: boolean;
  /** Pages are designed inside a picture of the product, such as a mug. */
  readonly isShownAround: boolean;
  /** The picture of a project shows its front instead of its first page. */
  readonly isPicturedByFront: boolean;
  /** My Projects offers a preview. */
  readonly isPreviewed: boolean;
  /** Who may invite others to a project. */
  readonly isSharedBy: 'everybody' | 'owner' | 'nobody';
}

/** Cards, posters, wall pictures and presents. */
const singlePage: ProductTraits = {
  kind: 'INPAGE',
  printsInsides: false,
  countsInsides: false,
  hasWindow: false,
  isRingBound: false,
  showsFold: false,
  hasPhotoPages: false,
  isWholeYear: false,
  isFoldedCard: false,
  stands: false,
  isShownAround: false,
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
  'SOFTBOOK-': { ...softBook, countsInsides: true },
  RINGBOOK: { ...softBook, countsInsides: true, isRingBound: true, isPreviewed: false },
  MINIBOOK: { ...singlePage, isPicturedByFront: true, isPreviewed: true },
  WALLCALENDAR: photoCalendar,
  DESKCALENDAR: { ...photoCalendar, stands: true },
  YEARCALENDAR: { ...plainCalendar, isWholeYear: true, isPreviewed: true },
  YEARPLANNER: plainCalendar,
  FAMILYCALENDAR: plainCalendar,
  RETRO: { ...singlePage, kind: 'RETRO' },
  PRINT: { ...singlePage, kind: 'PRINT' },
  ADVENTSCAL: { ...singlePage, adventPages: ['title', 'doors', 'back'] },
  'ADVENTSCAL-FRONT': { ...singlePage, adventPages: ['title', 'back'] },
  'ADVENTSCAL-PICTURES': { ...singlePage, adventPages: ['doors', 'back'] },
  BILET: { ...singlePage, isFoldedCard: true, stands: true },
  'CARD-SINGLE': singlePage,
  BIZCARD: singlePage,
  CANVAS: singlePage,
  ACRYLICBOARD: singlePage,
  ALUDIBOND: singlePage,
  FOAMBOARD: singlePage,
  MASKEDPAGE: { ...singlePage, isShownAround: true },
  MUG: singlePage,
  MOUSEPAD: singlePage,
  PUZZLE: singlePage,
  GIFTBOX: singlePage,
};

/** The codes of all kinds of products that the program knows. */
export const knownPreviews: readonly string[] = Object.keys(products);

const reported = new Set<string>();

/** The traits of a kind of product. An unknown kind counts as a wall picture and is reported once. */
export function traitsOf(preview: string): ProductTraits {
  const known = products[preview];
  if (!known && preview && !reported.has(preview)) {
    reported.add(preview);
    console.warn(`"${preview}" isn't in the table of products, so it is treated as a wall picture.`);
  }
  return known ?? singlePage;
}

/** The way in which a product is edited, by its `preview` code. */
export const productKind = (preview: string): ProductKind => traitsOf(preview).kind;

/** Whether the pages hang or stand on a coil through their upper edge. */
export const hasCoil = (preview: string): boolean =>
  productKind(preview) === 'CALENDAR' && !traitsOf(preview).isWholeYear;

/** Whether the quantity of a product counts prints instead of copies of the project. */
export const isSoldByPrint = (preview: string): boolean => ['PRINT', 'RETRO'].includes(productKind(preview));
