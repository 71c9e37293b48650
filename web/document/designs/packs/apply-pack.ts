import { mapObjects, mapPages } from '../../changes';
import type { ProductInfo } from '../../context';
import { sidesOf } from '../../layout/sides';
import { coverTitleOf, faceOfTitle, withSpineLikeTitle } from '../../pages/cover-title';
import { boundsOf } from '../../placement/bounds';
import { photoLookOf, looksInUse, withoutLook } from '../../placement/looks';
import { fitSize } from '../../placement/placement';
import { overlapOf } from '../../placement/push-neighbours';
import { withoutVariant } from '../../placement/shape-variants';
import {
  type Background,
  type Page,
  type PageObject,
  type Photo,
  type Project,
  SPINE_TEXT,
  type Text,
} from '../../project';
import { isSticker, newBackground, newClipart, type Side } from '../../templates';
import { chosenFill } from '../../texts/adapted-look';
import { styleOfFace } from '../../texts/fonts';
import { isHeading, isNote, textRoleOf } from '../../texts/text-roles';
import { withFamily } from '../../texts/text-styles';
import { withoutGround } from '../grounds';
import { groundOf, type PictureColour } from '../readable-texts';
import { blankTheme } from '../theme-list';
import { borderColours, brightnessOf, isGrey, rankByPalette } from './palette';
import type { GroundColour, Pack, PackColour, PackOverlay, PackSticker } from './read-pack';
import { isContent, suitsContent, withPackOverlay } from './screens';

/** The decoration of a page from a pack. Each half of a book's spread can have its own. */
interface Dress {
  readonly colours: Partial<Record<Side, PackColour>>;
  readonly overlays: Partial<Record<Side, PackOverlay>>;
}

export interface Dressing {
  readonly product: ProductInfo;
  /** The number of each page's chapter, by the page's id. Without it, all pages belong to one chapter. */
  readonly chapters?: ReadonlyMap<string, number>;
}

/**
 * Applies the colours, overlays and typefaces of a pack, which replace those of the previous pack or theme. The pages
 * of a chapter look alike, and the next chapter has another colour. The customer's own pictures stay. `pageIds` limits
 * the change to new pages.
 */
export function applyPack(project: Project, pack: Pack, dressing: Dressing, pageIds?: readonly string[]): Project {
  const chapterOf = (page: Page | undefined) => (page && dressing.chapters?.get(page.id)) ?? 0;
  const dresses = new Map<number, ChapterDress>();
  const usual = pageIds && usualDress(project, pageIds, pack);
  const dressed = mapPages(project, (page, index) => {
    if (pageIds && !pageIds.includes(page.id)) return page;
    const chapter = chapterOf(page);
    const own = project.pages.filter((each) => each.kind !== 'cover' && chapterOf(each) === chapter);
    const common = dresses.get(chapter) ?? dressOfChapter(project, own, pack, dressing.product, chapter);
    dresses.set(chapter, common);
    const dress =
      page.kind === 'cover' ? dressOfCover(page, pack) : dressOf(project, page, usual ?? common, dressing.product);
    const bare = {
      ...page,
      idPageId: undefined,
      takesNoPhotos: undefined,
      objects: page.objects.filter((object) => !isDesign(object, page)),
    };
    const opens =
      chapter > chapterOf(project.pages[index - 1]) && sidesOf(project, page, dressing.product).includes('right');
    return withPackFaces(withSticker(withDress(bare, dress), opens && !usual ? pack.stickers[0] : undefined), pack);
  });
  const design = { ...project.design, packCode: pack.code };
  const all = pageIds ? dressed : withBordersOf(pack, dressed);
  // A pack for the whole project replaces the theme with which it began.
  return { ...all, design: pageIds || !design.themeId ? design : { ...design, themeId: blankTheme } };
}

/** Gives borders the nearest colours of the pack. Borders of the same colour get the same new colour. */
function withBordersOf({ colours }: Pack, project: Project): Project {
  const palette = borderColours(colours);
  if (palette.length < 2) return project;
  return mapObjects(project, (object) => {
    if (object.elementType !== 'image' || photoLookOf(object) !== 'border') return object;
    const stroke = object.stroke!.toLowerCase();
    const [nearest] = palette.includes(stroke) ? [stroke] : rankByPalette([stroke], palette.slice(1), (each) => [each]);
    return nearest && nearest !== stroke ? { ...object, stroke: nearest } : object;
  });
}

const isDesign = ({ elementType, owner, name, ...object }: PageObject, { idPageId }: Page): boolean =>
  name === STICKER ||
  (!!idPageId && elementType === 'clipart' && !isSticker({ name })) ||
  ((elementType === 'background' || elementType === 'overlay') &&
    !(owner === 'user' && 'currentImageName' in object && object.currentImageName));

/** The decoration that the pages of a chapter have in common. */
interface ChapterDress {
  readonly colour?: PackColour;
  readonly screens?: Screens;
}

