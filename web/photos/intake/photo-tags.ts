import { dateInNotes, dateTaken } from './photo-date';
import type { PhotoKind } from './photo-kind';
import { findBytes } from './picture-head';

type Tags = Readonly<Record<string, unknown>>;

/** The tags of a photo, as they can be written down again. A photo without any is as good. */
export async function tagsOfPhoto(file: File, head: ArrayBuffer, kind: PhotoKind): Promise<Tags | undefined> {
  if (kind === 'heic') return tagsOfHeic(file);
  const tags = await readTags(head);
  if (dateTaken(tags)) return tags;
  const date = await dateElsewhere(head);
  return date ? { ...tags, DateTimeOriginal: date } : tags;
}

/** Longer texts are no notes of a camera: programs put whole documents into photos. */
const LONGEST = 500;

/** What the camera has noted. */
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
 * The tags of a phone's photo, which may stand anywhere in it but always begin in the same way. The reader's own search knows
 * only the commonest HEICs, and never ends in some damaged ones.
 */
async function tagsOfHeic(file: File): Promise<Tags | undefined> {
  // Some programs leave the name out.
  for (const before of ['Exif\0\0', '\0\0\0\0']) {
    for (const order of ['II*\0', 'MM\0*']) {
      const at = await findBytes(file, 0, ...new TextEncoder().encode(before + order));
      if (at !== undefined) return readTags(file.slice(at + before.length));
    }
  }
  return undefined;
}

/** Scans and exports say only in the notes of photo programs when they were taken. */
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
