import { photoName } from './photo-files';
import { type Bytes, findBytes, headOf, jpegFrame } from './picture-head';
import { endOfJpeg } from './whole-file';

/**
 * The largest finished picture that a camera has put into its raw file, upright by the tags of the camera. Nothing where
 * there is none.
 */
export async function developed(file: File, orientation: number): Promise<File | undefined> {
  const picture = await largestJpeg(file);
  const type = 'image/jpeg';
  const { lastModified } = file;
  return picture && new File([beginning(orientation), picture], photoName(file), { type, lastModified });
}

/** The tags of a raw file in the form in which other files have them. */
export async function tagsOf(file: File): Promise<Blob> {
  const head = new TextDecoder('latin1').decode(await headOf(file));
  const start = head.search(/II\*\0|MM\0\*/);
  // Some makers only have a sign of their own before them.
  return start >= 0 ? file.slice(start) : new Blob([head.startsWith('MM') ? 'MM\0*' : 'II*\0', file.slice(4)]);
}

/** What is smaller is meant for lists of files. */
const SMALLEST = 640 * 480 - 1;

/** The largest JPEG in a file, but for its first two bytes. */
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

/** How a JPEG begins that is to be shown turned. */
const beginning = (orientation: number): Uint8Array<ArrayBuffer> =>
  new Uint8Array([
    ...[0xff, 0xd8, 0xff, 0xe1, 0, 34],
    ...new TextEncoder().encode('Exif\0\0MM\0*'),
    ...[0, 0, 0, 8, 0, 1],
    ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0],
    ...[0, 0, 0, 0],
  ]);
