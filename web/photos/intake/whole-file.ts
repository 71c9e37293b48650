import { type Bytes, findSegment } from './picture-head';

const SCAN = 0xda;

/**
 * Whether a JPEG has its end. Browsers show one that was cut off, as when copying it broke off, but the rest of the
 * picture is grey, also in print.
 */
export async function isWholeJpeg(file: Bytes, head: ArrayBuffer): Promise<boolean> {
  if (hasEnd(new Uint8Array(await file.slice(file.size - 2, file.size).arrayBuffer()))) return true;
  // Phones put films behind their photos. The ends of previews stand before the picture begins.
  const scan = await findSegment(file, head, (marker) => marker === SCAN);
  return !!scan && hasEnd(new Uint8Array(await file.slice(scan.at, file.size).arrayBuffer()));
}

function hasEnd(bytes: Uint8Array): boolean {
  let at = bytes.indexOf(0xff);
  while (at >= 0 && bytes[at + 1] !== 0xd9) at = bytes.indexOf(0xff, at + 1);
  return at >= 0;
}

/** The same for a HEIC, whose parts each begin with their length. */
export async function isWholeHeic(file: Bytes): Promise<boolean> {
  let at = 0;
  while (at < file.size) {
    const part = new DataView(await file.slice(at, at + 16).arrayBuffer());
    if (part.byteLength < 8) return false;
    const length = part.getUint32(0);
    // 0: up to the end of the file. 1: too long for this field.
    if (length === 0) return true;
    if (length === 1 ? part.byteLength < 16 : length < 8) return false;
    at += length === 1 ? Number(part.getBigUint64(8)) : length;
  }
  return at === file.size;
}
