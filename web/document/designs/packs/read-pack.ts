import type { DesignPackSummary, PackColour as StoredColour, PackFont, PackResource } from '#web/api/records/packs';
import type { Frame } from '../../placement/looks';
import type { Align } from '../../placement/placement';
import { withoutVariant } from '../../placement/shape-variants';
import type { Size } from '../../project';
import { withSign } from './palette';

/** The pages of a book that an item suits: left ones, right ones, both, or only a whole spread. */
export type Suits = 'L' | 'R' | 'LR' | 'S';

interface PackPart {
  /** The program may use it on pages without asking the customer. */
  readonly isAutomatic: boolean;
  readonly opacity: number;
}

export interface PackColour extends PackPart {
  readonly fill: string;
  readonly suits: Suits;
  /** A text colour that is readable on this colour. */
  readonly textFill?: string;
}

/** The parts of a colour that the background of a page needs. */
export type GroundColour = Pick<PackColour, 'fill' | 'opacity' | 'textFill'>;

/** `size` is the size of the picture in pixels. */
interface PackPicture extends PackPart {
  readonly file: string;
  readonly size: Size;
}

export interface PackOverlay extends PackPicture {
  readonly suits: Suits;
  readonly suitsCover: boolean;
  /** Behind the photos instead of above them. */
  readonly isBehind: boolean;
  /** The part of the picture that stays visible if the page has another shape. */
  readonly across: Align;
  readonly down: Align;
  /** Whether something is visible in each cell of the picture, row by row. Missing until it was examined. */
  readonly seen?: readonly boolean[];
}

export interface PackSticker extends PackPicture {
  readonly rotation: number;
}

export interface PackMask {
  readonly file: string;
  readonly name: string;
}

export interface PackFrame extends Frame {
  /** A preview of the frame with a picture in it. */
  readonly thumb: string;
}

/** A themed set of colours, pictures and typefaces. */
export interface Pack {
  readonly code: string;
  readonly name: string;
  readonly colours: readonly PackColour[];
  readonly overlays: readonly PackOverlay[];
  readonly stickers: readonly PackSticker[];
  readonly masks: readonly PackMask[];
  readonly frames: readonly PackFrame[];
  /** Typefaces by purpose. */
  readonly faces: Readonly<Partial<Record<'body' | 'photo' | 'header' | 'footer', string>>>;
}

/** A pack as it appears in the list of packs. */
export interface PackCard {
  readonly code: string;
  readonly name: string;
  readonly tag: string;
  readonly overlay?: string;
  readonly sticker?: string;
  readonly across: Align;
  readonly down: Align;
  /** The first one is the colour of the pack's card in the list. */
  readonly colours: readonly string[];
}

/** A pack in the shop's reply. The list of a kind that the pack doesn't have may be missing. */
export type StoredPack = { readonly packCode: string; readonly packName: string } & Partial<{
  readonly BACKGROUNDCOLOR: readonly StoredColour[];
  readonly OVERLAY: readonly PackResource[];
  readonly CLIPARTS: readonly PackResource[];
  readonly MASKS: readonly PackResource[];
  readonly FRAMES: readonly PackResource[];
  readonly packFonts: Partial<Record<keyof Pack['faces'], PackFont>>;
}>;

const aligns: Readonly<Record<string, Align>> = { L: 'start', T: 'start', R: 'end', B: 'end' };
/** The alignment for one of the shop's letters, in either direction. */
export const alignOf = (letter: string | undefined): Align => aligns[letter ?? ''] ?? 'middle';
const isYes = (word: string | undefined): boolean => word?.trim().toLowerCase() === 'yes';
const colourOf = (text: string | undefined): string => (text?.trim() ? withSign(text) : '');
const suitsOf = (letters: string | undefined): Suits =>
  letters && /^(S|L|R)$/.test(letters) ? (letters as Suits) : 'LR';

const partOf = ({ isAutodesign, transparency }: Pick<StoredColour, 'isAutodesign' | 'transparency'>): PackPart => ({
  isAutomatic: isYes(isAutodesign),
  opacity: transparency ? Math.min(Math.max(Number(transparency) / 100 || 0, 0), 1) : 1,
});

const pictureOf = (resource: PackResource): PackPicture => ({
  ...partOf(resource),
  file: resource.thumbImage || resource.resourceValue,
  size: {
    width: Number(resource.resourceWidth || resource.ImageWidth) || 0,
    height: Number(resource.resourceHeight || resource.ImageHeight) || 0,
  },
});

export function readPack(stored: StoredPack): Pack {
  const list = <T>(value: readonly T[] | undefined): readonly T[] => (Array.isArray(value) ? value : []);
  const named = (resources: readonly PackResource[] | undefined) =>
    list(resources).filter(({ thumbImage, resourceValue }) => thumbImage || resourceValue);
  const { body, photo, header, footer } = stored.packFonts ?? {};
  return {
    code: stored.packCode,
    name: stored.packName,
    colours: list(stored.BACKGROUNDCOLOR).map((colour) => ({
      ...partOf(colour),
      fill: colourOf(colour.hexCode),
      suits: suitsOf(colour.applyOnPage),
      textFill: colourOf(colour.backgroundTextColor) || undefined,
    })),
    overlays: named(stored.OVERLAY).map((overlay) => ({
      ...pictureOf(overlay),
      suits: suitsOf(overlay.applyOnPage),
      suitsCover: isYes(overlay.applyOnCover),
      isBehind: overlay.depth.toLowerCase() === 'back',
      across: alignOf(overlay.horigentalAlignment),
      down: alignOf(overlay.verticalAlignment),
    })),
    stickers: named(stored.CLIPARTS).map((sticker) => ({
      ...pictureOf(sticker),
      rotation: Number(sticker.rotation) || 0,
    })),
    masks: named(stored.MASKS).map((mask) => ({ file: withoutVariant(pictureOf(mask).file), name: mask.name })),
    frames: list(stored.FRAMES).flatMap(({ thumbImage, maskResourceFile, overlayResourceFile, orientations }) =>
      thumbImage
        ? {
            thumb: thumbImage,
            maskFile: withoutVariant(maskResourceFile || thumbImage),
            overlayFile: withoutVariant(overlayResourceFile || thumbImage),
            orientations: orientations || undefined,
          }
        : [],
    ),
    faces: { body: body?.name, photo: photo?.name, header: header?.name, footer: footer?.name },
  };
}

export function readPackCard(stored: DesignPackSummary): PackCard {
  const first = colourOf(stored.BACKGROUNDCOLOR_resourceValue);
  const others = stored.BACKGROUNDCOLOR_allHexCodes.split(',').map(colourOf);
  return {
    code: stored.packCode,
    name: stored.packName,
    tag: stored.tagCode,
    overlay: stored.OVERLAY_resourceValue || undefined,
    sticker: stored.CLIPARTS_resourceValue || undefined,
    across: alignOf(stored.OVERLAY_horigentalAlignment),
    down: alignOf(stored.OVERLAY_verticalAlignment),
    colours: [...new Set([first, ...others])].filter(Boolean),
  };
}
