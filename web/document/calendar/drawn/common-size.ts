import { POINT, type Size } from '../../project';
import type { TextWidth } from '../marks';

/** Smaller type is hard to read on a wall, in centimetres, and still smaller type anywhere. */
export const READABLE = 8 * POINT;
export const LEGIBLE = 6 * POINT;

/** Height of a line, in sizes of its type. */
export const LINE = 1.2;

/** The size at which none of these texts is wider than its place: the longest is no smaller than the others. */
export const sizeForAll = (
  wanted: number,
  width: number,
  texts: readonly string[],
  face: string,
  widthOf: TextWidth,
): number => Math.min(wanted, width / Math.max(...texts.map((text) => widthOf(text, face))));

/** The largest size up to the wanted one at which there is room, or else the least. */
export function largestSize(wanted: number, hasRoom: (size: number) => boolean, least = LEGIBLE): number {
  for (let size = wanted; size > least; size -= STEP) if (hasRoom(size)) return size;
  return least;
}
const STEP = 0.25 * POINT;

/** Where a text can go on in another line: not behind the number of a second Christmas Day. */
const GAP = /(?<!\d\.)\s+/;

/** Texts below each other, each in as many lines as it needs; nothing where they have no room or a word is too wide. */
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
