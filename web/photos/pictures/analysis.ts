import { hexOf } from '#web/document/designs/packs/palette';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import type { Size } from '#web/document/project';

/** Red, green, blue and opacity of each pixel, row by row. */
export interface Pixels extends Size {
  readonly data: ArrayLike<number>;
}

interface Grey extends Size {
  readonly light: Float32Array;
}

/** Longer side, in pixels, at which pictures are analysed. Sharpness can only be compared at the same size. */
export const JUDGED_SIDE = 450;

export function analysePixels(pixels: Pixels): PhotoAnalysis {
  const grey = greyOf(pixels);
  const cells = Array.from({ length: 72 }, (_, cell) => lightOf(grey, (cell % 9) / 9, Math.floor(cell / 9) / 8));
  return {
    phash: likeness(cells),
    lights: cells.map((light) => Math.round((100 * light) / 255) / 100),
    sharpness: sharpnessWithoutGrain(grey),
    brightness: grey.light.reduce((sum, light) => sum + light, 0) / grey.light.length / 255,
    dominantColors: dominantColors(pixels),
  };
}

function greyOf({ data, width, height }: Pixels): Grey {
  const light = new Float32Array(width * height);
  for (let at = 0; at < light.length; at++)
    light[at] = 0.299 * data[at * 4]! + 0.587 * data[at * 4 + 1]! + 0.114 * data[at * 4 + 2]!;
  return { light, width, height };
}

/** Decoders fill in this grey where a photo's data is missing, for example after damage to a memory card. */
const GREY = 128;
const LEAST_GREY = 1 / 20;

/**
 * Whether a part of the picture is missing. Such a part covers the full width, from one side to where the data ended.
 */
export function hasHole({ data, width, height }: Pixels): boolean {
  const isGrey = (x: number, y: number) =>
    [0, 1, 2].every((channel) => Math.abs(data[(y * width + x) * 4 + channel]! - GREY) <= 2);
  /** Whether the first lines from one side are all grey, and the last line on the other side isn't. */
  const isMissing = (lines: number, length: number, isGreyAt: (line: number, at: number) => boolean) => {
    const isGreyLine = (line: number) => Array.from({ length }, (_, at) => at).every((at) => isGreyAt(line, at));
    const least = Math.ceil(lines * LEAST_GREY);
    return !isGreyLine(lines - 1) && Array.from({ length: least }, (_, line) => line).every(isGreyLine);
  };
  // The picture was rotated upright, so the missing part can be on any side.
  return (
    isMissing(height, width, (line, at) => isGrey(at, height - 1 - line)) ||
    isMissing(height, width, (line, at) => isGrey(at, line)) ||
    isMissing(width, height, (line, at) => isGrey(line, at)) ||
    isMissing(width, height, (line, at) => isGrey(width - 1 - line, at))
  );
}

const PARTS = 8;

/**
 * Measures how steep the edges are, whatever their contrast. Only the best seventh of the parts counts, so that a soft
 * background does no harm. Returns undefined if no part has contrast, as in a clear sky.
 */
function sharpnessOf(picture: Grey): number | undefined {
  const parts: number[] = [];
  for (let part = 0; part < PARTS * PARTS; part++) {
    const edges = edgesIn(picture, part % PARTS, Math.floor(part / PARTS));
    if (edges.slope > 64) parts.push(Math.sqrt(edges.bend / (edges.slope + 20)));
  }
  const best = parts.sort((one, other) => other - one)[Math.floor(parts.length * 0.15)];
  return best && Math.round(100 * best);
}

/** Smooth copies of sharp pictures keep more than this share of the sharpness. */
const LEAST_KEPT = 0.52;

/** Halves the sharpness of grainy pictures, because grain looks like sharp lines, also where the picture is blurred. */
function sharpnessWithoutGrain(picture: Grey): number | undefined {
  const [sharpness, ofSmooth] = [sharpnessOf(picture), sharpnessOf(smoothCopy(picture))];
  return sharpness && ofSmooth && ofSmooth < LEAST_KEPT * sharpness ? Math.round(sharpness / 2) : sharpness;
}

