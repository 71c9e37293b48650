import { withObjectsOf } from '../changes';
import type { ProjectContext } from '../context';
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
import { isWritten } from '../texts/is-printed';
import { brightnessOf, isGrey, mixed, onWhite } from './packs/palette';

/**
 * Returns the colour of a picture by its file, or `undefined` if unknown. For ornaments, `at` is a point in fractions
 * of the picture's sides; the colour is `undefined` where the ornament is transparent.
 */
export type PictureColour = (file: string, at?: Point) => string | undefined;

/** The colour of a photo is a grey with the photo's average brightness. */
export const colourOfPicture =
  ({ photo, ornamentColour }: Pick<ProjectContext, 'photo' | 'ornamentColour'>): PictureColour =>
  (file, at) => {
    if (at) return ornamentColour?.(file, at);
    const light = photo(file)?.analysis?.brightness;
    return light === undefined ? undefined : mixed('#000000', '#ffffff', light);
  };

/** The contrast that a text needs to be readable. */
const LEAST_CONTRAST = 2.5;
/** Nobody chose the default black of an unwritten text, so it becomes white on dark colours more readily. */
const leastOf = (text: Text): number => (text.fill === '#000000' && !isWritten(text) ? 4.5 : LEAST_CONTRAST);
const DARK = '#1c1f22';
const LIGHT = '#ffffff';
const PAPER = '#ffffff';

/**
 * Makes all texts on a page readable: those that hardly contrast with what is behind them become darker or lighter.
 * Also stores the colours of background pictures, for texts that are added later.
 */
export function withReadableTexts(page: Page, colourOf: PictureColour): Page {
  const coloured = withObjectsOf(
    page,
    page.objects.map((object) => {
      const pictureColour = object.elementType === 'background' && colourOf(object.currentImageName ?? '');
      return pictureColour ? { ...object, pictureColour } : object;
    }),
  );
  return withTexts(coloured, (text) => readableAmong(text, coloured.objects, colourOf));
}

/** Makes a text of a page darker or lighter if it hardly contrasts with what is behind it. */
export const readableAmong = (
  text: Text,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): Text => readableOn(text, seenColour(groundOf(text, objects, colourOf), colourOf));

/**
 * Keeps texts readable that are new on a page, or that have another colour behind them after a change. Copied texts
 * keep their colour, and so do texts whose colour was chosen in the same change.
 */
export function keepReadable(page: Page, former: Page | undefined, colourOf: PictureColour): Page {
  if (page === former) return page;
  const before = new Map(former?.objects.map((object) => [object.elementId, object]));
  const twinOf = ({ text, fill }: Text) =>
    former?.objects.find((object) => object.elementType === 'text' && object.text === text && object.fill === fill);
  return withTexts(page, (text) => {
    const was = before.get(text.elementId) ?? twinOf(text);
    const ground = seenColour(groundOf(text, page.objects, colourOf), colourOf);
    if (was?.elementType !== 'text') return readableOn(text, ground);
    const isSame = was.fill !== text.fill || seenColour(groundOf(was, former!.objects, colourOf), colourOf) === ground;
    return isSame ? text : readableOn(text, ground);
  });
}

function withTexts(page: Page, change: (text: Text) => Text): Page {
  const objects = page.objects.map((object) => (object.elementType === 'text' ? change(object) : object));
  return withObjectsOf(page, objects);
}

function readableOn(text: Text, ground: string | undefined): Text {
  if (!ground || contrast(text.fill, ground) >= leastOf(text)) return text;
  return { ...text, fill: isGrey(text.fill) ? inkOn(ground) : withContrast(text.fill, ground, LEAST_CONTRAST) };
}

/** The light or dark text colour that is readable on a colour. */
const inkOn = (ground: string): string => (contrast(LIGHT, ground) > contrast(DARK, ground) ? LIGHT : DARK);

/** Makes a colour darker or lighter until it has the wanted contrast with what is behind it. */
export function withContrast(colour: string, ground: string, wanted: number): string {
  const ink = inkOn(ground);
  const tints = [0.25, 0.5, 0.75].map((share) => mixed(colour, ink, share));
  return tints.find((tint) => contrast(tint, ground) >= wanted) ?? ink;
}

/** What is behind a text: its own colour, or else whatever lies behind its centre. */
export const groundOf = (
  text: Text,
  objects: readonly PageObject[],
  colourOf?: PictureColour,
): string | Background | Photo =>
  [text.backgroundColor, text.boxFill].find(isSeen) ?? groundBehind(text, objects, colourOf);

/** What lies behind the centre of a box: a background, a photo, or the colour of an ornament or the bare paper. */
export function groundBehind(
  box: Box,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): string | Background | Photo {
  const place = objects.findIndex((object) => object === box);
  for (const object of objects.slice(0, place < 0 ? undefined : place).toReversed()) {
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
  const { left, top, width, height, angle, currentImageName: file, opacity = 1 } = ornament;
  if (!file || opacity < 0.5) return undefined;
  const way = turned(
    { x: box.left + box.width / 2 - left - width / 2, y: box.top + box.height / 2 - top - height / 2 },
    -angle,
  );
  if (Math.abs(way.x) > width / 2 || Math.abs(way.y) > height / 2) return undefined;
  const x = width / 2 + (ornament.flipX ? -way.x : way.x) + (ornament.cropX ?? 0);
  const y = height / 2 + (ornament.flipY ? -way.y : way.y) + (ornament.cropY ?? 0);
  return colourOf(file, { x: x / (ornament.imageWidth || width), y: y / (ornament.imageHeight || height) });
}

/** The colour behind the centre of a box. `undefined` if there is a picture of unknown colour. */
export const colourBehind = (box: Box, objects: readonly PageObject[], colourOf: PictureColour): string | undefined =>
  seenColour(groundBehind(box, objects, colourOf), colourOf);

function seenColour(ground: ReturnType<typeof groundOf>, colourOf: PictureColour): string | undefined {
  if (typeof ground !== 'object') return ground;
  const photo = ground.currentImageName && colourOf(ground.currentImageName);
  if (photo || ground.elementType === 'image') return photo || undefined;
  const colour = ground.currentImageName ? ground.pictureColour : ground.fill;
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
