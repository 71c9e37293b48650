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

/** Shots of the same thing differ in fewer bits; others in 9 and more. */
const MOST_DIFFERENCE = 6;

/** Whether two pictures show nearly the same. Those of which nothing is known don't. */
export function looksLike(
  { phash: one = '' }: PhotoAnalysis = {},
  { phash: other = '' }: PhotoAnalysis = {},
  mostDifference = MOST_DIFFERENCE,
): boolean {
  return !!one && one.length === other.length && differenceOf(one, other) <= mostDifference;
}

function differenceOf(one: string, other: string): number {
  let bits = 0;
  for (let at = 0; at < one.length; at++)
    for (let rest = Number.parseInt(one[at]!, 16) ^ Number.parseInt(other[at]!, 16); rest; rest &= rest - 1) bits++;
  return bits;
}
