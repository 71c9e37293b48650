import type { Size } from '#web/document/project';

/**
 * Decodes a picture upright, at least as large as `wanted`. `full` is its size in pixels. JPEGs are decoded in eighths
 * of their size, which takes a fraction of the time and memory.
 */
export async function decodeAtLeast(file: Blob, full: Size, wanted: Size): Promise<ImageBitmap> {
  const eighths = eighthsFor(full, wanted);
  if (file.type !== 'image/jpeg' || eighths === 8 || !('ImageDecoder' in globalThis)) return createImageBitmap(file);
  const [desiredWidth, desiredHeight] = [full.width, full.height].map((side) => Math.ceil((side * eighths) / 8));
  return decode({ data: file.stream(), type: file.type, desiredWidth, desiredHeight });
}

export async function decode(init: ImageDecoderInit): Promise<ImageBitmap> {
  const decoder = new ImageDecoder(init);
  try {
    const { image } = await decoder.decode();
    const picture = await createImageBitmap(image);
    image.close();
    return picture;
  } finally {
    decoder.close();
  }
}

const eighthsFor = (full: Size, wanted: Size): number =>
  Math.min(8, Math.ceil(8 * Math.max(wanted.width / full.width, wanted.height / full.height)));

/** Returns the memory in bytes that decoding needs temporarily, including the picture drawn from it. */
export function bytesToDecode(file: PictureData, wanted: Size): number {
  const pixels = file.width * file.height;
  const part = file.isInEighths ? eighthsFor(file, wanted) / 8 : 1;
  return pixels * part ** 2 * 8 + (file.isProgressive ? pixels * 4 : 0);
}

export interface PictureData extends Size {
  readonly isInEighths: boolean;
  /** Progressive JPEGs are read completely before the first pixel is known. */
  readonly isProgressive: boolean;
}
