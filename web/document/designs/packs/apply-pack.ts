import { mapObjects, mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import { sidesOf } from '../../layout/sides';
import { oneOf } from '../../layout/search';
import { titleOf } from '../../pages/cover-title';
import { lookOf, looksInUse, withoutLook } from '../../placement/looks';
import { boundsOf } from '../../placement/bounds';
import { overlapOf } from '../../placement/push-neighbours';
import { fitSize } from '../../placement/placement';
import { withoutVariant } from '../../placement/shape-variants';
import { getEditorType } from '../../product-rules';
import type { Background, Page, PageObject, Photo, Project, Text } from '../../project';
import { isSticker, newBackground, newClipart, type Side } from '../../templates';
import { styleOfFace } from '../../texts/fonts';
import { roleOf } from '../../texts/text-roles';
import { withFamily } from '../../texts/text-styles';
import { groundOf } from '../readable-texts';
import { blankTheme } from '../theme-list';
import { isGrey } from './palette';
import type { GroundColour, Pack, PackColour, PackOverlay, PackSticker, Suits } from './read-pack';
import { isContent, isPanorama, suitsContent, withPackOverlay } from './screens';

/** What a page gets from a pack. Of a book's spread each half can have its own. */
interface Dress {
  readonly colours: Partial<Record<Side, PackColour>>;
  readonly overlays: Partial<Record<Side, PackOverlay>>;
  readonly sticker?: PackSticker;
}

export interface Dressing {
  readonly product: ProductInfo;
  /** The two pages of a spread have the same colour and overlay, or each its own where no photo joins them. */
  readonly spreads: 'alike' | 'varied';
}

/**
 * The project in the colours, overlays and faces of a pack. Each page gets its own dress, and the same one each time. They
 * replace those of the pack or theme before; the customer's own pictures stay. `pageIds` limits it to pages that are new.
 */
export function applyPack(project: Project, pack: Pack, dressing: Dressing, pageIds?: readonly string[]): Project {
  const dressed = mapPages(project, (page) => {
    if (pageIds && !pageIds.includes(page.id)) return page;
    const dress = chooseDress(project, page, pack, dressing);
    const bare = { ...page, idPageId: undefined, objects: page.objects.filter((object) => !isDesign(object, page)) };
    return withPackFaces(withSticker(withDress(bare, dress), dress.sticker), pack);
  });
  const design = { ...project.design, packCode: pack.code };
  // A whole project in a pack no longer wears the theme that it began with.
  return { ...dressed, design: pageIds || !design.themeId ? design : { ...design, themeId: blankTheme } };
}

const isDesign = ({ elementType, owner, name, ...object }: PageObject, { idPageId }: Page): boolean =>
  name === STICKER ||
  (!!idPageId && elementType === 'clipart' && !isSticker({ name })) ||
  ((elementType === 'background' || elementType === 'overlay') &&
    !(owner === 'user' && 'currentImageName' in object && object.currentImageName));

function chooseDress(project: Project, page: Page, pack: Pack, { product, spreads }: Dressing): Dress {
  const random = chanceOf(page);
  const automatic = <T extends { isAutomatic: boolean }>(list: readonly T[]) => list.filter((each) => each.isAutomatic);
  const [colours, overlays] = [automatic(pack.colours), automatic(pack.overlays)];
  const pick = <T extends { suits: Suits }>(list: readonly T[], ...suits: Suits[]) =>
    oneOf(suits.length ? list.filter((each) => suits.includes(each.suits)) : list, random);
  const fittingOn = (...sides: readonly Side[]) =>
    overlays.filter((overlay) => sides.every((side) => suitsContent(overlay, page, side)));
  if (page.kind !== 'spread') {
    const fitting = fittingOn('spread').filter(({ suitsCover }) => page.kind !== 'cover' || suitsCover);
    return { colours: { spread: pick(colours) }, overlays: { spread: pick(fitting) } };
  }
  const [side, second] = sidesOf(project, page, product);
  if (!second) {
    const letter = side === 'right' ? 'R' : 'L';
    return {
      colours: { [side!]: pick(colours, letter, 'LR') },
      overlays: { [side!]: pick(fittingOn(side!), letter, 'LR') },
    };
  }
  const [left, right, both] = [fittingOn('left'), fittingOn('right'), fittingOn('left', 'right')];
  if (spreads === 'alike' || page.objects.some((object) => isPanorama(object, page))) {
    const colour = pick(colours, 'S', 'LR') ?? pick(colours);
    return { colours: bySide(colour), overlays: bySide(pick(both, 'S', 'LR') ?? pick(both)) };
  }
  const halves = { left: pick(pack.colours, 'L', 'LR', 'S'), right: pick(pack.colours, 'R', 'LR', 'S') };
  const common = random() < 0.5 ? pick(both, 'LR', 'S') : undefined;
  if (common) return { colours: halves, overlays: bySide(common) };
  return {
    colours: halves,
    overlays: { left: pick(left, 'L') ?? pick(left, 'LR'), right: pick(right, 'R') ?? pick(right, 'LR') },
    sticker: random() < 0.25 ? pack.stickers[0] : undefined,
  };
}

/** As good as chance, but the same for a page each time. */
function chanceOf({ id }: Page): () => number {
  let state = Array.from(id).reduce((sum, letter) => Math.imul(sum ^ letter.charCodeAt(0), 0x01000193), 0x811c9dc5);
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + 0x6d2b79f5) | 0;
    return ((state ^ (state >>> 13)) >>> 0) / 2 ** 32;
  };
}