/**
 * Returns a copy at a third of the size. Each of its pixels is the average of 5 x 5 pixels, so that grain disappears.
 */
function smoothCopy({ light, width, height }: Grey): Grey {
  const small = { width: Math.floor((width - 2) / 3), height: Math.floor((height - 2) / 3) };
  const averages = Float32Array.from({ length: Math.max(0, small.width * small.height) }, (_, at) => {
    const corner = 3 * (Math.floor(at / small.width) * width + (at % small.width));
    let sum = 0;
    for (let pixel = 0; pixel < 25; pixel++) sum += light[corner + Math.floor(pixel / 5) * width + (pixel % 5)]!;
    return sum / 25;
  });
  return { light: averages, ...small };
}

/** Measures how much the brightness changes from pixel to pixel in a part, and how suddenly. */
function edgesIn({ light, width, height }: Grey, column: number, row: number): { slope: number; bend: number } {
  const [left, right] = [Math.max(2, start(column, width)), Math.min(width - 2, start(column + 1, width))];
  const [top, bottom] = [Math.max(2, start(row, height)), Math.min(height - 2, start(row + 1, height))];
  let [slope, bend] = [0, 0];
  for (let y = top; y < bottom; y++) {
    for (let at = y * width + left; at < y * width + right; at++) {
      const twice = 2 * light[at]!;
      const across = light[at + 1]! - light[at - 1]!;
      const down = light[at + width]! - light[at - width]!;
      const bendAcross = twice - light[at - 1]! - light[at + 1]!;
      const bendDown = twice - light[at - width]! - light[at + width]!;
      slope += across * across + down * down;
      bend += bendAcross * bendAcross + bendDown * bendDown;
    }
  }
  const count = (right - left) * (bottom - top);
  return { slope: slope / count, bend: bend / count };
}

const start = (part: number, length: number): number => Math.floor((part * length) / PARTS);

/**
 * Returns 64 bits in hexadecimal, a byte for each of 8 rows. Each bit tells whether one of 9 cells is lighter than its
 * right neighbour.
 */
function likeness(lights: readonly number[]): string {
  let digits = '';
  for (let row = 0; row < 8; row++) {
    const cells = lights.slice(9 * row, 9 * row + 9);
    const byte = cells.slice(1).reduce((bits, cell, column) => bits * 2 + (cells[column]! > cell ? 1 : 0), 0);
    digits += byte.toString(16).padStart(2, '0');
  }
  return digits;
}

/**
 * Returns the average brightness of a cell. Cells overlap a little, so that a slight movement of the camera changes
 * them less.
 */
function lightOf({ light, width, height }: Grey, left: number, top: number): number {
  const [x, right] = [(left - 0.01) * width, (left + 0.12) * width];
  const [y, bottom] = [(top - 0.01) * height, (top + 0.135) * height];
  let [sum, count] = [0, 0];
  for (let row = Math.max(0, Math.floor(y)); row < Math.min(height, bottom); row++) {
    for (let column = Math.max(0, Math.floor(x)); column < Math.min(width, right); column++) {
      sum += light[row * width + column]!;
      count++;
    }
  }
  return sum / count;
}

/** Colours are rounded to multiples of `STEP`, and sampled at `POINTS` places in each direction. */
const STEP = 32;
const POINTS = 32;

/** Returns the four colours that cover most of the picture. */
function dominantColors({ data, width, height }: Pixels): string[] {
  const counts = new Map<string, number>();
  for (let point = 0; point < POINTS * POINTS; point++) {
    const x = Math.floor((((point % POINTS) + 0.5) * width) / POINTS);
    const y = Math.floor(((Math.floor(point / POINTS) + 0.5) * height) / POINTS);
    const at = (y * width + x) * 4;
    if (data[at + 3]! < 200) continue;
    const colour = hexOf([data[at]!, data[at + 1]!, data[at + 2]!].map(inSteps));
    counts.set(colour, (counts.get(colour) ?? 0) + 1);
  }
  const mostFirst = [...counts].sort(([, one], [, other]) => other - one);
  return mostFirst.slice(0, 4).map(([colour]) => colour);
}

const inSteps = (value: number): number => Math.min(255, Math.round(value / STEP) * STEP);
