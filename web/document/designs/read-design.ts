import type { PhotoRecord } from '../photo-record';
import type { Edits } from '../placement/placement';

/** An object of a design. Lengths are in centimetres from the corner of its sheet, including the bleed. */
export interface DesignElement extends Partial<Edits> {
  readonly type: 'background' | 'overlay' | 'clipart' | 'text' | 'image';
  readonly src: string;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /** Size of the whole picture. */
  readonly iw: number;
  readonly ih: number;
  /** The position of the box's corner inside the picture. Without it, the box shows the middle of the picture. */
  readonly cx?: number;
  readonly cy?: number;
  /** Rotation of the picture itself by quarter turns, in degrees. */
  readonly r?: number;
  /** Covers the whole spread. */
  readonly is: boolean;
  /** Angle in degrees. */
  readonly a: number;
  readonly ol?: boolean;
  readonly cl?: boolean;
  readonly aoul?: boolean;
  readonly acul?: boolean;
  /** Whether the element has a bubble that explains what can be done with it. `true` by default. */
  readonly bda?: boolean;
  readonly sn?: string;
  /** The photo in a holder that the customer can't change. `src` is its name. */
  readonly photo?: PhotoRecord;
  /** The border of a photo, or its mask. */
  readonly stroke?: string;
  readonly strokeWidth?: number;
  readonly mask?: string;
  readonly pt: string;
  readonly isPT: boolean;
  readonly text_type?: string;
  /** Typeface, font size in points, and colour without "#". */
  readonly f: string;
  readonly fs: number;
  readonly fc: string;
  /** The colour behind a text, without "#". */
  readonly backgroundColor?: string;
  readonly textAlign?: 'left' | 'center' | 'right';
}

/** A side of a design. For one half of a spread, the size is that of the whole spread. */
export interface DesignSheet {
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /** The width of the spine for which a book's cover was drawn. */
  readonly spine?: number;
  readonly elements: readonly DesignElement[];
  /** Customers can't add photos. */
  readonly isLocked?: boolean;
}

/** A finished page of a theme. */
export interface Design {
  readonly id: string;
  readonly isForCover: boolean;
  readonly isSpread: boolean;
  /** The design has its own photo holders, which replace those of the page. */
  readonly hasHolders: boolean;
  /** Two sheets for a spread, otherwise one for each page of the product. */
  readonly sheets: readonly DesignSheet[];
}

/** Names of the photos that belong to designs. */
export const photosOfDesigns = (designs: readonly Design[]): readonly string[] => [
  ...new Set(
    designs.flatMap(({ sheets }) =>
      sheets.flatMap(({ elements }) => elements.filter(hasOwnPhoto).map(({ src }) => src)),
    ),
  ),
];

const hasOwnPhoto = ({ type, cl, src }: DesignElement): boolean => type === 'image' && !!cl && !!src;

/** Adds the photos that belong to a design, if they could be loaded. */
export const withOwnPhotos = (design: Design, photos: readonly PhotoRecord[]): Design => ({
  ...design,
  sheets: design.sheets.map((sheet) => ({
    ...sheet,
    elements: sheet.elements.map((element) =>
      hasOwnPhoto(element)
        ? { ...element, photo: photos.find(({ ID, Image }) => ID === element.src || Image === element.src) }
        : element,
    ),
  })),
});

interface StoredSheet {
  readonly w: number;
  readonly h: number;
  readonly b: number;
  readonly s?: number;
  readonly isLockedPage?: boolean;
  readonly elements?: readonly DesignElement[];
}

interface StoredDesign {
  readonly ID: string;
  readonly layoutType: string;
  readonly isDesignSet: string;
  readonly isDefault: string;
  readonly status: string;
  readonly json: string;
}

/** The designs with which a theme begins, without invalid ones and sets, which only customers choose. */
export const readDesigns = (records: readonly StoredDesign[]): Design[] =>
  records
    .filter(({ isDefault, status, layoutType }) => isDefault === 'Yes' && status === 'Active' && layoutType !== 'set')
    .flatMap((record) => readDesign(record) ?? []);

export const isForCover = ({ layoutType }: Pick<StoredDesign, 'layoutType'>): boolean => layoutType.includes('cover');

export function readDesign(record: StoredDesign): Design | undefined {
  let stored: Partial<Record<'left' | 'right' | 'cover', StoredSheet>> & { pages?: readonly StoredSheet[] };
  try {
    stored = JSON.parse(record.json) as typeof stored;
  } catch {
    return undefined;
  }
  const { left, right, cover, pages } = stored;
  const sheet = ({ w, h, b, isLockedPage, elements = [] }: StoredSheet, across = 1): DesignSheet => ({
    width: across * w + 2 * b,
    height: h + 2 * b,
    bleed: b,
    elements,
    ...(isLockedPage && { isLocked: true }),
  });
  const sheets =
    left && right
      ? [sheet(left, 2), sheet(right, 2)]
      : cover
        ? // The size of a cover already includes its bleed.
          [{ width: cover.w, height: cover.h, bleed: cover.b, spine: cover.s, elements: cover.elements ?? [] }]
        : (pages ?? []).map((page) => sheet(page));
  // A design without a size can't be scaled to a page.
  if (!sheets.length || !sheets.every(({ width, height }) => width > 0 && height > 0)) return undefined;
  return {
    id: record.ID,
    isForCover: isForCover(record),
    isSpread: !!(left && right),
    hasHolders: record.isDesignSet === 'Yes',
    sheets,
  };
}
