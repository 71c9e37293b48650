import type { PhotoRecord } from '#web/document/photo-record';
import { dateInTags, timeText } from './photo-date';
import { markedHeads } from './heads';
import { isHeic, isPhotoFile, isPng, isRaw, storedName } from './photo-files';
import { headOf, heicSize, jpegSize, pngSize } from './picture-head';
import { developed, tagsOf } from './raw-file';
import { getUploadSize, type PrintBox } from './upload-size';
import { isWholeHeic, isWholeJpeg, isWholePng } from './whole-file';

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
 * itself is decoded when it is seen. Answers nothing when the file is damaged or no photo. `takesAll`: PNGs and the raw
 * files of cameras, too.
 */
export const readPhoto = (
  file: File,
  albumCode: string,
  box: PrintBox,
  takesAll = false,
): Promise<ChosenPhoto | undefined> => read(file, albumCode, box, takesAll).catch(() => undefined);

async function read(
  chosen: File,
  albumCode: string,
  box: PrintBox,
  takesAll: boolean,
): Promise<ChosenPhoto | undefined> {
  const fromCamera = takesAll && isRaw(chosen);
  if (!fromCamera && !isPhotoFile(chosen) && !(takesAll && isPng(chosen))) return undefined;
  const cameraTags = fromCamera ? await readTags(await tagsOf(chosen)) : undefined;
  const file = fromCamera ? await developed(chosen, orientationOf(cameraTags)) : chosen;
  if (!file) return undefined;
  const fromPhone = isHeic(file);
  const head = await headOf(file);
  const size = fromPhone ? heicSize(head) : isPng(file) ? pngSize(head) : await jpegSize(file, head);
  const isWhole = fromPhone ? isWholeHeic : isPng(file) ? isWholePng : isWholeJpeg;
  if (!size || !(await isWhole(file, head))) return undefined;
  // The tags of a phone's photo may stand anywhere in it.
  const exif = cameraTags ?? (await readTags(fromPhone ? file : head));
  const orientation = fromPhone ? 1 : orientationOf(exif);
  const upright = orientation > 4 ? { width: size.height, height: size.width } : size;
  const sent = getUploadSize(upright, box);
  const code = crypto.randomUUID();
  const faces = await markedHeads(head, orientation);
  return {
    file,
    code,
    isAsSent: orientation === 1 && sent.width === upright.width,
    chosenAt: new Date().toISOString(),
    record: {
      Image: storedName(code, file.name),
      ID: '',
      albumCode,
      imageName: file.name,
      ...sent,
      rotation: 0,
      imageDate: dateInTags(exif) ?? timeText(new Date(file.lastModified)),
      // Whoever has looked knows more than whoever hasn't.
      exif: exif ?? {},
      analysis: faces && { faces },
      // Browsers can't show the photos of all phones: those have a picture when one is made, or when the shop has them.
      localUrl: fromPhone ? undefined : URL.createObjectURL(file),
      upload: 'waiting',
    },
  };
}

type Tags = Readonly<Record<string, unknown>>;

/** The tags of the camera, as they can be written down again. A photo without any is as good. */
async function readTags(file: Blob | ArrayBuffer): Promise<Tags | undefined> {
  const { default: exifr } = await import('exifr');
  const options = { translateValues: false, reviveValues: false, xmp: false, icc: false, iptc: false };
  const tags: unknown = await exifr.parse(file, options).catch(() => undefined);
  if (!tags || typeof tags !== 'object') return undefined;
  return Object.fromEntries(Object.entries(tags).filter(([, value]) => !ArrayBuffer.isView(value)));
}

/** 1: as it is stored. Up to 8: mirrored or turned. */
function orientationOf(tags?: Tags): number {
  const orientation = Number(tags?.['Orientation']);
  return orientation > 1 && orientation <= 8 ? orientation : 1;
}
