import { type Bytes, findBytes, findSegment } from './picture-head';

const SCAN = 0xda;

/**
 * Whether a JPEG has its end. Browsers show one that was cut off, as when copying it broke off, but the rest of the
 * picture is grey, also in print.
 */
export async function isWholeJpeg(file: Bytes, head: ArrayBuffer): Promise<boolean> {
  const [last, end] = new Uint8Array(await file.slice(file.size - 2, file.size).arrayBuffer());
  // Phones put films behind their photos.
  return (last === 0xff && end === 0xd9) || !!(await endOfJpeg(file, head));
}

/** Where a JPEG ends. The ends of previews stand before its picture begins. */
export async function endOfJpeg(file: Bytes, head: ArrayBuffer): Promise<number | undefined> {
  const scan = await findSegment(file, head, (marker) => marker === SCAN);
  const end = scan && (await findBytes(file, scan.at, 0xff, 0xd9));
  return end && end + 2;
}

/** Whether a PNG has its end, by the name of its last part. */
export async function isWholePng(file: Bytes): Promise<boolean> {
  const end = new TextEncoder().encode('IEND');
  // Phones leave the old rest behind a picture that was cropped.
  return (
    (await file.slice(-8, -4).text()) === 'IEND' ||
    (await findBytes(file, 8, ...end, 0xae, 0x42, 0x60, 0x82)) !== undefined
  );
}

/** Whether a HEIC has its end: each of its parts begins with its length. */
export async function isWholeHeic(file: Bytes): Promise<boolean> {
  let at = 0;
  while (at < file.size) {
    const part = new DataView(await file.slice(at, at + 16).arrayBuffer());
    if (part.byteLength < 8) return false;
    const length = part.getUint32(0);
    // 0: up to the end of the file. 1: too long for this field, and told behind it.
    if (length === 0) return true;
    const isLong = length === 1;
    const [head, whole] = isLong && part.byteLength === 16 ? [16, Number(part.getBigUint64(8))] : [8, length];
    if (whole < head) return false;
    at += whole;
  }
  return at === file.size;
}
