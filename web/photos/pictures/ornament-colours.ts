import { hexOf } from '#web/document/designs/packs/palette';
import { RASTER } from '#web/document/designs/packs/screens';
import type { PageObject, Point } from '#web/document/project';
import type { PictureSource } from './addresses';
import type { Pictures } from './pictures';

/** What an ornament shows in each cell, row by row. */
interface Raster {
  /** Whether anything is visible in each cell. */
  readonly seen: readonly boolean[];
  /** Colour of each cell, or undefined if what is behind it shows through. */
  readonly colours: readonly (string | undefined)[];
}

/** Pixels per cell in each direction, enough to detect thin lines. */
const FINENESS = 6;
/** Pixels with less opacity aren't noticeable. */
const FAINT = 64;

const known = new Map<string, Raster>();

/**
 * Returns the colour of an ornament at a position, given as fractions of its picture. Returns undefined where the
 * ornament is transparent, or if it hasn't been analysed yet.
 */
export const ornamentColour = (file: string, { x, y }: Point): string | undefined =>
  x < 0 || y < 0 || x >= 1 || y >= 1
    ? undefined
    : known.get(file)?.colours[Math.floor(y * RASTER) * RASTER + Math.floor(x * RASTER)];

/** Analyses an ornament once. Returns undefined if its picture can't be loaded. */
export async function lookAtOrnament(pictures: Pictures, source: PictureSource): Promise<Raster | undefined> {
  const before = known.get(source.name);
  if (before) return before;
  const picture = await pictures.load(pictures.address(source, 200)).catch(() => undefined);
  const side = RASTER * FINENESS;
  const surface = new OffscreenCanvas(side, side).getContext('2d', { willReadFrequently: true });
  if (!picture || !surface) return undefined;
  surface.drawImage(picture, 0, 0, side, side);
  const raster = rasterOf(surface.getImageData(0, 0, side, side).data);
  known.set(source.name, raster);
  return raster;
}

/**
 * Analyses all ornaments and backgrounds of designs among these objects, so that texts on them can be made readable.
 */
export async function lookAtOrnaments(pictures: Pictures, objects: readonly PageObject[]): Promise<void> {
  const sources = objects.flatMap((object): readonly (readonly [string, PictureSource])[] => {
    const name = 'currentImageName' in object && object.currentImageName;
    if (!name) return [];
    if (object.elementType === 'overlay' || object.elementType === 'clipart')
      return [[name, { kind: 'ornament', name }]];
    const isOfDesign = object.elementType === 'background' && object.owner === 'admin';
    return isOfDesign ? [[name, { kind: 'background', name }]] : [];
  });
  await Promise.all([...new Map(sources).values()].map((source) => lookAtOrnament(pictures, source)));
}

function rasterOf(data: Uint8ClampedArray): Raster {
  const side = RASTER * FINENESS;
  const seen = Array.from({ length: RASTER ** 2 }, () => false);
  const sums = Array.from({ length: RASTER ** 2 }, () => [0, 0, 0, 0]);
  for (let pixel = 0; pixel < side ** 2; pixel++) {
    const cell = Math.floor(pixel / side / FINENESS) * RASTER + Math.floor((pixel % side) / FINENESS);
    const alpha = data[4 * pixel + 3]!;
    if (alpha > FAINT) seen[cell] = true;
    for (let part = 0; part < 3; part++) sums[cell]![part]! += data[4 * pixel + part]! * alpha;
    sums[cell]![3]! += alpha;
  }
  const colours = sums.map(([red = 0, green = 0, blue = 0, alpha = 0]) => {
    return alpha < 128 * FINENESS ** 2 ? undefined : hexOf([red, green, blue].map((sum) => sum / alpha));
  });
  return { seen, colours };
}
