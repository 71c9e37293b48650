import { withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
import { lightAt } from '../photo-analysis';
import { isOver, turned } from '../placement/bounds';
import {
  type Background,
  type Box,
  type Clipart,
  isFilled,
  type Overlay,
  type Page,
  type PageObject,
  type Photo,
  type Point,
  type Text,
} from '../project';
import { chosenFill, withAdaptedFill } from '../texts/adapted-look';
import { isWritten } from '../texts/is-printed';
import { wordsIn } from '../texts/make-room';
import { brightnessOf, isGrey, mixed, onWhite } from './packs/palette';

/**
 * Returns the overall colour of a picture by its file, or with `at` the colour at a point, in fractions of the
 * picture's sides. `undefined` if the colour is unknown or the picture is transparent there.
 */
export type PictureColour = (file: string, at?: Point) => string | undefined;

/** The colour of a photo is a grey with the brightness of the photo. */
export const colourOfPicture =
  ({ photo, ornamentColour }: Pick<ProjectContext, 'photo' | 'ornamentColour'>): PictureColour =>
  (file, at) => {
    const { analysis } = photo(file) ?? {};
    if (!analysis) return at && ornamentColour?.(file, at);
    const light = at ? lightAt(analysis, at) : analysis.brightness;
    return light === undefined ? undefined : mixed('#000000', '#ffffff', light);
  };

/** The contrast that a text needs to be readable. */
const LEAST_CONTRAST = 2.5;
/** Hardly anybody chooses black, which is the default colour, so it becomes white on dark colours more readily. */
const leastOf = (fill: string): number => (fill === '#000000' ? 4.5 : LEAST_CONTRAST);
const DARK = '#1c1f22';
const LIGHT = '#ffffff';
const PAPER = '#ffffff';

/**
 * Makes all texts on a page readable: those that hardly contrast with what is behind them become darker or lighter.
 * Also stores the colours of background pictures, for texts that are added later. Texts that had the same colour on the
 * `former` page are left to `keepReadable`, which knows whether there is something else behind them now.
 */
export function withReadableTexts(page: Page, colourOf: PictureColour, former?: Page): Page {
  const coloured = withObjectsOf(
    page,
    page.objects.map((object) => {
      const pictureColour = object.elementType === 'background' && colourOf(object.currentImageName ?? '');
      return pictureColour ? { ...object, pictureColour } : object;
    }),
  );
  const hadColour = ({ elementId, fill }: Text) =>
    former?.objects.some((was) => was.elementId === elementId && was.elementType === 'text' && was.fill === fill);
  return withTexts(coloured, (text) => (hadColour(text) ? text : readableAmong(text, coloured.objects, colourOf)));
}

/** Makes a text of a page darker or lighter if it hardly contrasts with what is behind it. */
export const readableAmong = (
  text: Text,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): Text => readableOn(text, colourUnder(text, objects, colourOf));

/**
 * Keeps texts readable that are new on a page or written for the first time, or that have another colour behind them
 * after a change. Copied texts keep their colour, and so do texts whose colour was chosen in the same change.
 */
export function keepReadable(page: Page, former: Page | undefined, colourOf: PictureColour): Page {
  if (page === former) return page;
  const before = new Map(former?.objects.map((object) => [object.elementId, object]));
  const twinOf = ({ text, fill }: Text) =>
    former?.objects.find((object) => object.elementType === 'text' && object.text === text && object.fill === fill);
  return withTexts(page, (text) => {
    const was = before.get(text.elementId) ?? twinOf(text);
    const ground = colourUnder(text, page.objects, colourOf);
    const isNew = was?.elementType !== 'text' || (isWritten(text) && !isWritten(was));
    if (isNew) return readableOn(text, ground);
    const formerGround = colourUnder(was, former!.objects, colourOf);
    const isSameGround = formerGround === ground || isAlike(formerGround, ground);
    return was.fill !== text.fill || isSameGround ? text : readableOn(text, ground, formerGround);
  });
}

/**
 * Does what `keepReadable` would have done if the colours of all photos had been known at the time of the change. Texts
 * to which the customer has given another colour since then stay as they are.
 */
export function readableAfterAll(page: Page, former: Page | undefined, colourOf: PictureColour): Page {
  const before = new Map(former?.objects.map((object) => [object.elementId, object]));
  const asBefore = withTexts(page, (text) => {
    const was = before.get(text.elementId);
    if (was?.elementType !== 'text' || was.fill === text.fill || chosenFill(was) !== chosenFill(text)) return text;
    return { ...text, fill: was.fill, adaptedFill: was.adaptedFill };
  });
  return keepReadable(asBefore, former, colourOf);
}

/** Whether two colours differ as little as the parts of a photo do. */
const isAlike = (one = '', other = ''): boolean => contrast(one, other) < 1.5;

function withTexts(page: Page, change: (text: Text) => Text): Page {
  const objects = page.objects.map((object) => (object.elementType === 'text' ? change(object) : object));
  return withObjectsOf(page, objects);
}

/**
 * Returns the text in the customer's colour, or in a darker or lighter one if that isn't readable on `ground`. The
 * customer's colour always returns with the ground for which it was chosen.
 */
function readableOn(text: Text, ground: string | undefined, formerGround?: string): Text {
  const chosen = chosenFill(text);
  // Nothing is known against the customer's colour, for example on a photo that wasn't analysed.
  if (!ground) return withAdaptedFill(text, chosen);
  const home = chosen === text.fill ? formerGround : text.adaptedFill?.ground;
  const isReadable = contrast(chosen, ground) >= leastOf(chosen);
  if (isReadable || isAlike(home, ground)) return withAdaptedFill(text, chosen);
  const fill = isGrey(chosen) ? inkOn(ground) : withContrast(chosen, ground, LEAST_CONTRAST);
  // Nobody chose the default black of an unwritten text.
  return isWritten(text) || chosen !== '#000000' ? withAdaptedFill(text, fill, home) : { ...text, fill };
}

/** The light or dark text colour that is readable on a colour. */
const inkOn = (ground: string): string => (contrast(LIGHT, ground) > contrast(DARK, ground) ? LIGHT : DARK);

/** Makes a colour darker or lighter until it has the wanted contrast with what is behind it. */
export function withContrast(colour: string, ground: string, wanted: number): string {
  const ink = inkOn(ground);
  const tints = [0.25, 0.5, 0.75].map((share) => mixed(colour, ink, share));
  return tints.find((tint) => contrast(tint, ground) >= wanted) ?? ink;
}

/** What is behind a text: its own colour, or else whatever lies behind the middle of its words. */
export const groundOf = (
  text: Text,
  objects: readonly PageObject[],
  colourOf?: PictureColour,
): string | Background | Photo =>
  [text.backgroundColor, text.boxFill].find(isSeen) ?? groundBehind(wordsOf(text), below(text, objects), colourOf);

const colourUnder = (text: Text, objects: readonly PageObject[], colourOf: PictureColour): string | undefined =>
  seenColour(groundOf(text, objects, colourOf), wordsOf(text), colourOf);

const wordsOf = (text: Text): Box => (text.angle ? text : wordsIn(text));

/** The objects below another one, or all if it isn't among them. */
export function below(object: PageObject, objects: readonly PageObject[]): readonly PageObject[] {
  const place = objects.indexOf(object);
  return place < 0 ? objects : objects.slice(0, place);
}

/**
 * The uppermost object behind the centre of a box: a background, a photo, or the colour of an ornament or the paper.
 */
export function groundBehind(
  box: Box,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): string | Background | Photo {
  for (const object of objects.toReversed()) {
    if (object.elementType === 'background' || isFilled(object)) {
      if (isOver(box, object)) return object;
    } else if (object.elementType === 'overlay' || object.elementType === 'clipart') {
      const colour = colourAt(object, box, colourOf);
      if (colour) return colour;
    }
  }
  return PAPER;
}

/** The colour of an ornament behind the centre of a box. */
function colourAt(ornament: Overlay | Clipart, box: Box, colourOf: PictureColour): string | undefined {
  const { currentImageName: file, opacity = 1 } = ornament;
  const at = pointIn(ornament, box);
  return file && at && opacity >= 0.5 ? colourOf(file, at) : undefined;
}

/** The point of a picture behind the centre of a box. `undefined` if it lies outside, or if the picture was rotated. */
function pointIn(pictured: Overlay | Clipart | Background | Photo, box: Box): Point | undefined {
  const { left, top, width, height, angle, rotation } = pictured;
  const way = turned(
    { x: box.left + box.width / 2 - left - width / 2, y: box.top + box.height / 2 - top - height / 2 },
    -angle,
  );
  if (rotation || Math.abs(way.x) > width / 2 || Math.abs(way.y) > height / 2) return undefined;
  const x = width / 2 + (pictured.flipX ? -way.x : way.x) + (pictured.cropX ?? 0);
  const y = height / 2 + (pictured.flipY ? -way.y : way.y) + (pictured.cropY ?? 0);
  return { x: x / (pictured.imageWidth || width), y: y / (pictured.imageHeight || height) };
}

/** The colour behind the centre of a box. `undefined` if there is a picture of unknown colour. */
export const colourBehind = (box: Box, objects: readonly PageObject[], colourOf: PictureColour): string | undefined =>
  seenColour(groundBehind(box, objects, colourOf), box, colourOf);

function seenColour(ground: ReturnType<typeof groundOf>, box: Box, colourOf: PictureColour): string | undefined {
  if (typeof ground !== 'object') return ground;
  const { currentImageName: file } = ground;
  const picture = file && (colourOf(file, pointIn(ground, box)) ?? colourOf(file));
  if (picture || ground.elementType === 'image') return picture || undefined;
  const colour = file ? ground.pictureColour : ground.fill;
  return colour && onWhite(colour, ground.opacity);
}

/** Whether a colour hides what is behind it. The last two of eight digits are its opacity. */
const isSeen = (colour: string | undefined): colour is string =>
  !!colour && colour !== 'transparent' && Number.parseInt(colour.slice(7) || 'ff', 16) > 127;

/** Contrast of two colours: 1 for equal brightness, 21 for black and white, and also 21 for invalid colours. */
export function contrast(one: string, other: string): number {
  const [a, b] = [brightnessOf(one.slice(0, 7)), brightnessOf(other.slice(0, 7))];
  if (Number.isNaN(a + b)) return 21;
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}
