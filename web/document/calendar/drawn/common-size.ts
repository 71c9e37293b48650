import { POINT, type Size } from '../../project';
import type { TextWidth } from '../marks';

/** Smallest font sizes in centimetres: `READABLE` on a wall, `LEGIBLE` anywhere else. */
export const READABLE = 8 * POINT;
export const LEGIBLE = 6 * POINT;

/** Line height as a multiple of the font size. */
export const LINE = 1.2;

/** The font size, at most `wanted`, at which even the widest of the texts fits the width. */
export const sizeForAll = (
  wanted: number,
  width: number,
  texts: readonly string[],
  face: string,
  widthOf: TextWidth,
): number => Math.min(wanted, width / Math.max(...texts.map((text) => widthOf(text, face))));

/** The largest font size up to `wanted` for which there is room, but never less than `least`. */
export function largestSize(wanted: number, hasRoom: (size: number) => boolean, least = LEGIBLE): number {
  for (let size = wanted; size > least; size -= STEP) if (hasRoom(size)) return size;
  return least;
}
const STEP = 0.25 * POINT;

/** The spaces at which a text may be wrapped. The number in "2. Weihnachtstag" stays with the next word. */
const GAP = /(?<!\d\.)\s+/;

/** Wraps texts that stand below each other. `undefined` if they are too high together, or if a word is too wide. */
export function linesIn(
  { width, height }: Size,
  texts: readonly string[],
  size: number,
  measure: (text: string) => number,
): readonly (readonly string[])[] | undefined {
  const isWide = (line: string) => measure(line) * size > width;
  const broken = texts.map((text) =>
    text.split(GAP).reduce<readonly string[]>((lines, word) => {
      const longer = [...lines.slice(-1), word].join(' ');
      return lines.length && isWide(longer) ? [...lines, word] : [...lines.slice(0, -1), longer];
    }, []),
  );
  const lines = broken.flat();
  return lines.some(isWide) || lines.length * LINE * size > height ? undefined : broken;
}
