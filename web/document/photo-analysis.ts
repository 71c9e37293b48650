import { parseHexColour } from './designs/packs/palette';
import type { Box, Point } from './project';

/** What the analysis of a photo has found. Missing values are unknown and must not decide anything. */
export interface PhotoAnalysis {
  /** A perceptual hash of 16 hexadecimal digits. The hashes of similar pictures differ in few bits. */
  readonly phash?: string;
  /** From about 0, blurred beyond use, to more than 100. */
  readonly sharpness?: number;
  /** Of the whole picture, from 0 to 1. */
  readonly brightness?: number;
  /** The brightness of 8 rows of 9 equal cells. */
  readonly lights?: readonly number[];
  /** As "#rrggbb", starting with the colour that covers the largest area. */
  readonly dominantColors?: readonly string[];
  /** The heads in the photo, in fractions of the upright picture's sides. */
  readonly faces?: readonly Box[];
}

/** The brightness at a point in fractions of the picture's sides. */
export const lightAt = ({ brightness, lights }: PhotoAnalysis, { x, y }: Point): number | undefined => {
  const cell = (share: number, count: number) => Math.min(count - 1, Math.max(0, Math.floor(share * count)));
  return lights?.[9 * cell(y, 8) + cell(x, 9)] ?? brightness;
};

/** Up to this sharpness, everybody notices the blur. */
const BLURRED = 30;

/** Whether an analysed picture, which has a `phash`, is blurred: it has hardly any sharp lines. */
export const isBlurred = ({ phash, sharpness = 0 }: PhotoAnalysis = {}): boolean => !!phash && sharpness <= BLURRED;

/** Pictures of the same subject differ in at most this many bits, those of different subjects in 9 or more. */
const MOST_DIFFERENCE = 6;

/** Whether two pictures look nearly the same. `false` if either hasn't been analysed. */
export function looksLike(
  one: PhotoAnalysis = {},
  other: PhotoAnalysis = {},
  mostDifference = MOST_DIFFERENCE,
): boolean {
  const [light, otherLight] = [one.phash ?? '', other.phash ?? ''];
  if (!light || light.length !== otherLight.length || differenceOf(light, otherLight) > mostDifference) return false;
  return hasColourOf(one, other) && hasColourOf(other, one);
}

/** The colours of the same subject differ by less than this between shots, in each of red, green and blue. */
const NEAR = 0x60;

/** Whether the main colour of one picture also occurs in the other. Unknown colours count as a match. */
function hasColourOf(
  { dominantColors: [main] = [] }: PhotoAnalysis,
  { dominantColors: others }: PhotoAnalysis,
): boolean {
  return !main || !others?.length || others.some((colour) => isNear(colour, main));
}

/** Whether all colours of a picture are nearly the same, as with sand, fog or a wall. It shows little. */
export const isPlain = ({ dominantColors: colours = [] }: PhotoAnalysis = {}): boolean =>
  colours.length > 1 && colours.every((one) => colours.every((other) => isNear(one, other)));

function isNear(one: string, other: string): boolean {
  const [rgb, others] = [parseHexColour(one), parseHexColour(other)];
  return !rgb || !others || others.every((value, channel) => Math.abs(value - rgb[channel]!) < NEAR);
}

function differenceOf(one: string, other: string): number {
  let bits = 0;
  for (let at = 0; at < one.length; at++)
    for (let rest = Number.parseInt(one[at]!, 16) ^ Number.parseInt(other[at]!, 16); rest; rest &= rest - 1) bits++;
  return bits;
}