/** The overlays for the left and the right page of a spread. */
type Screens = readonly [left: PackOverlay, right: PackOverlay];

/**
 * The decoration for new pages if the existing ones are plain, as the assistant leaves them: all pages without headings
 * have one colour and no overlays. New pages then get no stickers either.
 */
function usualDress({ pages }: Project, added: readonly string[], { colours }: Pack): ChapterDress | undefined {
  const former = pages.filter(
    ({ id, kind, objects }) => kind === 'spread' && !added.includes(id) && !objects.some(isHeading),
  );
  const grounds = former.flatMap(({ objects }) =>
    objects.filter(({ elementType }) => elementType === 'background' || elementType === 'overlay'),
  );
  const fills = new Set(grounds.map((object) => (object.elementType === 'background' ? object.fill : undefined)));
  const colour = fills.size === 1 ? colours.find(({ fill }) => fills.has(fill)) : undefined;
  return colour && { colour };
}

const lightestFirst = (colours: readonly PackColour[]): readonly PackColour[] =>
  colours.toSorted((one, other) => brightnessOf(other.fill) - brightnessOf(one.fill));

/** Chooses a pale colour for a chapter, so that photos stand out, and the overlays that suit the most pages. */
function dressOfChapter(
  project: Project,
  pages: readonly Page[],
  { colours, overlays }: Pack,
  product: ProductInfo,
  chapter: number,
): ChapterDress {
  const forAll = colours.filter(({ isAutomatic, suits }) => isAutomatic && suits !== 'L' && suits !== 'R');
  const offered = lightestFirst(forAll.length ? forAll : colours);
  const pale = offered.filter(({ fill }) => isGrey(fill) && brightnessOf(fill) > PALE);
  const colour = pale[chapter % pale.length] ?? offered[0];
  let [screens, most]: [Screens | undefined, number] = [undefined, 0];
  for (const pair of pairsOf(overlays.filter(({ isAutomatic }) => isAutomatic))) {
    const count = pages.reduce((sum, page) => sum + Object.keys(screensOn(project, page, pair, product)).length, 0);
    if (count > most) [screens, most] = [pair, count];
  }
  return { colour, screens };
}

const PALE = 0.5;

/** The cover has the pack's darkest colour. */
function dressOfCover(page: Page, { colours, overlays }: Pack): Dress {
  const screen = overlays.find((each) => each.isAutomatic && each.suitsCover && suitsContent(each, page, 'spread'));
  return {
    colours: { spread: lightestFirst(colours.filter(({ isAutomatic }) => isAutomatic)).at(-1) },
    overlays: { spread: screen },
  };
}

function dressOf(project: Project, page: Page, { colour, screens }: ChapterDress, product: ProductInfo): Dress {
  const sides: readonly Side[] = page.kind === 'spread' ? sidesOf(project, page, product) : ['spread'];
  return {
    colours: Object.fromEntries(sides.map((side) => [side, colour])),
    overlays: screens ? screensOn(project, page, screens, product) : {},
  };
}

/** Overlays for which a page has room. The same overlay for both pages of a spread is used on both or neither. */
function screensOn(project: Project, page: Page, [left, right]: Screens, product: ProductInfo): Dress['overlays'] {
  if (page.kind !== 'spread') return suitsContent(left, page, 'spread') ? { spread: left } : {};
  const sides = sidesOf(project, page, product);
  const fitting = sides.filter((side) => suitsContent(side === 'left' ? left : right, page, side));
  if (left === right && fitting.length < sides.length) return {};
  return Object.fromEntries(fitting.map((side) => [side, side === 'left' ? left : right]));
}

/** Pairs of overlays for the pages of a spread: one that suits both pages, or two that belong together. */
function pairsOf(screens: readonly PackOverlay[]): readonly Screens[] {
  const rights = screens.filter(({ suits }) => suits === 'R').values();
  return screens.flatMap((screen) => {
    if (screen.suits === 'R') return [];
    const other = screen.suits === 'L' ? rights.next().value : screen;
    return other ? [[screen, other] as const] : [];
  });
}

/** Decorates a page. If its background is a picture of the customer, that stays instead of a colour. */
function withDress(page: Page, { colours, overlays }: Dress): Page {
  const own = page.objects.filter((object) => object.elementType === 'background');
  return (['spread', 'left', 'right'] as const).reduce((next, side) => {
    const { name } = newBackground(page, side);
    const colour = own.some((ground) => ground.isSpread || ground.name === name) ? undefined : colours[side];
    const coloured = colour ? withPackColour(next, side, colour) : next;
    return overlays[side] ? withPackOverlay(coloured, side, overlays[side]) : coloured;
  }, page);
}

/**
 * Sets or removes the colour of a page or of one half of a spread. Dark and light texts on it get the matching text
 * colour, except for texts on a photo or on a colour of their own.
 */
