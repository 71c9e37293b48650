import { dateInNotes, dateTaken } from './photo-date';
import type { PhotoKind } from './photo-kind';
import { findBytes } from './picture-head';

type Tags = Readonly<Record<string, unknown>>;

/** Returns the camera's tags of a photo as values that can be stored. Photos without tags are fine, too. */
export async function tagsOfPhoto(file: File, head: ArrayBuffer, kind: PhotoKind): Promise<Tags | undefined> {
  if (kind === 'heic') return tagsOfHeic(file);
  const tags = await readTags(head);
  if (dateTaken(tags)) return tags;
  const date = await dateElsewhere(head);
  return date ? { ...tags, DateTimeOriginal: date } : tags;
}

/** Longer texts don't come from a camera: some programs embed whole documents in photos. */
const LONGEST = 500;

/** Reads the tags that the camera has written. */
export async function readTags(file: Blob | ArrayBuffer): Promise<Tags | undefined> {
  const { default: exifr } = await import('exifr');
  const options = { translateValues: false, reviveValues: false, xmp: false, icc: false, iptc: false };
  const tags: unknown = await exifr.parse(file, options).catch(() => undefined);
  if (!tags || typeof tags !== 'object') return undefined;
  const isNote = (value: unknown) =>
    !ArrayBuffer.isView(value) && !(typeof value === 'string' && value.length >= LONGEST);
  return Object.fromEntries(Object.entries(tags).filter(([, value]) => isNote(value)));
}

/**
 * Reads the tags of a HEIC. They can be anywhere in the file but always begin in the same way. The library's own search
 * only knows the most common HEICs, and never ends in some damaged ones.
 */
async function tagsOfHeic(file: File): Promise<Tags | undefined> {
  // Some programs omit the name "Exif".
  for (const before of ['Exif\0\0', '\0\0\0\0']) {
    for (const order of ['II*\0', 'MM\0*']) {
      const at = await findBytes(file, 0, ...new TextEncoder().encode(before + order));
      if (at !== undefined) return readTags(file.slice(at + before.length));
    }
  }
  return undefined;
}

/** Reads the date from the metadata of photo programs, because scans and exported photos have it only there. */
async function dateElsewhere(head: ArrayBuffer): Promise<string | undefined> {
  const { default: exifr } = await import('exifr');
  const only = { tiff: false, reviveValues: false, translateValues: false } as const;
  for (const notes of [{ xmp: true }, { iptc: true }]) {
    const tags = (await exifr.parse(head, { ...only, ...notes }).catch(() => undefined)) as Tags | undefined;
    const date = dateInNotes(tags);
    if (date) return date;
  }
  return undefined;
}
