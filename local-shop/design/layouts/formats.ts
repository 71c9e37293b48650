/** Dimensions of a page in centimetres. */
export interface Format {
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  readonly margin: number;
  /** Distance between photos. */
  readonly gap: number;
}

/** A book's cover, laid flat with the spine between its two sides. Width and height are those of one side. */
export interface CoverFormat extends Format {
  readonly spine: number;
  /** Width of the fold beside the spine. */
  readonly hinge: number;
}

const page = (width: number, height: number, more: Partial<Format> = {}): Format => {
  const shorter = Math.min(width, height);
  return { width, height, bleed: 0.3, margin: 0.083 * shorter, gap: 0.024 * shorter, ...more };
};

/** One page size for each group of layouts. The editors stretch the layouts to the size of the product. */
export const formats: Readonly<Record<string, Format>> = {
  BOOK_SQ: page(21, 21),
  BOOK_LS: page(28, 21),
  BOOK_PT: page(21, 28),
  WALL_SQ: page(30, 30),
  WALL_LS: page(45, 30),
  WALL_PT: page(30, 45),
  CARD_LS: page(14.8, 10.5),
  CARD_PT: page(10.5, 14.8),
  CAL_WALL: page(21, 29.7),
  CAL_DESK: page(21, 14.8),
  CAL_YEAR: page(42, 59.4),
  RETRO: page(8.8, 10.7, { bleed: 0, margin: 0.6 }),
  PRINT: page(15, 10),
  // Areas for photos on calendar pages whose months the editor draws: a tall one, and one above a family planner.
  CAL_PHOTO: page(21, 18.4),
  CAL_STRIP: page(21, 10),
  ADVENT: page(30, 37),
  MUG: page(20, 9, { bleed: 0.2 }),
  // Area for photos beside the month of a landscape calendar.
  CAL_BESIDE: page(18.4, 21),
};

const covers = {
  hardcover: { over: 0.4, bleed: 1.5, spine: 1.2, hinge: 0.8 },
  softcover: { over: 0, bleed: 0.3, spine: 0.4, hinge: 0.3 },
};

/** The cover of a book with pages of this format. Hard covers extend beyond the pages. */
export function coverOf(format: Format, kind: keyof typeof covers): CoverFormat {
  const { over, ...cover } = covers[kind];
  return { ...format, width: format.width + over, height: format.height + 2 * over, ...cover };
}
