import type { PhotoRecord } from '#web/document/photo-record';
import { readPhotoDate, timeText } from './photo-date';
import { isHeic, isPhotoFile, storedName } from './photo-files';
import { headOf, heicSize, jpegSize } from './picture-head';
import { getUploadSize, PrintBox } from './upload-size';
import { isWholeHeic, isWholeJpeg } from './whole-file';

/** A photo on this computer, as it was chosen. */
export interface ChosenPhoto {
  readonly file: File;
  readonly record: PhotoRecord;
  /** Under this code the shop stores it. */
  readonly code: string;
  /** Upright, and no larger than it can be printed. */
  readonly isAsSent: boolean;
  readonly chosenAt: string;
}

/**
 * Reads a chosen file into a record, from its first part alone: hundreds of photos are there at once, and the picture
 * itself is decoded when it is seen. Answers nothing when the file is damaged or no photo.
 */
export async function readPhoto(file: File, albumCode: string, box: PrintBox): Promise<ChosenPhoto | undefined> {
  if (!isPhotoFile(file)) return undefined;
  const fromPhone = isHeic(file);
  const head = await headOf(file).catch(() => undefined);
  const size = head && (fromPhone ? heicSize(head) : await jpegSize(file, head).catch(() => undefined));
  if (!size || !(await (fromPhone ? isWholeHeic(file) : isWholeJpeg(file, head)))) return undefined;
  // The tags of a phone's photo may stand anywhere in it.
  const exif = await readTags(fromPhone ? file : head);
  const orientation = fromPhone ? 1 : Number(exif?.['Orientation'] ?? 1);
  const upright = orientation > 4 ? { width: size.height, height: size.width } : size;
  const sent = getUploadSize(upright, box);
  const code = crypto.randomUUID();
  return {
    file,
    code,
    isAsSent: !(orientation > 1 && orientation <= 8) && sent.width === upright.width,
    chosenAt: new Date().toISOString(),
    record: {
      Image: storedName(code, file.name),
      ID: '',
      albumCode,
      imageName: file.name,
      ...sent,
      rotation: 0,
      imageDate: dateOf(exif) ?? timeText(new Date(file.lastModified)),
      exif,
      // Browsers can't show the photos of all phones: those have a picture when one is made, or when the shop has them.
      localUrl: fromPhone ? undefined : URL.createObjectURL(file),
      upload: 'waiting',
    },
  };
}

type Tags = Readonly<Record<string, unknown>>;

/** The tags of the camera, as they can be written down again. A photo without any is as good. */
async function readTags(file: File | ArrayBuffer): Promise<Tags | undefined> {
  const { default: exifr } = await import('exifr');
  const options = { translateValues: false, reviveValues: false, xmp: false, icc: false, iptc: false };
  const tags: unknown = await exifr.parse(file, options).catch(() => undefined);
  if (!tags || typeof tags !== 'object') return undefined;
  return Object.fromEntries(Object.entries(tags).filter(([, value]) => !ArrayBuffer.isView(value)));
}

const dateOf = (tags?: Tags): string | undefined =>
  readPhotoDate(tags?.['DateTimeOriginal']) ??
  readPhotoDate(tags?.['CreateDate']) ??
  readPhotoDate(tags?.['ModifyDate']);
