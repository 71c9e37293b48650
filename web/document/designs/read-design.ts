import type { PhotoRecord } from '../photo-record';
import type { Edits } from '../placement/placement';

/** One thing on a design. Lengths in centimetres from the corner of its sheet, bleed included. */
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
  /** How far the corner of the box lies inside the picture; in its middle where they are missing. */
  readonly cx?: number;
  readonly cy?: number;
  /** Quarter turns of the picture itself, in degrees. */
  readonly r?: number;
  /** Covers the whole spread. */
  readonly is: boolean;
  /** Degrees. */
  readonly a: number;
  readonly ol?: boolean;
  readonly cl?: boolean;
  readonly aoul?: boolean;
  readonly acul?: boolean;
  /** A bubble tells what can be done with it, unless this is false. */
  readonly bda?: boolean;
  readonly sn?: string;
  /** What a place shows that the customer can't change; `src` names it. */
  readonly photo?: PhotoRecord;
  /** The border of a photo, or its mask. */
  readonly stroke?: string;
  readonly strokeWidth?: number;
  readonly mask?: string;
  readonly pt: string;
  readonly isPT: boolean;
  readonly text_type?: string;
  /** Face, size in points, colour without "#". */
  readonly f: string;
  readonly fs: number;
  readonly fc: string;
  /** Behind a text, without "#". */
  readonly backgroundColor?: string;
  readonly textAlign?: 'left' | 'center' | 'right';
}

/** A side of a design. The sheet of a spread's half is the whole spread. */
export interface DesignSheet {
  readonly width: number;
  readonly height: number;
  readonly bleed: number;
  /** Width of the spine for which a book's cover was drawn. */
  readonly spine?: number;
  readonly elements: readonly DesignElement[];
  /** No photo may be added. */
  readonly isLocked?: boolean;
}

/** A finished page of a theme. */
export interface Design {
  readonly id: string;
  readonly isForCover: boolean;
  readonly isSpread: boolean;
  /** Replaces the photo holders of the page. */
  readonly hasHolders: boolean;
  /** Two sheets for a spread; else one for each page of the product. */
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

/** The design with those of its photos that could be had. */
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

/** The designs with which a theme begins; one that can't be read is left out. A set is chosen by hand alone. */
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
        ? // A cover's own size has its bleed already.
          [{ width: cover.w, height: cover.h, bleed: cover.b, spine: cover.s, elements: cover.elements ?? [] }]
        : (pages ?? []).map((page) => sheet(page));
  // What has no size can't be brought to another one.
  if (!sheets.length || !sheets.every(({ width, height }) => width > 0 && height > 0)) return undefined;
  return {
    id: record.ID,
    isForCover: isForCover(record),
    isSpread: !!(left && right),
    hasHolders: record.isDesignSet === 'Yes',
    sheets,
  };
}
