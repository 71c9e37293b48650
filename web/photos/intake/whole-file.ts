import { type Bytes, findBytes, findSegment } from './picture-head';

const SCAN = 0xda;

/**
 * Whether a JPEG is complete. Browsers show a truncated one, for example after an interrupted copy, but the rest of the
 * picture is grey, also in print.
 */
export async function isWholeJpeg(file: Bytes, head: ArrayBuffer): Promise<boolean> {
  const [last, end] = new Uint8Array(await file.slice(file.size - 2, file.size).arrayBuffer());
  // Phones append videos to their photos.
  return (last === 0xff && end === 0xd9) || !!(await endOfJpeg(file, head));
}

/** Returns where a JPEG ends. Searches after the start of the picture data, because embedded previews end before it. */
export async function endOfJpeg(file: Bytes, head: ArrayBuffer): Promise<number | undefined> {
  const scan = await findSegment(file, head, (marker) => marker === SCAN);
  const end = scan && (await findBytes(file, scan.at, 0xff, 0xd9));
  return end && end + 2;
}

/** Whether a PNG is complete, which shows in the name of its last chunk. */
export async function isWholePng(file: Bytes): Promise<boolean> {
  const end = new TextEncoder().encode('IEND');
  // Phones leave the rest of the old file behind a cropped picture.
  return (
    (await file.slice(-8, -4).text()) === 'IEND' ||
    (await findBytes(file, 8, ...end, 0xae, 0x42, 0x60, 0x82)) !== undefined
  );
}

/** Whether a HEIC is complete: each of its parts begins with its length. */
export async function isWholeHeic(file: Bytes): Promise<boolean> {
  let at = 0;
  while (at < file.size) {
    const part = new DataView(await file.slice(at, at + 16).arrayBuffer());
    if (part.byteLength < 8) return false;
    const length = part.getUint32(0);
    // 0: the part extends to the end of the file. 1: the length is too large for this field and follows it.
    if (length === 0) return true;
    const isLong = length === 1;
    const [head, whole] = isLong && part.byteLength === 16 ? [16, Number(part.getBigUint64(8))] : [8, length];
    if (whole < head) return false;
    at += whole;
  }
  return at === file.size;
}
