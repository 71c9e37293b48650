import { photoName } from './photo-files';
import { type Bytes, findBytes, headOf, jpegFrame } from './picture-head';
import { endOfJpeg } from './whole-file';

/**
 * Returns the largest finished picture embedded in a camera's raw file, with the orientation from the camera's tags.
 * Returns undefined if there is none.
 */
export async function embeddedPicture(file: File, orientation: number): Promise<File | undefined> {
  const picture = await largestJpeg(file);
  const type = 'image/jpeg';
  const { lastModified } = file;
  return picture && new File([jpegStart(orientation), picture], photoName(file), { type, lastModified });
}

/** Returns the tags of a raw file with the header that other files have. */
export async function tagsOf(file: File): Promise<Blob> {
  const head = new TextDecoder('latin1').decode(await headOf(file));
  const start = head.search(/II\*\0|MM\0\*/);
  // Some makers write their own signature in place of the usual header.
  return start >= 0 ? file.slice(start) : new Blob([head.startsWith('MM') ? 'MM\0*' : 'II*\0', file.slice(4)]);
}

/** Smaller pictures are only thumbnails. */
const SMALLEST = 640 * 480 - 1;

/**
 * Returns the largest JPEG in a file without its first two bytes, which are added again together with the orientation.
 */
async function largestJpeg(file: Bytes): Promise<Blob | undefined> {
  let largest: Blob | undefined;
  let pixels = SMALLEST;
  const next = (from: number) => findBytes(file, from, 0xff, 0xd8, 0xff);
  for (let at = await next(0); at !== undefined; at = await next(at + 2)) {
    const rest = file.slice(at);
    const head = await headOf(rest);
    const size = await jpegFrame(rest, head);
    if (!size || size.width * size.height <= pixels) continue;
    const end = await endOfJpeg(rest, head);
    if (!end) continue;
    largest = rest.slice(2, end);
    pixels = size.width * size.height;
  }
  return largest;
}

/** Start of a JPEG with its orientation. */
const jpegStart = (orientation: number): Uint8Array<ArrayBuffer> =>
  new Uint8Array([
    ...[0xff, 0xd8, 0xff, 0xe1, 0, 34],
    ...new TextEncoder().encode('Exif\0\0MM\0*'),
    ...[0, 0, 0, 8, 0, 1],
    ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0],
    ...[0, 0, 0, 0],
  ]);
