import type { Size } from '#web/document/project';

/** Most cameras write the size within the first bytes, but a large preview may come before it. */
const CHUNK = 128 * 1024;

export type Bytes = Pick<Blob, 'slice' | 'size'>;

/** Reads the first part of a file, which usually contains everything needed. */
export const headOf = (file: Bytes, start = 0): Promise<ArrayBuffer> => file.slice(start, start + CHUNK).arrayBuffer();

export interface JpegFrame extends Size {
  /** Number of colour components. Four means CMYK. */
  readonly components: number;
  readonly isProgressive: boolean;
  /** Position of the frame in the file. All metadata comes before it. */
  readonly at: number;
}

/** Returns the frame of a JPEG with the size of the picture as stored, or undefined if the file isn't a JPEG. */
export async function jpegFrame(file: Bytes, head: ArrayBuffer): Promise<JpegFrame | undefined> {
  const frame = await findSegment(file, head, isFrame);
  const size = frame && sizeOf(frame.view.getUint16(7), frame.view.getUint16(5));
  return (
    size && {
      ...size,
      components: frame.view.getUint8(9),
      isProgressive: frame.view.getUint8(1) % 4 === 2,
      at: frame.at,
    }
  );
}

/** Bytes that are needed from the start of a segment. */
const NEEDED = 10;

/** Finds the first segment of a JPEG with a wanted marker, and its position in the file. */
export async function findSegment(
  file: Bytes,
  head: ArrayBuffer,
  isWanted: (marker: number) => boolean,
): Promise<{ at: number; view: DataView } | undefined> {
  let start = 0;
  let view = new DataView(head);
  if (view.byteLength < 4 || view.getUint16(0) !== 0xffd8) return undefined;
  for (let at = 2; at + NEEDED <= file.size;) {
    if (at + NEEDED > start + view.byteLength) view = new DataView(await headOf(file, (start = at)));
    const here = at - start;
    const marker = view.getUint8(here) === 0xff ? view.getUint8(here + 1) : 0;
    if (isWanted(marker)) return { at, view: new DataView(view.buffer, here) };
    // Some programs leave extra bytes between the segments, and fill bytes may precede a marker.
    if (marker <= 1 || marker === 0xff) at++;
    else at += 2 + view.getUint16(here + 2);
  }
  return undefined;
}

/**
 * Whether a marker begins a frame, which contains the size. C4, C8 and CC are tables. C3, C7, CB and CF begin lossless
 * frames, which only raw files contain and no browser shows.
 */
const isFrame = (marker: number) =>
  marker >= 0xc0 && marker <= 0xcf && marker % 4 < 3 && ![0xc4, 0xc8, 0xcc].includes(marker);

/** Reads the size of a PNG in pixels. */
export function pngSize(head: ArrayBuffer): Size | undefined {
  const view = new DataView(head);
  return view.byteLength >= 24 && view.getUint32(0) === PNG
    ? sizeOf(view.getUint32(16), view.getUint32(20))
    : undefined;
}

const PNG = 0x89504e47;

const PIECE = 1024 ** 2;

/** Finds the first occurrence of a byte sequence from a position on. */
export async function findBytes(file: Bytes, from: number, ...wanted: readonly number[]): Promise<number | undefined> {
  for (let start = from; start < file.size; start += PIECE) {
    // The pieces overlap, because the sequence may lie across the end of one.
    const bytes = new Uint8Array(await file.slice(start, start + PIECE + wanted.length - 1).arrayBuffer());
    let at = bytes.indexOf(wanted[0]!);
    while (at >= 0 && wanted.some((byte, index) => bytes[at + index] !== byte)) at = bytes.indexOf(wanted[0]!, at + 1);
    if (at >= 0) return start + at;
  }
  return undefined;
}

/** Returns the upright size of a HEIC: that of its largest image, because the others are tiles or previews of it. */
export function heicSize(head: ArrayBuffer): Size | undefined {
  const view = new DataView(head);
  const code = (at: number) => view.getUint32(at);
  if (view.byteLength < 12 || code(4) !== FTYP) return undefined;
  let largest: Size | undefined;
  let isTurned = false;
  for (let at = 8; at + 16 <= view.byteLength; at++) {
    if (code(at) === IROT) isTurned = view.getUint8(at + 4) % 2 === 1;
    if (code(at) !== ISPE) continue;
    const size = sizeOf(code(at + 8), code(at + 12));
    if (size && size.width * size.height > (largest?.width ?? 0) * (largest?.height ?? 0)) largest = size;
  }
  return largest && isTurned ? { width: largest.height, height: largest.width } : largest;
}

const [FTYP, ISPE, IROT] = [0x66747970, 0x69737065, 0x69726f74];

const sizeOf = (width: number, height: number): Size | undefined => (width && height ? { width, height } : undefined);
