import { isHandheld } from '#web/core/platform';
import type { PhotoRecord } from '#web/document/photo-record';
import { dateInTags, timeText } from './photo-date';
import { markedHeads } from './heads';
import { isRaw, storedName } from './photo-files';
import { fitting, kindOf } from './photo-kind';
import { readTags, tagsOfPhoto } from './photo-tags';
import { headOf, heicSize, jpegFrame, pngSize } from './picture-head';
import { developed, tagsOf } from './raw-file';
import { getUploadSize, type PrintBox } from './upload-size';
import { isWholeHeic, isWholeJpeg, isWholePng } from './whole-file';

/** A photo on this computer, as it was chosen. */
export interface ChosenPhoto {
  readonly file: File;
  readonly record: PhotoRecord;
  /** Under this code the shop stores it. */
  readonly code: string;
  /** The shop gets the very file. */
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
  const start = await headOf(chosen);
  const known = kindOf(start);
  if (known ? known === 'png' && !takesAll : !takesAll || !isRaw(chosen)) return undefined;
  const cameraTags = known ? undefined : await readTags(await tagsOf(chosen));
  const file = known ? fitting(chosen, known) : await developed(chosen, orientationOf(cameraTags));
  if (!file) return undefined;
  const kind = known ?? 'jpeg';
  const head = known ? start : await headOf(file);
  const frame = kind === 'jpeg' ? await jpegFrame(file, head) : undefined;
  const size = { jpeg: () => frame, heic: () => heicSize(head), png: () => pngSize(head) }[kind]();
  const isWhole = { jpeg: isWholeJpeg, heic: isWholeHeic, png: isWholePng }[kind];
  if (!size || !(await isWhole(file, head))) return undefined;
  const exif = cameraTags ?? (await tagsOfPhoto(file, head, kind));
  const orientation = kind === 'heic' ? 1 : orientationOf(exif);
  const upright = orientation > 4 ? { width: size.height, height: size.width } : size;
  // Browsers can't make HEICs smaller, nor pictures in a print shop's inks without losing their colours. What a phone
  // would make smaller only costs it time.
  const isAsChosen = kind === 'heic' || frame?.components === 4 || isHandheld();
  const sent = isAsChosen ? upright : getUploadSize(upright, box);
  const code = crypto.randomUUID();
  const faces = await markedHeads(head, orientation);
  return {
    file,
    code,
    isAsSent: isAsChosen || (orientation === 1 && sent.width === upright.width),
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
      localUrl: kind === 'heic' ? undefined : URL.createObjectURL(file),
      upload: 'waiting',
    },
  };
}

/** 1: as it is stored. Up to 8: mirrored or turned. */
function orientationOf(tags?: PhotoRecord['exif']): number {
  const orientation = Number(tags?.['Orientation']);
  return orientation > 1 && orientation <= 8 ? orientation : 1;
}
