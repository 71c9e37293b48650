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

/** After spaces and hyphens, a text may be wrapped. The number in "2. Weihnachtstag" stays with the next word. */
const GAP = /(?<=(?<!\d\.)\s|\p{L}-)(?=\S)/u;

/** The consonants around a place where a word may be divided, as in "Weihnach-ten" and "Kar-freitag". */
const DIVISION =
  /(?<=\p{L}{2})([cpt]h|(?![cpt]h|ck|sch|[bcdfgkpt][lr])[b-df-hj-np-tv-xzß])(sch|[cpt]h|[bcdfgkpt][lr]|[b-df-hj-np-tv-xz])(?=[aeiouyäöü]\p{L})/giu;
/** An invisible character that becomes a hyphen at the end of a line. */
const SOFT_HYPHEN = '\u00ad';

/**
 * Wraps texts that stand below each other. `undefined` if they are too high together, or if a word is too wide. Words
 * are divided only in the smallest legible size, before they have to be left out.
 */
export function linesIn(
  { width, height }: Size,
  texts: readonly string[],
  size: number,
  measure: (text: string) => number,
): readonly (readonly string[])[] | undefined {
  const shown = (line: string) =>
    line
      .trimEnd()
      .replace(/\u00ad$/, '-')
      .replaceAll(SOFT_HYPHEN, '');
  const isWide = (line: string) => measure(shown(line)) * size > width;
  const parts = (word: string) =>
    size <= LEGIBLE && isWide(word) ? word.replace(DIVISION, `$1${SOFT_HYPHEN}$2`).split(/(?<=\u00ad)/) : word;
  const broken = texts.map((text) =>
    text
      .split(GAP)
      .flatMap(parts)
      .reduce<readonly string[]>((lines, part) => {
        const longer = (lines.at(-1) ?? '') + part;
        return lines.length && isWide(longer) ? [...lines, part] : [...lines.slice(0, -1), longer];
      }, [])
      .map(shown),
  );
  const lines = broken.flat();
  return lines.some(isWide) || lines.length * LINE * size > height ? undefined : broken;
}
