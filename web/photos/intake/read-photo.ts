import { atMost } from '#web/core/at-most';
import { isHandheld } from '#web/core/platform';
import type { PhotoRecord } from '#web/document/photo-record';
import { bytesToDecode, type PictureData } from '../pictures/decode';
import { markedHeads } from './heads';
import { decoding, lookAtPhoto } from './look-at-photo';
import { dateInTags, timeText } from './photo-date';
import { isRaw, storedName } from './photo-files';
import { fitting, photoKindOf } from './photo-kind';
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
  readonly data: PictureData;
  /** The shop gets the very file. */
  readonly isAsSent: boolean;
  readonly chosenAt: string;
}

/** Long enough for large photos that a cloud only fetches now. */
const LONGEST_MS = 120_000;

/**
 * Reads a chosen file into a record, with one look at its picture. Answers nothing when it is damaged or no photo, or keeps
 * the others waiting too long. `takesAll`: PNGs and the raw files of cameras, too.
 */
export const readPhotoFile = (
  file: File,
  albumCode: string,
  box: PrintBox,
  takesAll = false,
): Promise<ChosenPhoto | undefined> =>
  atMost(
    LONGEST_MS,
    read(file, albumCode, box, takesAll).catch(() => undefined),
  );

async function read(
  chosen: File,
  albumCode: string,
  box: PrintBox,
  takesAll: boolean,
): Promise<ChosenPhoto | undefined> {
  const start = await headOf(chosen);
  const known = photoKindOf(start);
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
  const { width, height } = size;
  const upright = orientation > 4 ? { width: height, height: width } : { width, height };
  const data = {
    ...upright,
    isInEighths: kind === 'jpeg' && 'ImageDecoder' in globalThis,
    isProgressive: !!frame?.isProgressive,
  };
  const smaller = getUploadSize(upright, box);
  // Browsers can't make HEICs smaller, nor pictures in a print shop's inks without losing their colours; phones would
  // take long over it, and the largest pictures all the memory that there is.
  const isAsChosen =
    kind === 'heic' || frame?.components === 4 || isHandheld() || !decoding.fits(bytesToDecode(data, smaller));
  const sent = isAsChosen ? upright : smaller;
  const isShown = kind !== 'heic' && decoding.fits(bytesToDecode(data, { width: 1, height: 1 }));
  const look = isShown && !isHandheld() ? await lookAtPhoto(file, data) : undefined;
  if (look?.isDamaged) return undefined;
  const code = crypto.randomUUID();
  const faces = frame && (await markedHeads(head, orientation, frame.at));
  return {
    file,
    code,
    data,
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
      analysis: faces ? { ...look?.analysis, faces } : look?.analysis,
      // Browsers can't show the photos of all phones: those have a picture when one is made, or when the shop has them.
      localUrl: isShown ? URL.createObjectURL(look?.picture ?? file) : undefined,
      upload: 'waiting',
    },
  };
}

/** 1: as it is stored. Up to 8: mirrored or turned. */
function orientationOf(tags?: PhotoRecord['exif']): number {
  const orientation = Number(tags?.['Orientation']);
  return orientation > 1 && orientation <= 8 ? orientation : 1;
}