const bySide = <T extends { suits: Suits }>(part: T | undefined): Partial<Record<Side, T>> => {
  if (!part) return {};
  if (part.suits === 'S') return { spread: part };
  return { ...(part.suits !== 'R' && { left: part }), ...(part.suits !== 'L' && { right: part }) };
};

/** A page that shows a picture of the customer's as its background keeps it in place of a colour. */
function withDress(page: Page, { colours, overlays }: Dress): Page {
  const own = page.objects.filter(({ elementType }) => elementType === 'background').map(({ name }) => name);
  return (['spread', 'left', 'right'] as const).reduce((next, side) => {
    const colour = own.includes(newBackground(page, side).name) ? undefined : colours[side];
    const coloured = colour ? withPackColour(next, side, colour) : next;
    return overlays[side] ? withPackOverlay(coloured, side, overlays[side]) : coloured;
  }, page);
}

/**
 * Another colour for a page or one half of a spread, or none. Dark and light texts on it take the one that goes with it; those
 * on a photo or a band of their own have nothing to do with it.
 */
export function withPackColour(page: Page, side: Side, colour: GroundColour | undefined): Page {
  const plain = newBackground(page, side);
  const others = page.objects.filter(({ name }) => name !== plain.name);
  if (!colour) return { ...page, objects: others };
  const { fill, opacity, textFill } = colour;
  const background: Background = { ...plain, fill, ...(opacity < 1 && { opacity }) };
  const place = others.findLastIndex((object) => object.elementType === 'background' && !object.currentImageName) + 1;
  const coloured = others.toSpliced(place, 0, background);
  const objects = coloured.map((object) =>
    textFill && object.elementType === 'text' && isGrey(object.fill) && groundOf(object, coloured) === background
      ? { ...object, fill: textFill }
      : object,
  );
  return { ...page, objects };
}

/** A page has one sticker of its pack's at most, known by this name. */
const STICKER = 'pack-clipart';

/** In the lower outer corner of a right page, where nothing lies yet. */
function withSticker(page: Page, sticker: PackSticker | undefined): Page {
  if (!sticker) return page;
  const { width, height } = fitSize(sticker.size, { width: page.width / 12, height: page.height / 6 });
  const margin = page.width / 40;
  const box = { left: page.width - margin - width, top: page.height - margin - height, width, height };
  if (page.objects.some((object) => isContent(object) && overlapOf(box, boundsOf(object)))) return page;
  return { ...page, objects: [...page.objects, { ...newClipart(sticker.file, box), name: STICKER }] };
}

/** Texts with a role, and a book's title, in the face that the pack has for them. Load the faces first: lines are measured in them. */
export function withPackFaces(page: Page, { faces }: Pick<Pack, 'faces'>): Page {
  const title = page.kind === 'cover' ? titleOf(page) : undefined;
  return {
    ...page,
    objects: page.objects.map((object) =>
      object.elementType === 'text' ? inFace(object, faces, object === title ? 'heading' : undefined) : object,
    ),
  };
}

function inFace(text: Text, faces: Pack['faces'], usual?: 'heading'): Text {
  const role = roleOf(text) ?? bodies[text.textType ?? ''] ?? usual;
  const face = role && faces[role === 'heading' ? 'header' : role === 'footer' ? 'footer' : 'body'];
  if (!face) return text;
  const style = styleOfFace(face);
  return { ...withFamily(text, style.fontFamily), ...style };
}

const bodies: Readonly<Record<string, 'body'>> = { title: 'body', sub_title: 'body', body: 'body' };

/** A text that is new on a page, in the face of the pack and the colour that goes with the pack's colour behind it. */
export function dressText(text: Text, { objects }: Page, { faces, colours }: Pack): Text {
  const ground = groundOf(text, objects);
  const fill = typeof ground === 'object' && ground.elementType === 'background' ? ground.fill : undefined;
  const colour = colours.find((each) => each.fill === fill);
  return { ...inFace(text, faces), ...(colour?.textFill && { fill: colour.textFill }) };
}

/** Masks and frames on photos that the pack doesn't have: ask before they go. */
export function foreignLooks(project: Project, { masks, frames }: Pick<Pack, 'masks' | 'frames'>) {
  const used = looksInUse(project);
  return {
    masks: used.masks.filter((file) => masks.every((mask) => mask.file !== file)),
    frames: used.frames.filter((file) => frames.every((frame) => frame.overlayFile !== file)),
  };
}

/** The project without the masks and frames that the pack doesn't have. On calendars and retro prints borders go as well. */
export function withoutForeignLooks(
  project: Project,
  pack: Pick<Pack, 'masks' | 'frames'>,
  { preview }: Pick<ProductInfo, 'preview'>,
): Project {
  const { masks, frames } = foreignLooks(project, pack);
  const files = new Set([...masks, ...frames]);
  const losesBorders = ['CALENDAR', 'RETRO'].includes(getEditorType(preview));
  const isForeign = (photo: Photo) =>
    lookOf(photo) === 'border'
      ? losesBorders
      : files.has(photo.frameOverlayImage ?? withoutVariant(photo.maskImage ?? ''));
  return mapObjects(project, (object) =>
    object.elementType === 'image' && isForeign(object) ? withoutLook(object) : object,
  );
}
