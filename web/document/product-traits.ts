import type { ProductKind } from './context';

/** What the rules of all rooms ask of a kind of product. */
export interface ProductTraits {
  readonly kind: ProductKind;
  /** The inner sides of the cover are printed pages; otherwise they are glued to it. */
  readonly printsInsides: boolean;
  /** Customers are told the two pages inside the cover, though a project doesn't count them and nobody pays them. */
  readonly tellsInsides: boolean;
  /** The cover is ready-made, and shows what is printed through a window in its front. */
  readonly hasWindow: boolean;
  /** Rings hold its sheets, which never lie in one piece across the middle. */
  readonly isRingBound: boolean;
  /** A cover without a spine shows where it is folded. */
  readonly showsFold: boolean;
  /** A month is half of a page, the other half a photo. The front is one page more, which costs nothing. */
  readonly hasPhotoPages: boolean;
  /** All months stand on one page, without a front. */
  readonly isWholeYear: boolean;
  /** Projects are pictured by their front, others by their first page. */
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

/** By the shop's codes, which it calls `preview`. */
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

export const traitsOf = (preview: string): ProductTraits => products[preview] ?? singlePage;

/** How a product of that code is edited. */
export const productKind = (preview: string): ProductKind => traitsOf(preview).kind;

/** Counted by prints instead of copies. */
export const isSoldByPrint = (preview: string): boolean => ['PRINT', 'RETRO'].includes(productKind(preview));
