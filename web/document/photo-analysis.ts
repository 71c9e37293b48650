import { parseHexColour } from './designs/packs/palette';
import type { Box } from './project';

/** What a photo's picture tells about it. What is absent is unknown, and nothing is decided by it. */
export interface PhotoAnalysis {
  /** 16 hexadecimal digits: pictures that look alike differ in few bits. */
  readonly phash?: string;
  /** From about 0, blurred beyond use, to over 100. */
  readonly sharpness?: number;
  /** Of the whole picture, from 0 to 1. */
  readonly brightness?: number;
  /** "#rrggbb", the one that covers most first. */
  readonly dominantColors?: readonly string[];
  /** Heads, as parts of the upright picture. */
  readonly faces?: readonly Box[];
}

/** Up to this sharpness everybody sees that a picture is blurred. */
const BLURRED = 30;

/** Whether a picture is blurred, as far as it was looked at: there are no lines in it, or hardly any. */
export const isBlurred = ({ phash, sharpness = 0 }: PhotoAnalysis = {}): boolean => !!phash && sharpness <= BLURRED;

/** Shots of the same thing differ in fewer bits; others in 9 and more. */
const MOST_DIFFERENCE = 6;

/** Whether two pictures show nearly the same. Those of which nothing is known don't. */
export function looksLike(
  one: PhotoAnalysis = {},
  other: PhotoAnalysis = {},
  mostDifference = MOST_DIFFERENCE,
): boolean {
  const [light, otherLight] = [one.phash ?? '', other.phash ?? ''];
  if (!light || light.length !== otherLight.length || differenceOf(light, otherLight) > mostDifference) return false;
  return hasColourOf(one, other) && hasColourOf(other, one);
}

/** Colours of the same thing differ by less, in red, green and blue, from shot to shot. */
const NEAR = 0x60;

/** Whether the main colour of one picture is in the other as well, as far as is known. */
function hasColourOf(
  { dominantColors: [main] = [] }: PhotoAnalysis,
  { dominantColors: others }: PhotoAnalysis,
): boolean {
  return !main || !others?.length || others.some((colour) => isNear(colour, main));
}

/** Whether all colours of a picture are nearly the same, as of sand, fog or a wall: there is little to see. */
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
