import type { Size } from '../project';

/** Masks and frames have files for three shapes: "heart_L.png" is for landscape holders. */
export type ShapeLetter = 'L' | 'P' | 'S';

function shapeLetter({ width, height }: Size): ShapeLetter {
  const ratio = width / height;
  // Sizes in centimetres carry rounding errors, and a ratio of exactly 1.1 is still square.
  if (ratio > 1.1 + 1e-9) return 'L';
  return ratio < 0.9 - 1e-9 ? 'P' : 'S';
}

/**
 * The file of a frame or mask for one shape: "a.b.png" becomes "a.b_P.png". A name without extension has no variants.
 */
export function variantFile(file: string, letter: ShapeLetter): string {
  return file.replace(/(\.[^.]*)$/, `_${letter}$1`);
}

export const withoutVariant = (file: string): string => file.replace(/_[LPS](?=\.[^.]*$)/, '');

/**
 * The file for the current shape of the holder, whatever variant `file` is. If `offered` lacks the letter of that
 * shape, the holder gets the file without a letter.
 */
export function fittingVariant(file: string, holder: Size, offered = 'LPS'): string {
  const letter = shapeLetter(holder);
  return offered.includes(letter) ? variantFile(withoutVariant(file), letter) : withoutVariant(file);
}