export function withPackColour(
  page: Page,
  side: Side,
  colour: GroundColour | undefined,
  colourOf?: PictureColour,
): Page {
  const plain = newBackground(page, side);
  const { objects: others } = withoutGround(page, plain);
  if (!colour) return { ...page, objects: others };
  const { fill, opacity, textFill } = colour;
  const background: Background = { ...plain, fill, ...(opacity < 1 && { opacity }) };
  const place = others.findLastIndex((object) => object.elementType === 'background' && !object.currentImageName) + 1;
  const coloured = others.toSpliced(place, 0, background);
  const objects = coloured.map((object) =>
    textFill &&
    object.elementType === 'text' &&
    isGrey(chosenFill(object)) &&
    groundOf(object, coloured, colourOf) === background
      ? { ...object, fill: textFill, adaptedFill: undefined }
      : object,
  );
  return { ...page, objects };
}

/** The name of a pack's sticker. A page has at most one. */
const STICKER = 'pack-clipart';

/** Adds a sticker in the lower right corner of a page, if nothing is there yet. */
function withSticker(page: Page, sticker: PackSticker | undefined): Page {
  if (!sticker) return page;
  const { width, height } = fitSize(sticker.size, { width: page.width / 12, height: page.height / 6 });
  const margin = page.width / 40;
  const box = { left: page.width - margin - width, top: page.height - margin - height, width, height };
  if (page.objects.some((object) => isContent(object) && overlapOf(box, boundsOf(object)))) return page;
  const { opacity, rotation: angle } = sticker;
  const placed = { ...newClipart(sticker.file, box), name: STICKER, angle, ...(opacity < 1 && { opacity }) };
  return { ...page, objects: [...page.objects, placed] };
}

/** Sets texts with a role and a book's title in the pack's typefaces, which must be loaded to measure the lines. */
export function withPackFaces(page: Page, { faces }: Pick<Pack, 'faces'>): Page {
  const title = page.kind === 'cover' ? coverTitleOf(page) : undefined;
  const objects = page.objects.map((object) =>
    object.elementType === 'text' ? inFace(object, faces, object === title ? 'heading' : undefined) : object,
  );
  return withSpineLikeTitle({ ...page, objects });
}

function inFace(text: Text, faces: Pack['faces'], usual?: 'heading'): Text {
  const role = textRoleOf(text) ?? bodies[text.textType ?? ''] ?? usual;
  const face = role && faces[role === 'heading' ? 'header' : role === 'footer' ? 'footer' : 'body'];
  if (!face) return text;
  const style = styleOfFace(face);
  return { ...withFamily(text, style.fontFamily), ...style };
}

const bodies: Readonly<Record<string, 'body'>> = { title: 'body', sub_title: 'body', body: 'body' };

/**
 * Gives a new text the typeface of the pack and the text colour that matches the pack's colour behind it. Without a
 * pack, it looks like the other texts on the page, or like the title.
 */
export function styleNewText(text: Text, { kind, objects }: Page, project: Project, pack?: Pack): Text {
  if (!pack) {
    const isWord = (object: PageObject): object is Text =>
      object.elementType === 'text' && object.name !== SPINE_TEXT && !isNote(object);
    const like = objects.find(isWord);
    if (like) return { ...text, fontFamily: like.fontFamily, fill: chosenFill(like) };
    const other = project.pages.flatMap((page) => (page.kind === 'cover' ? [] : page.objects)).find(isWord);
    return { ...text, ...faceOfTitle(project), ...(other && { fontFamily: other.fontFamily }) };
  }
  const { faces, colours } = pack;
  const ground = groundOf(text, objects);
  const fill = typeof ground === 'object' && ground.elementType === 'background' ? ground.fill : undefined;
  const colour = colours.find((each) => each.fill === fill);
  const usual = kind === 'cover' ? 'heading' : undefined;
  return { ...inFace(text, faces, usual), ...(colour?.textFill && { fill: colour.textFill }) };
}

/** The masks and frames on photos that the pack doesn't have. */
function foreignLooks(project: Project, { masks, frames }: Pick<Pack, 'masks' | 'frames'>) {
  const used = looksInUse(project);
  return {
    masks: used.masks.filter((file) => masks.every((mask) => mask.file !== file)),
    frames: used.frames.filter((file) => frames.every((frame) => frame.overlayFile !== file)),
  };
}

/** Removes masks and frames that the pack doesn't have, and all borders if `losesBorders` is set. */
export function withoutForeignLooks(
  project: Project,
  pack: Pick<Pack, 'masks' | 'frames'>,
  losesBorders: boolean,
): Project {
  const { masks, frames } = foreignLooks(project, pack);
  const files = new Set([...masks, ...frames]);
  const isForeign = (photo: Photo) =>
    photoLookOf(photo) === 'border'
      ? losesBorders
      : files.has(photo.frameOverlayImage ?? withoutVariant(photo.maskImage ?? ''));
  return mapObjects(project, (object) =>
    object.elementType === 'image' && isForeign(object) ? withoutLook(object) : object,
  );
}
