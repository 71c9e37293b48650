import { mapObjects, mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import { isOnSide, sidesOf } from '../../layout/sides';
import { oneOf } from '../../layout/search';
import { looksInUse, withoutLook } from '../../placement/looks';
import { coverHolder, fitSize } from '../../placement/placement';
import { withoutVariant } from '../../placement/shape-variants';
import type { Background, Overlay, Page, PageObject, Photo, Project, Text } from '../../project';
import { newBackground, newClipart, newOverlay, type Side } from '../../templates';
import { styleOfFace } from '../../texts/fonts';
import { roleOf } from '../../texts/text-roles';
import { withColour, withFamily } from '../../texts/text-styles';
import type { GroundColour, Pack, PackColour, PackOverlay, PackSticker, Suits } from './read-pack';

/** What a page gets from a pack. Of a book's spread each half can have its own. */
interface Dress {
  readonly colours: Partial<Record<Side, PackColour>>;
  readonly overlays: Partial<Record<Side, PackOverlay>>;
  readonly sticker?: PackSticker;
}

export interface Dressing {
  readonly product: ProductInfo;
  readonly random: () => number;
  /** The two pages of a spread have the same colour and overlay, or each its own. */
  readonly spreads: 'alike' | 'varied';
}

/**
 * The project in the colours, overlays and faces of a pack, chosen by chance for each page. They replace those of the
 * pack or theme before; the customer's own pictures stay. `pageIds` limits it to pages that are new.
 */
export function applyPack(project: Project, pack: Pack, dressing: Dressing, pageIds?: readonly string[]): Project {
  const dressed = mapPages(project, (page) => {
    if (pageIds && !pageIds.includes(page.id)) return page;
    const dress = chooseDress(project, page, pack, dressing);
    const bare = { ...page, objects: page.objects.filter((object) => !isDesign(object)) };
    return withPackFaces(withSticker(withDress(bare, dress, dressing.product), dress.sticker), pack);
  });
  return { ...dressed, design: { ...project.design, packCode: pack.code } };
}

const isDesign = ({ elementType, owner, name, ...object }: PageObject): boolean =>
  name === STICKER ||
  ((elementType === 'background' || elementType === 'overlay') &&
    !(owner === 'user' && 'currentImageName' in object && object.currentImageName));

function chooseDress(project: Project, page: Page, pack: Pack, { product, random, spreads }: Dressing): Dress {
  const automatic = <T extends { isAutomatic: boolean }>(list: readonly T[]) => list.filter((each) => each.isAutomatic);
  const [colours, overlays] = [automatic(pack.colours), automatic(pack.overlays)];
  const pick = <T extends { suits: Suits }>(list: readonly T[], ...suits: Suits[]) =>
    oneOf(suits.length ? list.filter((each) => suits.includes(each.suits)) : list, random);

  if (page.kind !== 'spread') {
    const fitting = page.kind === 'cover' ? overlays.filter(({ suitsCover }) => suitsCover) : overlays;
    return { colours: { spread: pick(colours) }, overlays: { spread: pick(fitting) } };
  }
  const [side, second] = sidesOf(project, page, product);
  if (!second) {
    const letter = side === 'right' ? 'R' : 'L';
    return { colours: { [side!]: pick(colours, letter, 'LR') }, overlays: { [side!]: pick(overlays, letter, 'LR') } };
  }
  if (spreads === 'alike') {
    const colour = pick(colours, 'S', 'LR') ?? pick(colours);
    return { colours: bySide(colour), overlays: bySide(pick(overlays, 'S', 'LR') ?? pick(overlays)) };
  }
  const both = { left: pick(pack.colours, 'L', 'LR', 'S'), right: pick(pack.colours, 'R', 'LR', 'S') };
  if (random() < 0.5) return { colours: both, overlays: bySide(pick(overlays, 'LR', 'S')) };
  const [left, right] = (['L', 'R'] as const).map((letter) => pick(overlays, letter) ?? pick(overlays, 'LR'));
  return { colours: both, overlays: { left, right }, sticker: random() < 0.25 ? pack.stickers[0] : undefined };
}

const bySide = <T extends { suits: Suits }>(part: T | undefined): Partial<Record<Side, T>> => {
  if (!part) return {};
  if (part.suits === 'S') return { spread: part };
  return { ...(part.suits !== 'R' && { left: part }), ...(part.suits !== 'L' && { right: part }) };
};

/** A page that shows a picture of the customer's as its background keeps it in place of a colour. */
function withDress(page: Page, { colours, overlays }: Dress, product: ProductInfo): Page {
  const own = page.objects.filter(({ elementType }) => elementType === 'background').map(({ name }) => name);
  return (['spread', 'left', 'right'] as const).reduce((next, side) => {
    const colour = own.includes(newBackground(page, side).name) ? undefined : colours[side];
    const coloured = colour ? withPackColour(next, side, colour, product) : next;
    return overlays[side] ? withPackOverlay(coloured, side, overlays[side]) : coloured;
  }, page);
}

/** Another colour for a page or one half of a spread, or none. Texts on it take a colour that can be read there. */
export function withPackColour(page: Page, side: Side, colour: GroundColour | undefined, product: ProductInfo): Page {
  const plain = newBackground(page, side);
  const others = page.objects.filter(({ name }) => name !== plain.name);
  if (!colour) return { ...page, objects: others };
  const { fill, opacity, textFill } = colour;
  const background: Background = { ...plain, fill, ...(opacity < 1 && { opacity }) };
  const place = others.findLastIndex((object) => object.elementType === 'background' && !object.currentImageName) + 1;
  const isOnIt = (text: Text) => side === 'spread' || isOnSide(text, page, side, product);
  const objects = others.map((object) =>
    textFill && object.elementType === 'text' && isOnIt(object) ? withColour(object, textFill) : object,
  );
  return { ...page, objects: objects.toSpliced(place, 0, background) };
}

/** Another overlay for a page or one half of a spread, or none: behind all photos, or just above the uppermost. */
export function withPackOverlay(page: Page, side: Side, overlay: PackOverlay | undefined): Page {
  const plain = newOverlay(page, side, overlay?.file ?? '');
  const others = page.objects.filter(({ name }) => name !== plain.name);
  if (!overlay) return { ...page, objects: others };
  const { opacity, isBehind } = overlay;
  const placed: Overlay = { ...plain, ...pictureOn(plain, side, overlay), ...(opacity < 1 && { opacity }) };
  return withScreen({ ...page, objects: others }, placed, isBehind);
}

/** The page with a screen in its depth: behind all photos, or just above the uppermost. */
export function withScreen(page: Page, screen: Overlay, isBehind: boolean): Page {
  const others = page.objects.filter(({ elementId }) => elementId !== screen.elementId);
  const ground = isBehind ? 'background' : 'image';
  const above = others.findLastIndex(({ elementType }) => elementType === ground || elementType === 'background');
  return { ...page, objects: others.toSpliced(above + 1, 0, screen) };
}

/** A picture drawn for a whole spread shows its half on each side; one drawn for a page covers it. */
function pictureOn(box: Overlay, side: Side, { size, suits, across, down }: PackOverlay) {
  if (side === 'spread' || suits !== 'S') return coverHolder(size, box, across, down);
  const picture = coverHolder(size, { width: 2 * box.width, height: box.height }, across, down);
  return side === 'right' ? { ...picture, cropX: picture.cropX + box.width } : picture;
}

/** A page has one sticker of its pack's at most, known by this name. */
const STICKER = 'pack-clipart';

/** In the lower outer corner of a right page. */
function withSticker(page: Page, sticker: PackSticker | undefined): Page {
  if (!sticker) return page;
  const { width, height } = fitSize(sticker.size, { width: page.width / 12, height: page.height / 6 });
  const margin = page.width / 40;
  const box = { left: page.width - margin - width, top: page.height - margin - height, width, height };
  return { ...page, objects: [...page.objects, { ...newClipart(sticker.file, box), name: STICKER }] };
}

/** Texts with a role in the face that the pack has for it. Load the faces first: lines are measured in them. */
export function withPackFaces(page: Page, { faces }: Pick<Pack, 'faces'>): Page {
  return {
    ...page,
    objects: page.objects.map((object) => {
      const role = object.elementType === 'text' && (roleOf(object) ?? titles[object.textType ?? '']);
      const face = role && faces[role === 'heading' ? 'header' : role === 'footer' ? 'footer' : 'body'];
      if (!face || object.elementType !== 'text') return object;
      const style = styleOfFace(face);
      return { ...withFamily(object, style.fontFamily), ...style };
    }),
  };
}

const titles: Readonly<Record<string, 'body'>> = { title: 'body', sub_title: 'body' };

/** Masks and frames on photos that the pack doesn't have: ask before they go. */
export function foreignLooks(project: Project, { masks, frames }: Pick<Pack, 'masks' | 'frames'>) {
  const used = looksInUse(project);
  return {
    masks: used.masks.filter((file) => masks.every((mask) => mask.file !== file)),
    frames: used.frames.filter((file) => frames.every((frame) => frame.overlayFile !== file)),
  };
}

/** The project without the masks and frames that the pack doesn't have. */
export function withoutForeignLooks(project: Project, pack: Pick<Pack, 'masks' | 'frames'>): Project {
  const { masks, frames } = foreignLooks(project, pack);
  const files = new Set([...masks, ...frames]);
  const isForeign = (photo: Photo) => files.has(photo.frameOverlayImage ?? withoutVariant(photo.maskImage ?? ''));
  return mapObjects(project, (object) =>
    object.elementType === 'image' && isForeign(object) ? withoutLook(object) : object,
  );
}
