import type { DesignPackSummary, PackColour as StoredColour, PackFont, PackResource } from '#web/api/records/packs';
import type { Frame } from '../../placement/looks';
import type { Align } from '../../placement/placement';
import { withoutVariant } from '../../placement/shape-variants';
import type { Size } from '../../project';
import { withSign } from './palette';

/** Which pages of a book something suits: the left ones, the right ones, both, or only a spread as a whole. */
export type Suits = 'L' | 'R' | 'LR' | 'S';

interface PackPart {
  /** May be put on pages without asking. */
  readonly isAutomatic: boolean;
  readonly opacity: number;
}

export interface PackColour extends PackPart {
  readonly fill: string;
  readonly suits: Suits;
  /** A colour in which texts can be read on it. */
  readonly textFill?: string;
}

/** All that a page's ground takes from a colour. */
export type GroundColour = Pick<PackColour, 'fill' | 'opacity' | 'textFill'>;

/** `size` is the picture's own, in pixels. */
interface PackPicture extends PackPart {
  readonly file: string;
  readonly size: Size;
}

export interface PackOverlay extends PackPicture {
  readonly suits: Suits;
  readonly suitsCover: boolean;
  /** Behind the photos instead of above them. */
  readonly isBehind: boolean;
  /** The part of the picture that stays where the page has another shape. */
  readonly across: Align;
  readonly down: Align;
  /** Where there is something to be seen, cell by cell and row by row, once somebody has looked. */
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
  /** The frame with a picture in it, to choose from. */
  readonly thumb: string;
}

/** Colours, pictures and faces that go together. */
export interface Pack {
  readonly code: string;
  readonly name: string;
  readonly colours: readonly PackColour[];
  readonly overlays: readonly PackOverlay[];
  readonly stickers: readonly PackSticker[];
  readonly masks: readonly PackMask[];
  readonly frames: readonly PackFrame[];
  /** Faces by what they are for. */
  readonly faces: Readonly<Partial<Record<'body' | 'photo' | 'header' | 'footer', string>>>;
}

/** What the list of packs shows of one. */
export interface PackCard {
  readonly code: string;
  readonly name: string;
  readonly tag: string;
  readonly overlay?: string;
  readonly sticker?: string;
  readonly across: Align;
  readonly down: Align;
  /** The colour of its card first. */
  readonly colours: readonly string[];
}

/** As the shop answers it; a pack that lacks a kind of things may lack its list. */
export type StoredPack = { readonly packCode: string; readonly packName: string } & Partial<{
  readonly BACKGROUNDCOLOR: readonly StoredColour[];
  readonly OVERLAY: readonly PackResource[];
  readonly CLIPARTS: readonly PackResource[];
  readonly MASKS: readonly PackResource[];
  readonly FRAMES: readonly PackResource[];
  readonly packFonts: Partial<Record<keyof Pack['faces'], PackFont>>;
}>;

const aligns: Readonly<Record<string, Align>> = { L: 'start', T: 'start', R: 'end', B: 'end' };
/** What the shop's letters for both directions mean. */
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
