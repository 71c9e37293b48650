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
 * The colour of a picture, by its file, as far as anybody knows. Ornaments are asked at a place, in parts of the picture, and
 * have none where they show what is behind them.
 */
export type PictureColour = (file: string, at?: Point) => string | undefined;

/** Photos are as light or dark as they are on the whole. */
export const colourOfPicture =
  ({ photo, ornamentColour }: Pick<ProjectContext, 'photo' | 'ornamentColour'>): PictureColour =>
  (file, at) => {
    if (at) return ornamentColour?.(file, at);
    const light = photo(file)?.analysis?.brightness;
    return light === undefined ? undefined : mixed('#000000', '#ffffff', light);
  };

/** What stands out less from what is behind it can't be read. */
const LEAST_CONTRAST = 2.5;
/** Nobody has chosen the black in which a text waits for its words: on dark colours white is easier to read. */
const leastOf = (text: Text): number => (text.fill === '#000000' && !isWritten(text) ? 4.5 : LEAST_CONTRAST);
const DARK = '#1c1f22';
const LIGHT = '#ffffff';

/**
 * The page with all its texts readable: those that would vanish in what is behind them become darker or lighter. Its
 * backgrounds keep their colours for what comes later.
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

/** A text of a page, darker or lighter where it would vanish in what is behind it. */
export const readableAmong = (
  text: Text,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): Text => readableOn(text, seenColour(groundOf(text, objects, colourOf), colourOf));

/**
 * The page after a change, with the texts readable that came or have something else behind them now. A colour that was
 * chosen in the same change stays, and so does that of a text that was copied.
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
  return { ...text, fill: isGrey(text.fill) ? inkOn(ground) : standingOut(text.fill, ground, LEAST_CONTRAST) };
}

/** Letters that can be read on a colour: light or dark ones. */
const inkOn = (ground: string): string => (contrast(LIGHT, ground) > contrast(DARK, ground) ? LIGHT : DARK);

/** A colour so much darker or lighter that it stands out from what is behind it. */
export function standingOut(colour: string, ground: string, wanted: number): string {
  const ink = inkOn(ground);
  const tints = [0.25, 0.5, 0.75].map((share) => mixed(colour, ink, share));
  return tints.find((tint) => contrast(tint, ground) >= wanted) ?? ink;
}

/** What a text stands on: a colour of its own, or else what lies behind its middle. */
export const groundOf = (
  text: Text,
  objects: readonly PageObject[],
  colourOf?: PictureColour,
): string | Background | Photo | undefined =>
  [text.backgroundColor, text.boxFill].find(isSeen) ?? groundBehind(text, objects, colourOf);

/** What lies behind the middle of a box: a background, a photo, or the colour that an ornament has there. */
export function groundBehind(
  box: Box,
  objects: readonly PageObject[],
  colourOf: PictureColour = () => undefined,
): string | Background | Photo | undefined {
  const place = objects.findIndex((object) => object === box);
  for (const object of objects.slice(0, place < 0 ? undefined : place).toReversed()) {
    if (object.elementType === 'background' || isFilled(object)) {
      if (isOver(box, object)) return object;
    } else if (object.elementType === 'overlay' || object.elementType === 'clipart') {
      const colour = colourAt(object, box, colourOf);
      if (colour) return colour;
    }
  }
  return undefined;
}

/** The colour of an ornament behind the middle of a box. */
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

/** The colour behind the middle of a box; nothing where that is a picture which nobody knows. */
export const colourBehind = (box: Box, objects: readonly PageObject[], colourOf: PictureColour): string | undefined =>
  seenColour(groundBehind(box, objects, colourOf), colourOf);

function seenColour(ground: ReturnType<typeof groundOf>, colourOf: PictureColour): string | undefined {
  if (typeof ground !== 'object') return ground;
  const photo = ground.currentImageName && colourOf(ground.currentImageName);
  if (photo || ground.elementType === 'image') return photo || undefined;
  const colour = ground.currentImageName ? ground.pictureColour : ground.fill;
  return colour && onWhite(colour, ground.opacity);
}

/** A colour that hides what is behind it. The last two of eight digits say how much it does. */
const isSeen = (colour: string | undefined): colour is string =>
  !!colour && colour !== 'transparent' && Number.parseInt(colour.slice(7) || 'ff', 16) > 127;

/** How much two colours differ: 1 for the same brightness, 21 for black and white, and for what can't be read. */
export function contrast(one: string, other: string): number {
  const [a, b] = [brightnessOf(one.slice(0, 7)), brightnessOf(other.slice(0, 7))];
  if (Number.isNaN(a + b)) return 21;
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}
